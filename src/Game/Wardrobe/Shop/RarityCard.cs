namespace Fernhallow.Wardrobe;

/// <summary>What an offer lies on: coloured by its rarity, with a star more on its upper edge for each step.</summary>
public sealed class RarityCard : Component
{
    private const int Stars = 3;

    private IReadOnlyList<SceneObject> _stars = [];
    private BasicItemBackgroundColorController _colors = null!; // both set by Compose

    public void Show(Rarity rarity)
    {
        _colors.ApplyColors(rarity);
        foreach (var (i, star) in _stars.Index()) star.Active = rarity is > Rarity.Common and <= Rarity.Legendary && i < (int)rarity - 1;
    }

    /// <param name="children">Lie below the stars.</param>
    internal static SceneObject Compose(string name, RectLayout rect, params IEnumerable<SceneObject> children)
    {
        var paper = ItemTile.Background(out var colors);
        var stars = StarRow(colors.rarityColorData!.states.First(static s => s.rarity == Rarity.Legendary).baseColor);
        return Ui.Area(name, rect, [paper, .. children, stars])
            .With(new RarityCard { _colors = colors, _stars = [.. stars.Children] });
    }

    internal static SceneObject StarRow(Color edge) => Ui.Row(RectLayout.At(0.5f, 1, 120, 34, 0, 12), 0,
        Enumerable.Range(0, Stars).Select(_ =>
        {
            var rim = Ui.Picture("item-star-edge", RectLayout.Fill());
            rim.Get<Image>()!.Tint = edge;
            return Ui.Area("Star", RectLayout.Center(34, 34), rim, Ui.Picture("item-star", RectLayout.Fill())).Hidden();
        }));
}
