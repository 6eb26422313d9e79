/*
 * Moves an object by a fixed offset from its position at initialization.
 */
namespace Fernhallow.Engine;

public sealed class MoveStep : TweenStep
{
    private Vector2 _rest;

    /// <summary>Distance from where the object stood at first.</summary>
    public Vector2 By { get; set; }

    protected override void OnInitialize() => _rest = Thing.Transform.Position;

    /// <summary>
    /// Adding to the stored position keeps repeated plays from drifting further.
    /// </summary>
    protected override Tween Go(float seconds) => Thing.Transform.MoveTo(_rest + By, seconds);

    protected override void OnReset() => Thing.Transform.Position = _rest;
}
