namespace Fernhallow;

/// <summary>Makes a ribbon as long as its title, as far as what it lies on has room: titles are all written in the same size.</summary>
internal sealed class GrowsWithTitle : Component
{
    private const float Shortest = 320;
    private const float Folds = 56; // on each side of the title
    private const float Corner = 66; // where a panel's cross begins

    /// <summary>Where the title lies on the ribbon.</summary>
    internal static RectLayout Place { get; } = RectLayout.Row(1, 50, -16, Folds, Folds);

    internal required Label Title { get; init; }

    protected override void OnLateFrame()
    {
        var (own, below) = (Owner.Transform, Owner.Parent?.Transform.Size.X ?? 0);
        var longest = (below - 2 * Corner) / own.Scale.X;
        var length = Math.Clamp(Title.PreferredSize.X + 2 * Folds, Shortest, MathF.Max(Shortest, longest));
        if (Owner.Rect.Size.X != length) Owner.Rect = Owner.Rect with { Size = Owner.Rect.Size with { X = length } };
    }
}
