/*
 * Makes its owner mirror a target, with a separate switch for position, angle and size.
 */
namespace Fernhallow;

/// <summary>Copies position, angle and size of another object in each frame.</summary>
public sealed class DovrinObjectFollower : Component
{
    public SceneObject? target { get; set; }
    public bool followPosition { get; set; } = true;
    public bool followRotation { get; set; } = true;
    public bool followScale { get; set; } = true;

    protected override void OnFrame()
    {
        // Without a living target the owner keeps its last placement.
        if (!target.Alive()) return;
        if (followPosition) Owner.Transform.WorldPosition = target.Transform.WorldPosition;
        if (followRotation) Owner.Transform.WorldAngle = target.Transform.WorldAngle;
        // Copies Scale directly, whereas position and angle go through world values.
        if (followScale) Owner.Transform.Scale = target.Transform.Scale;
    }
}
