namespace Fernhallow;

/// <summary>A part of a drawing that swings around its joint when the thing is tapped, until it hangs still again.</summary>
public sealed class SwingOnTap : TapReaction
{
    private const float Seconds = 2.6f;
    private const int Times = 4;

    /// <summary>To each side, at first.</summary>
    public required float Degrees { get; init; }

    public required SpriteRenderer Part { get; init; }

    /// <summary>Tells what its answer means, if that needs a word.</summary>
    public Action? Explain { get; init; }

    /// <summary>Whether its drawing says what it hangs from.</summary>
    internal static bool CanSwing(SpriteRenderer part) => part.Sprite?.Joints.ContainsKey(part.Owner.Name) == true;

    internal static void Start(SpriteRenderer part, float degrees)
    {
        var (place, joint) = (part.Owner.Transform, part.Sprite!.ToLocal(part.Sprite.Joints[part.Owner.Name]));
        Tweens.Kill(part.Owner);
        Tweens.To(part.Owner, static () => 0, Turn, 1, Seconds).With(Ease.Linear);

        void Turn(float way)
        {
            place.Angle = degrees * (1 - way) * MathF.Sin(way * Times * MathF.Tau);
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
