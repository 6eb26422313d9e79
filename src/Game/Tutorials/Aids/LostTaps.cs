namespace Fernhallow.Tutorials;

/// <summary>No tap on a button is lost: one that rests shakes its head, and during a lesson what is to be pressed stirs.</summary>
public sealed class LostTaps : Component
{
    protected override void OnCreated() => Listen(() => Touches.Missed += Answer, () => Touches.Missed -= Answer);

    private static void Answer(Control? asleep)
    {
        if (PointingHand.Seen is { IsWish: false } hand) hand.Insist();
        else if (asleep is { IsQuiet: false }) asleep.Owner.ShakeHead();
    }
}
