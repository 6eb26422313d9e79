/*
 * Shows one message at a time near the bottom of the screen, then fades it out. Show writes the
 * text into the single Toast of the scene, makes it opaque and starts the routine FadeOutAfter,
 * which waits and then fades the group. A new message replaces the current one instead of queuing.
 */
namespace Fernhallow;

/// <summary>A short message for testers that disappears by itself.</summary>
public sealed class Toast : Component
{
    private const float ShortSeconds = 2;
    private const float LongSeconds = 3.5f;
    private const float FadeSeconds = 0.3f;

    public required Label Message { get; init; }
    public required Group Group { get; init; }

    public static void Show(string text, bool isLong = false)
    {
        // Logged first, so the text is kept even when no running toast can display it.
        Log.Info(text);
        if (Scenes.The<Toast>() is not { Running: true } toast) return;
        // Both the waiting routine and a fade in progress must end here, or the previous message's
        // timing would hide the new text too early.
        toast.StopRoutines();
        Tweens.Kill(toast.Group);
        toast.Message.Text = text;
        toast.Group.Opacity = 1;
        toast.Run(toast.FadeOutAfter(isLong ? LongSeconds : ShortSeconds));
    }

    internal static SceneObject Compose()
    {
        var textObject = DevUi.Text("", RectLayout.Fill(20, 4, 20, 4), 22, Color.White);
        textObject.Label().Align = TextAlign.Center;
        var plate = new SceneObject("Plate")
        {
            Rect = RectLayout.At(0.5f, 0, 680, 54, 0, 120),
            Components = { new Image { Tint = DevUi.Ink.Fade(0.88f), TakesTouches = false } },
            Children = { textObject },
        };
        var group = new Group { BlocksTouches = false, Opacity = 0 };
        var toast = new Toast { Message = textObject.Label(), Group = group };
        return Ui.Canvas("Toasts", 985, Ui.Container("Toast", RectLayout.Fill(), plate).With(group, toast));
    }

    private IEnumerator<Wait> FadeOutAfter(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        Group.FadeTo(0, FadeSeconds);
    }
}
