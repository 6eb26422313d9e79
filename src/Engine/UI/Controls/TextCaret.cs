namespace Fernhallow.Engine;

/// <summary>Draws the blinking caret of a text field that has the focus, and the background of the selected text.</summary>
internal sealed class TextCaret : Graphic
{
    private static readonly Color _selection = Color.Hex("#F6B43C").Fade(0.45f);

    private double _woke;

    public required InputField Field { get; init; }

    public required Label Label { get; init; }

    /// <summary>Shows the caret immediately, for example after a key was pressed.</summary>
    internal void Wake() => _woke = Time.RealSeconds;

    internal override void Draw(Painter painter, in Matrix3x2 localToPixels, Color parentTint)
    {
        if (!Field.HasFocus || Field.ShowsMessage) return;
        var origin = Label.ToText(Vector2.Zero); // origin of the rectangle in the coordinates of the text
        var (top, height) = Field.CaretAt(Label);
        if (Field.Composed.Length > 0)
        {
            var (first, last) = (Label.Layout.CaretAt(Field.Caret).Top.X, Label.Layout.CaretAt(Field.Caret + Field.Composed.Length).Top.X);
            var line = origin.Y - top.Y - height;
            painter.FillRect(
                new RectF(new Vector2(MathF.Min(first, last) - origin.X, line - 1),
                    new Vector2(MathF.Max(first, last) - origin.X, line + 1.5f)), localToPixels, Label.Style.Color);
        }
        if (Field.Anchor != Field.Caret)
        {
            var other = Label.Layout.CaretAt(Field.Anchor);
            if (other.Top.Y == top.Y)
            {
                var (left, right) = (MathF.Min(top.X, other.Top.X), MathF.Max(top.X, other.Top.X));
                painter.FillRect(
                    new RectF(new Vector2(left - origin.X, origin.Y - top.Y - height), new Vector2(right - origin.X, origin.Y - top.Y)),
                    localToPixels, _selection);
                Label.Draw(painter, localToPixels, parentTint); // the background lies over the text, which would be hard to read
            }
        }
        if ((Time.RealSeconds - _woke) % 1 > 0.55) return;
        var at = new Vector2(top.X - origin.X, origin.Y - top.Y);
        painter.FillRect(new RectF(new Vector2(at.X - 1.5f, at.Y - height), new Vector2(at.X + 1.5f, at.Y)), localToPixels,
            Label.Style.Color);
    }
}
