/*
 * Puts an offer's content on a paper coloured by rarity, and switches the rays and stars when Show
 * gets a new rarity. Compose creates the scene objects and hands them to the component, so Show
 * relies on it. StarRow and ShowStars need no card, which lets the reveal window use them for its
 * own stars.
 */
namespace Fernhallow;

/// <summary>Background of an offer, in the colours of its rarity. Rare items have one to three stars at the upper edge.</summary>
public sealed class RarityCard : Component
{
    private const int Stars = 3;

    private static readonly Color _edge = Color.Hex("#C47A16");

    private SceneObject? _stars;
    private SceneObject _rays = null!; // this field and the next one are set by Compose
    private BasicItemBackgroundColorController _colors = null!;

    public void Show(Rarity rarity)
    {
        _colors.ApplyColors(rarity);
        // Unlike the stars, the rays have no upper limit.
        _rays.Active = rarity >= Rarity.Epic;
        if (_stars != null) ShowStars(_stars, rarity);
    }

    internal static SceneObject Compose(string name, RectLayout rect, bool hasStars, params IEnumerable<SceneObject> children)
    {
        var paper = ItemTile.Background(rect.Size, out var colors);
        var card = new RarityCard { _colors = colors, _rays = paper.Part("item-rays"), _stars = hasStars ? StarRow() : null };
        return Ui.Container(name, rect, [paper, .. children]).Holding(card._stars == null ? [] : [card._stars]).With(card);
    }

    internal static void ShowStars(SceneObject row, Rarity rarity)
    {
        // Rarities outside the range light no star. Two steps above Common gives 2, so children 0
        // and 1 are active and child 2 is hidden.
        var stars = rarity is > Rarity.Common and <= Rarity.Legendary ? rarity - Rarity.Common : 0;
        foreach (var (i, star) in row.Children.Index()) star.Active = i < stars;
    }

    internal static SceneObject StarRow() => Ui.Row(RectLayout.At(0.5f, 1, 120, 34, 0, 12), 0,
        Enumerable.Range(0, Stars).Select(_ =>
        {
            var rim = Ui.Image("item-star-edge", RectLayout.Fill());
            rim.Get<Image>()!.Tint = _edge;
            return Ui.Container("Star", RectLayout.Center(34, 34), rim, Ui.Image("item-star", RectLayout.Fill())).Hidden();
        }));
}
