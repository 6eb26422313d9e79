namespace Fernhallow.Engine;

/// <summary>
/// Position from which sounds in the world are heard, usually on the camera. Without a listener, all sounds are as loud as near ones.
/// </summary>
public sealed class SoundListener : Component
{
    /// <summary>
    /// Height of the listener, as a fraction of <see cref="Camera.OrthographicSize"/>. So sounds become quieter when the camera shows more
    /// of the world.
    /// </summary>
    private const float HeightOfView = 0.5f;

    private static readonly ResetAtRestart _reset = new(static () => Current = null);

    public static SoundListener? Current { get; private set; }

    /// <summary>Camera whose zoom changes the height of the listener.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Returns the distance of a position, and its side from -1 (left) to 1 (right).</summary>
    internal (float Distance, float Side) Locate(Vector2 position)
    {
        var offset = position - Owner.Transform.WorldPosition;
        var view = Camera?.OrthographicSize ?? 0;
        return (MathF.Sqrt(offset.LengthSquared() + view * view * HeightOfView * HeightOfView),
            Math.Clamp(offset.X / Math.Max(view * 2, 4), -1, 1));
    }

    protected override void OnEnabled() => Current = this;

    protected override void OnDisabled()
    {
        if (Current == this) Current = null;
    }
}
