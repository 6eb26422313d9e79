namespace Fernhallow;

/// <summary>
/// Makes a ribbon as wide as its title, so that all titles have the same size of letters. The ribbon never becomes wider than its panel.
/// </summary>
internal sealed class ResizeToTitle : Component
{
    private const float MinWidth = 320;
    private const float SidePadding = 56; // space on each side of the title
    private const float Corner = 66; // space for the close button on each side of the panel, which the ribbon must not cover

    /// <summary>Position of the title on the ribbon.</summary>
    internal static RectLayout Place { get; } = RectLayout.Row(1, 50, -16, SidePadding, SidePadding);

    internal required Label Title { get; init; }

    protected override void OnLateFrame()
    {
        var (own, below) = (Owner.Transform, Owner.Parent?.Transform.Size.X ?? 0);
        var longest = (below - 2 * Corner) / own.Scale.X;
        var length = Math.Clamp(Title.PreferredSize.X + 2 * SidePadding, MinWidth, MathF.Max(MinWidth, longest));
        if (Owner.Rect.Size.X != length) Owner.Rect = Owner.Rect with { Size = Owner.Rect.Size with { X = length } };
    }
}
