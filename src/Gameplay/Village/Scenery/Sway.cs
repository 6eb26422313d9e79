namespace Fernhallow;

/// <summary>Turns its object a little around its foot, as if in the wind. The gusts move across the village from left to right.</summary>
public sealed class Sway : Component
{
    /// <summary>Largest angle to each side, in degrees.</summary>
    public float Degrees { get; set; } = 0.7f;

    protected override void OnFrame()
    {
        var place = Owner.Transform;
        var phase = Time.Seconds * 1.1 - place.WorldPosition.X * 0.35;
        place.Angle = Degrees * (float)(Math.Sin(phase) * 0.7 + Math.Sin(phase * 2.3) * 0.3);
    }
}
