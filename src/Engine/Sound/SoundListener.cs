namespace Fernhallow.Engine;

/// <summary>The ears of the world, usually on the camera. Without one, sounds in the world are as loud as near ones.</summary>
public sealed class SoundListener : Component
{
    /// <summary>Who sees far stands high.</summary>
    private const float HeightOfView = 0.5f;

    private static readonly ResetAtRestart _reset = new(static () => Current = null);

    public static SoundListener? Current { get; private set; }

    /// <summary>The camera whose zoom takes the ears up and down.</summary>
    public Camera? Camera { get; set; }

    /// <summary>How far a place is, and on which side: -1 is left, 1 right.</summary>
    internal (float Distance, float Side) Locate(Vector2 position)
    {
        var way = position - Owner.Transform.WorldPosition;
        var view = Camera?.OrthographicSize ?? 0;
        return (MathF.Sqrt(way.LengthSquared() + view * view * HeightOfView * HeightOfView),
            Math.Clamp(way.X / Math.Max(view * 2, 4), -1, 1));
    }

    protected override void OnEnabled() => Current = this;

    protected override void OnDisabled()
    {
        if (Current == this) Current = null;
    }
}
