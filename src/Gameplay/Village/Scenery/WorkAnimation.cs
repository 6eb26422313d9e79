namespace Fernhallow;

/// <summary>
/// Moves a part of a building. The end of the part's name decides how: a hammer strikes, dust rises with each stroke, a cart rolls, and a
/// gem glints.
/// </summary>
public sealed class WorkAnimation : Component
{
    private const float StrokeSeconds = 1.15f;

    /// <summary>Share of a stroke after which the tool hits.</summary>
    private const float HitPhase = 0.62f;

    private Action<Transform, float> _move = Strike;
    private Vector2 _home;

    protected override void OnCreated()
    {
        _home = Owner.Position;
        _move = Owner.Name[(Owner.Name.LastIndexOf('-') + 1)..] switch
        {
            "dust" => Puff,
            "glint" => Glint,
            "cart" => Roll,
            _ => Strike,
        };
    }

    protected override void OnFrame() => _move(Owner.Transform, (float)(Time.Seconds / StrokeSeconds % 6));

    /// <summary>Makes five strokes and a pause. The tool goes up slowly, comes down fast, and rebounds a little.</summary>
    private static void Strike(Transform place, float stroke)
    {
        var at = stroke % 1;
        place.Angle = stroke >= 5 ? 0
            : at < 0.5f ? -44 * MathF.Sin(at * MathF.PI)
            : at < HitPhase ? -44 * (HitPhase - at) / (HitPhase - 0.5f)
            : -7 * MathF.Sin((at - HitPhase) / (1 - HitPhase) * MathF.PI);
    }

    private static void Puff(Transform place, float stroke)
    {
        var since = stroke % 1 - HitPhase;
        place.Scale = new Vector2(stroke >= 5 || since < 0 ? 0 : MathF.Sin(since / (1 - HitPhase) * MathF.PI));
    }

    private static void Glint(Transform place, float stroke)
    {
        place.Scale = new Vector2(MathF.Max(0, MathF.Sin(stroke % 2 * MathF.PI)));
        place.Angle = 30 * (stroke % 2);
    }

    private void Roll(Transform place, float stroke) =>
        place.Position = _home + new Vector2(0.035f * MathF.Sin(stroke / 3 * MathF.PI * 2), 0);
}
