/*
 * Keeps a square frame under the player's finger and inside the screen. Dragging adds
 * offsetPosition, the distance from finger to frame, to the pointer, and Place limits the result.
 * Pinching, or holding W or S, goes through Resize, which must recompute the limits in ResetSize,
 * since they depend on the frame's size.
 */
namespace Fernhallow;

/// <summary>Square frame that the player moves with one finger and resizes with two. The frame never leaves the screen.</summary>
public class MovePictureCamera : Component, IDragged
{
    private const float Smallest = 256;
    private const float Room = 20;
    private const float Step = 10;

    private Vector2 offsetPosition;
    private Vector2 screenSizeLimit;
    private Vector2 padding;
    private Vector2 cachedPosition;
    private float _spread;
    private int totalTouchesLastFrame;

    public Vector2 extraPadding { get; init; }

    private Transform Rect => Owner.Transform;

    public virtual void OnDragged(Pointer pointer) => Follow(pointer.Position);

    public virtual void OnDragBegan(Pointer pointer) => offsetPosition = Rect.WorldPosition - pointer.Position;

    public virtual void OnDragEnded(Pointer pointer)
    {
        // While another finger is still down, the offset is kept for the drag that goes on.
        if (Fingers.Count == 0) offsetPosition = Vector2.Zero;
    }

    public void Resize(float amount)
    {
        // The screen height is in screen units, so dividing by the scale gives the largest side in
        // the frame's own units.
        var highest = (Screen.Height - 2 * extraPadding.X - Room) / Rect.WorldScale.X;
        // The minimum is applied last and wins on small screens. A side of 300 with an amount of
        // -100 gives 256, not 200.
        var side = MathF.Max(Smallest, MathF.Min(Rect.Bounds.Width + amount, highest));
        Owner.Rect = Owner.Rect with { Size = new Vector2(side) };
        ResetSize();
    }

    protected override void OnEnabled()
    {
        ResetSize();
        Rect.WorldPosition = Screen.Size / 2;
    }

    protected override void OnFrame()
    {
        if (Keys.IsHeld(Key.W)) Resize(Step);
        if (Keys.IsHeld(Key.S)) Resize(-Step);
        if (Fingers.Count != 2)
        {
            _spread = 0;
            return;
        }
        var spread = Vector2.Distance(Fingers.Down[0].Position, Fingers.Down[1].Position);
        // The first frame with two fingers only records their distance. Otherwise the whole
        // distance would be added to the side at once.
        if (_spread > 0) Resize(spread - _spread);
        (_spread, totalTouchesLastFrame) = (spread, 2);
    }

    private void ResetSize()
    {
        padding = (extraPadding + Rect.Bounds.Size / 2) * Rect.WorldScale;
        screenSizeLimit = Screen.Size - padding;
        Place(Rect.WorldPosition, null);
    }

    private void Follow(Vector2 pointer)
    {
        // After a pinch, the offset is measured again from the remaining finger, so that the frame
        // doesn't jump.
        if (totalTouchesLastFrame == 2 && Fingers.Count == 1)
        {
            offsetPosition = Rect.WorldPosition - Fingers.Down[0].Position;
            totalTouchesLastFrame = 0;
        }
        Place(pointer + offsetPosition, pointer);
    }

    /// <summary>
    /// Moves the frame, but not beyond the edges of the screen. If the finger moves beyond an edge and then turns back, the frame follows
    /// at once.
    /// </summary>
    private void Place(Vector2 target, Vector2? pointer)
    {
        // With a limit of 900, a target of 950 gets a correction of -50. If the finger is at 940,
        // the offset becomes -40, and moving back to 930 puts the frame at 890.
        var correction = Vector2.Min(screenSizeLimit - target, Vector2.Zero) + Vector2.Max(padding - target, Vector2.Zero);
        cachedPosition = target + correction;
        if (correction != Vector2.Zero && pointer is { } finger) offsetPosition = cachedPosition - finger;
        Rect.WorldPosition = cachedPosition;
    }
}
