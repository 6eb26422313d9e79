/*
 * Draws the marker of one finger: two bars that cross at the touch, a dot on top and a text with
 * the position. PointerInput composes a marker, colors it, calls SetPoint while the finger is down
 * and Desapair once it is gone. The marker is faded, not destroyed, so a later SetPoint brings it
 * back.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Marks a touch with a dot, a cross and the touch's coordinates.</summary>
public sealed class TouchPoint : Component
{
    private const float FadeSeconds = 1 / 6f;

    /// <summary>
    /// True from SetPoint until Desapair. It lets Desapair be called in every frame and still start
    /// only one fade.
    /// </summary>
    private bool visible;

    public required IReadOnlyList<SceneObject> Line { get; init; }
    public required SceneObject Pointer { get; init; }
    public required Label Text { get; init; }
    public required Group CanvasG { get; init; }

    internal static TouchPoint Compose()
    {
        var (across, up, dot) = (Bar(RectLayout.Row(0.5f, 3)), Bar(RectLayout.Column(0.5f, 3)), Bar(RectLayout.Center(26, 26)));
        var text = Ui.Text("", RectLayout.Center(260, 34, 0, 40), 22);
        text.Label().Style = Ui.OutlinedStyle;
        var group = new Group { BlocksTouches = false };
        // The order in Line matters: SetPoint moves index 0, the horizontal bar, only up and down,
        // and index 1, the vertical bar, only sideways.
        var marker = new TouchPoint { Line = [across, up], Pointer = dot, Text = text.Label(), CanvasG = group };
        // As a child of the dot, the text follows it without being moved itself.
        dot.Children.Add(text);
        _ = Ui.Container("Touch", RectLayout.Fill(), across, up, dot).With(group, marker);
        return marker;
    }

    /// <param name="screenW">Half the width of the canvas.</param>
    /// <param name="screenH">Half the height of the canvas.</param>
    /// <param name="touchPoint">Position of the touch, from the lower left corner of the canvas.</param>
    public void SetPoint(float screenW, float screenH, Vector2 touchPoint, bool OnlyPointers = false)
    {
        // Converts to an offset from the center. With half sizes 800 and 450, a touch at (1000,
        // 300) becomes (200, -150), which is also what the text shows.
        var place = touchPoint - new Vector2(screenW, screenH);
        // A fade still running from an earlier touch would otherwise go on lowering the opacity
        // set next.
        Tweens.Kill(CanvasG);
        (visible, CanvasG.Opacity) = (true, 1);
        foreach (var line in Line) line.Active = !OnlyPointers;
        Text.Owner.Active = !OnlyPointers;
        Line[0].Transform.Offset = new Vector2(0, place.Y);
        Line[1].Transform.Offset = new Vector2(place.X, 0);
        Pointer.Transform.Offset = place;
        Text.Text = string.Create(CultureInfo.InvariantCulture, $"{place.X:0.#} X {place.Y:0.#}");
    }

    public void SetCrossColor(Color color)
    {
        foreach (var part in (SceneObject[])[.. Line, Pointer]) part.Get<Image>()!.Tint = color;
    }

    public void Desapair()
    {
        if (!visible) return;
        visible = false;
        CanvasG.FadeTo(0, FadeSeconds).With(Ease.Linear);
    }

    private static SceneObject Bar(RectLayout rect) => new("Bar") { Rect = rect, Components = { new Image { TakesTouches = false } } };
}
