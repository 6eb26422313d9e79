namespace Fernhallow.Village;

/// <summary>A part of a drawing that swings around its joint when the thing is tapped, until it hangs still again.</summary>
public sealed class Swings : AnswersTap
{
    private const float Seconds = 1.5f;
    private const int Times = 3;

    /// <summary>To each side, at first.</summary>
    public required float Degrees { get; init; }

    public required SpriteRenderer Part { get; init; }

    protected override void Answer(Vector2 touched)
    {
        Tweens.Kill(this);
        Tweens.To(this, static () => 0, Turn, 1, Seconds).With(Ease.Linear);
    }

    private void Turn(float way)
    {
        var (place, picture) = (Part.Owner.Transform, Part.Picture!);
        var joint = picture.Place(picture.Joints[Part.Owner.Name]);
        place.Angle = Degrees * (1 - way) * MathF.Sin(way * Times * MathF.Tau);
        place.Position = joint - Vector2.Transform(joint, Matrix3x2.CreateRotation(place.Angle * MathF.PI / 180));
    }
}
