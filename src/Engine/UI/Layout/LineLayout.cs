/*
 * Measures and places the children of a row or column with the same code, by calculating along and
 * across the line and turning the result into X and Y at the end. Measure and Arrange both call
 * Gather first, which fills the shared list, and then Sum, which reads it. Grow has no influence
 * on the measured size, only on the arrangement.
 */
namespace Fernhallow.Engine;

/// <summary>Common code of rows and columns. They differ only in their direction.</summary>
public abstract class LineLayout : Layout
{
    private readonly List<(SceneObject Child, Vector2 Size, float Grow)> _line = [];

    public float Spacing { get; set; }

    /// <summary>Whether all children become as wide as the column, or as high as the row.</summary>
    public bool Stretch { get; set; }

    /// <summary>Whether the children are placed in the reverse order.</summary>
    public bool Reversed { get; set; }

    private protected abstract bool IsRow { get; }

    protected internal override Vector2 Measure(float width)
    {
        Gather(width - Padding.Sum.X);
        var (along, across) = Sum();
        return (IsRow ? new Vector2(along, across) : new Vector2(across, along)) + Padding.Sum;
    }

    private protected override float ScaleIn(Vector2 available)
    {
        var needed = Measure(available.X);
        return IsRow ? available.X / needed.X : available.Y / needed.Y;
    }

    protected override void Arrange(Vector2 available)
    {
        // From here on, lengths exclude the padding. Put gets its left and top part back as an
        // offset.
        available -= Padding.Sum;
        Gather(available.X);
        var (length, breadth) = IsRow ? (available.X, available.Y) : (available.Y, available.X);
        var (along, _) = Sum();
        var rest = MathF.Max(0, length - along);
        var shares = 0f;
        foreach (var part in _line) shares += part.Grow;
        // Offsets count from the top, but Align.Y counts from the bottom, so 1 becomes offset 0.
        var (alignAlong, alignAcross) = IsRow ? (Align.X, 1 - Align.Y) : (1 - Align.Y, Align.X);
        // Growing children use up the rest, so nothing is left to align. Without them, a line that
        // is too long gets a negative start when it isn't aligned to its beginning.
        var at = shares > 0 ? 0 : (length - along) * alignAlong;
        for (var i = 0; i < _line.Count; i++)
        {
            var (child, size, grow) = _line[Reversed ? _line.Count - 1 - i : i];
            var own = IsRow ? size.X : size.Y;
            // With a rest of 100 and Grow values of 1 and 3, the children get 25 and 75 more.
            if (shares > 0) own += rest * grow / shares;
            var wide = Stretch ? breadth : IsRow ? size.Y : size.X;
            var side = (breadth - wide) * alignAcross;
            if (IsRow) Put(child, new Vector2(Padding.Left + at, Padding.Top + side), new Vector2(own, wide));
            else Put(child, new Vector2(Padding.Left + side, Padding.Top + at), new Vector2(wide, own));
            at += own + Spacing;
        }
    }

    private void Gather(float width)
    {
        _line.Clear();
        foreach (var child in Owner.Children)
        {
            if (!IsIncluded(child)) continue;
            // An infinite width must not count as stretched, because the child would then become
            // infinitely wide.
            var preferred =
                Layouts.PreferredSize(child, IsRow ? float.PositiveInfinity : width, stretched: Stretch && !IsRow && float.IsFinite(width));
            _line.Add((child, preferred, child.Get<LayoutItem>()?.Grow ?? 0));
        }
    }

    private (float Along, float Across) Sum()
    {
        // Spacing is only between children: three need two gaps, and an empty line needs none
        // instead of -1.
        var along = MathF.Max(0, _line.Count - 1) * Spacing;
        var across = 0f;
        foreach (var (_, size, _) in _line)
        {
            along += IsRow ? size.X : size.Y;
            across = MathF.Max(across, IsRow ? size.Y : size.X);
        }
        return (along, across);
    }
}
