namespace Fernhallow.Engine;

/// <summary>
/// Measures the speed of a drag. This uses the time of the touches, because a frame may contain several of them or none.
/// </summary>
internal struct DragSpeed
{
    private const float Memory = 0.024f; // time in seconds over which the speed is averaged

    private Vector2 _movement; // movement since the speed was last updated
    private double _updated;

    /// <summary>Distance per second at the time of the last update.</summary>
    internal Vector2 Value { get; private set; }

    internal void Reset() => (_movement, _updated, Value) = (Vector2.Zero, Touches.EventTime, Vector2.Zero);

    /// <param name="movement">Distance since the last call. Zero when the finger is lifted, so that the speed falls if it has rested
    /// before.</param>
    internal void Update(Vector2 movement)
    {
        _movement += movement;
        var passed = (float)(Touches.EventTime - _updated);
        if (passed <= 0) return;
        Value = Vector2.Lerp(_movement / passed, Value, MathF.Exp(-passed / Memory));
        (_movement, _updated) = (Vector2.Zero, Touches.EventTime);
    }
}
