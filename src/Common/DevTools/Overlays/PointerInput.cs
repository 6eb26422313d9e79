/*
 * Draws one TouchPoint for each finger on the screen and a line of text with screen size, refresh
 * rate and frame rate. Compose creates the overlay hidden, and SetActive switches it on and
 * chooses between full markers and bare dots. OnFrame then does the work: it refreshes the text,
 * moves the markers of the fingers that are down and fades out the others. Markers stay in Lines
 * after their finger is lifted and are reused when the same id returns.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Overlay that marks touches on the screen. It also shows the size of the screen and the frame rate.</summary>
public sealed class PointerInput : Component
{
    /// <summary>
    /// Used as updates per second, despite the name: 1 / 4 gives a threshold of 0.25 seconds.
    /// </summary>
    private const int updateRateSeconds = 4;

    private static readonly Color[] crossColors =
    [
        Color.Black, new(0, 0, 1), new(0, 1, 1), new(0.5f, 0.5f, 0.5f), new(0, 1, 0),
        new(0.5f, 0.5f, 0.5f), new(1, 0, 1), new(1, 0, 0), Color.White, new(1, 0.92156863f, 0.015686275f),
    ];

    private readonly Dictionary<int, TouchPoint> Lines = [];
    private int frameCount;
    private float dt;

    /// <summary>
    /// Inactive objects are included because the overlay starts hidden, and SetActive must find it
    /// to show it.
    /// </summary>
    public static PointerInput? Instance => Scenes.Find<PointerInput>(includeInactive: true);

    public static bool IsShown => Instance is { Owner.Active: true };

    public required Label txtFps { get; init; }

    public bool OnlyPointers { get; set; }

    public static void SetActive(bool Status, bool OnlyPointers)
    {
        if (Instance is not { } overlay) return;
        (overlay.OnlyPointers, overlay.Owner.Active) = (OnlyPointers, Status);
    }

    internal static SceneObject Compose()
    {
        var label = Ui.Text("", RectLayout.At(0, 0, 700, 40, 20, 10), 24, align: TextAlign.Left);
        label.Label().Style = Ui.OutlinedStyle;
        var all = Ui.Container("Pointers", RectLayout.Fill(), label);
        all.Components.Add(new PointerInput { txtFps = label.Label() });
        return Ui.Canvas("Touches", 990, all.Hidden());
    }

    protected override void OnFrame()
    {
        frameCount++;
        dt += Time.UnscaledDelta;
        if (dt > 1f / updateRateSeconds)
        {
            // For example, a frameCount of 15 and a dt of 0.26 give 57.7.
            var fps = MathF.Round(frameCount / dt, 1);
            (frameCount, dt) = (0, dt - 1f / updateRateSeconds);
            var (size, rate) = ($"{Screen.Width} x {Screen.Height}", Screen.RefreshRate);
            txtFps.Text = string.Create(CultureInfo.InvariantCulture, $"{size} @ {rate:0.##}Hz {fps:0.0} FPS");
        }
        var (screenW, screenH) = (Owner.Transform.Bounds.Size.X / 2, Owner.Transform.Bounds.Size.Y / 2);
        foreach (var finger in Fingers.Down)
        {
            if (!Lines.TryGetValue(finger.Id, out var marker))
            {
                Lines[finger.Id] = marker = TouchPoint.Compose();
                // The remainder keeps the index within the ten colors, and Abs does so for
                // negative ids: finger 12 gets index 2.
                marker.SetCrossColor(crossColors[Math.Abs(finger.Id) % crossColors.Length]);
                Owner.Children.Add(marker.Owner);
            }
            // Subtracting Bounds.Min makes the position relative to the lower left corner, as
            // SetPoint expects.
            marker.SetPoint(screenW, screenH, Owner.Transform.FromScreen(finger.Position) - Owner.Transform.Bounds.Min, OnlyPointers);
        }
        foreach (var (id, marker) in Lines)
        {
            if (Fingers.Find(id) == null) marker.Desapair();
        }
    }
}
