namespace Fernhallow.Tutorials;

/// <summary>
/// No tap on the UI is lost: a button that rests shakes its head, and what is only to be looked at glitters under the finger. During a
/// lesson what is to be pressed stirs, too, and beside a window its cross.
/// </summary>
public sealed class LostTaps : Component
{
    private const int Order = 990;
    private const float LongestGlitter = 0.6f;

    private readonly SceneObject _screen = Ui.Canvas("Glitter", Order);

    protected override void OnCreated()
    {
        Owner.Children.Add(_screen);
        Listen(() => Touches.Missed += Answer, () => Touches.Missed -= Answer);
    }

    private void Answer(Pointer pointer, Control? asleep)
    {
        var hand = PointingHand.Seen is { IsWish: false } seen ? seen : null;
        hand?.Insist();
        if (hand == null && asleep is { IsQuiet: false, Owner: var button })
            button.ShakeHead(Math.Clamp(1000 / button.Transform.Size.X, 3, 9)); // on a small one less would hardly be seen
        else Glitter(_screen.Transform.FromScreen(pointer.Position));
        if (hand == null && pointer.Over is { Name: "Shade", Parent: { } window }) CrossOf(window)?.ShakeHead(9);
    }

    private static SceneObject? CrossOf(SceneObject window) =>
        window.GetBelow<Button>().FirstOrDefault(static b => b.Owner.Name == "Close")?.Owner;

    private void Glitter(Vector2 at)
    {
        var sparks = new ParticleEmitter
        {
            Picture = Pictures.Get("fx-spark"), Life = (0.35f, LongestGlitter), Speed = (60, 130), Width = (18, 30), EndScale = 0.3f,
            Unscaled = true,
        };
        var puff = new SceneObject("Sparks") { Position = at, Components = { sparks } };
        _screen.Children.Add(puff);
        sparks.Burst(5);
        puff.Destroy(after: LongestGlitter);
    }
}
