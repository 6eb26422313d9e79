namespace Fernhallow;

/// <summary>Lets a part of a drawing swing around its joint after a tap, until the part hangs still again.</summary>
public sealed class SwingOnTap : TapReaction
{
    private const float Seconds = 2.6f;
    private const int SwingCount = 4;

    /// <summary>Angle of the first movement to each side, in degrees.</summary>
    public required float Degrees { get; init; }

    public required SpriteRenderer Part { get; init; }

    /// <summary>Called after a tap to show a hint about the object. Null if the object needs no explanation.</summary>
    public Action? Explain { get; init; }

    /// <summary>Whether the drawing has a joint for this part.</summary>
    internal static bool CanSwing(SpriteRenderer part) => part.Sprite?.Joints.ContainsKey(part.Owner.Name) == true;

    internal static void Start(SpriteRenderer part, float degrees)
    {
        var (place, joint) = (part.Owner.Transform, part.Sprite!.ToLocal(part.Sprite.Joints[part.Owner.Name]));
        Tweens.Kill(part.Owner);
        Tweens.To(part.Owner, static () => 0, Turn, 1, Seconds).With(Ease.Linear);

        void Turn(float progress)
        {
            place.Angle = degrees * (1 - progress) * MathF.Sin(progress * SwingCount * MathF.Tau);
            place.Position = joint - Vector2.Transform(joint, Matrix3x2.CreateRotation(place.Angle * MathF.PI / 180));
        }
    }

    protected override void Answer(Vector2 touched)
    {
        Owner.Shake(3, 1.1f);
        Start(Part, Degrees);
        if (GameStates.Current == GameState.Free) Explain?.Invoke();
    }
}
