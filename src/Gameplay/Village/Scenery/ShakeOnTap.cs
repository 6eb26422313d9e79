namespace Fernhallow;

/// <summary>Shakes an object after a tap, and lets its lamps and windows light up briefly.</summary>
public sealed class ShakeOnTap : TapReaction
{
    /// <summary>Angle of the first movement to each side, in degrees.</summary>
    public required float Degrees { get; init; }

    protected override void Answer(Vector2 touched)
    {
        var body = Owner.Get<BuildingView>()?.Body ?? Owner;
        body.Shake(Degrees, 1.1f);
        foreach (var part in body.GetBelow<SpriteRenderer>().Where(static p => SwingOnTap.CanSwing(p)).ToArray()) SwingOnTap.Start(part,
            16);
        Glows.Flare(body);
    }
}
