namespace Fernhallow;

/// <summary>Shows one part of a hair style on the player's figure: the fringe, the back or the top.</summary>
public sealed class AvatarHairStyleUpdater : Component
{
    private string _category = "";

    public bool IsSubHair { get; init; }

    /// <summary>Index of the additional part, see <see cref="SubHairData.Index"/>.</summary>
    public int SubHairIndex { get; init; } = -1;

    /// <summary>Shows this part of a hair style. If the style doesn't have the part, nothing is shown.</summary>
    public void SetHairStyle(AvatarHairStyleData style)
    {
        var category = !IsSubHair ? style.HairStyleCategory.ToString()
            : style.SubHairData.FirstOrDefault(s => s.Index == SubHairIndex).SubHairCategoryName ?? "";
        var figure = Owner.GetAbove<Figure>()!;
        if (category != _category) figure.Wear(_category, []);
        _category = category;
        if (category.Length > 0) figure.Wear(category, WearableLibrary.Find(style.SpriteLibrary, category, style.LabelKey));
    }

    protected override void OnEnabled()
    {
        if (Owner.GetAbove<AvatarLookController>() is not { } looks) return;
        Listen(looks, l => l.OnHairStyleChange += SetHairStyle, l => l.OnHairStyleChange -= SetHairStyle);
        if (looks.HairStyle is { } style) SetHairStyle(style);
    }
}
