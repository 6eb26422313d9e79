namespace Fernhallow;

/// <summary>
/// Simulates the touches of a macro. They are processed like real touches, so that the UI, the buildings and the camera react to them.
/// </summary>
public sealed class VirtualTouch : Component
{
    private const int FirstFingerId = 1000; // ids of real fingers are always lower
    private const float Step = 1 / 60f;

    public static int TouchCount => Fingers.Down.Count(static f => IsVirtual(f));

    public static bool IsVirtual(Finger finger) => finger.Id >= FirstFingerId;

    /// <summary>Returns a simulated finger, or null if the finger doesn't touch the screen.</summary>
    public static Finger? GetTouch(int index) => Fingers.Find(FirstFingerId + index);

    public void TapAt(int index, Vector2 pos, bool isPressed) =>
        Touches.Touch(FirstFingerId + index, isPressed ? TouchPhase.Pressed : TouchPhase.Released, pos);

    /// <param name="arg">Called when the finger is lifted.</param>
    public void HoldClickOverSeconds(Action? arg, int index, Vector2 startPosition, Vector2 endPosition, float seconds = 1) =>
        Run(Stroke(arg, index, startPosition, endPosition, seconds));

    /// <summary>Cancels all simulated touches.</summary>
    internal void ReleaseAll()
    {
        StopRoutines();
        foreach (var index in (int[])[0, 1])
        {
            if (GetTouch(index) is { } finger) Touches.Touch(finger.Id, TouchPhase.Cancelled, finger.Position);
        }
    }

    /// <summary>
    /// Moves a finger to its end position. In each step the finger covers a part of the remaining distance, and this part grows with time.
    /// The steps have a fixed length, so that the movement is the same at every frame rate.
    /// </summary>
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
