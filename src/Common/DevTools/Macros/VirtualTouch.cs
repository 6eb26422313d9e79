namespace Fernhallow;

/// <summary>Fingers of a macro. They come in where real ones do, so that buttons, houses and the camera all feel them.</summary>
public sealed class VirtualTouch : Component
{
    private const int FirstFingerId = 1000; // never one of the player's own
    private const float Step = 1 / 60f;

    public static int TouchCount => Fingers.Down.Count(static f => IsVirtual(f));

    public static bool IsVirtual(Finger finger) => finger.Id >= FirstFingerId;

    /// <summary>Null for a finger that is not down.</summary>
    public static Finger? GetTouch(int index) => Fingers.Find(FirstFingerId + index);

    public void TapAt(int index, Vector2 pos, bool isPressed) =>
        Touches.Touch(FirstFingerId + index, isPressed ? TouchPhase.Pressed : TouchPhase.Released, pos);

    /// <param name="arg">Called when the finger is lifted.</param>
    public void HoldClickOverSeconds(Action? arg, int index, Vector2 startPosition, Vector2 endPosition, float seconds = 1) =>
        Run(Stroke(arg, index, startPosition, endPosition, seconds));

    /// <summary>Takes all its fingers away, whatever they were about to do.</summary>
    internal void ReleaseAll()
    {
        StopRoutines();
        foreach (var index in (int[])[0, 1])
        {
            if (GetTouch(index) is { } finger) Touches.Touch(finger.Id, TouchPhase.Cancelled, finger.Position);
        }
    }

    /// <summary>Each step goes the share of the time that is over of what is left of the way. Even steps make it the same at every
    /// frame rate.</summary>
    private IEnumerator<Wait> Stroke(Action? done, int index, Vector2 at, Vector2 end, float seconds)
    {
        TapAt(index, at, isPressed: true);
        for (double elapsed = 0, began = Time.Seconds; elapsed < seconds;)
        {
            yield return Wait.Frame;
            for (; elapsed < seconds && elapsed <= Time.Seconds - began; elapsed += Step)
                at = Vector2.Lerp(at, end, (float)(elapsed / seconds));
            Touches.Touch(FirstFingerId + index, TouchPhase.Moved, at);
        }
        TapAt(index, at, isPressed: false);
        done?.Invoke();
    }
}
