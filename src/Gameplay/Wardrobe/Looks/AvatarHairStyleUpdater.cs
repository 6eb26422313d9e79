namespace Fernhallow;

/// <summary>Shows a part of a hair style: the fringe, or what a style has at the back or on top.</summary>
public sealed class AvatarHairStyleUpdater : Component
{
    private string _category = "";

    public bool IsSubHair { get; init; }

    /// <summary>Which of the style's further parts it is.</summary>
    public int SubHairIndex { get; init; } = -1;

    /// <summary>A style without such a part leaves it bare.</summary>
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
