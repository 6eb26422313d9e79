namespace Fernhallow;

/// <summary>Keeps a window from sight until all pictures on it have come from the disk. The seldom ones take a moment for that, and on a
/// slow machine a longer one.</summary>
internal sealed class ComesWhole : Component
{
    protected override void OnCreated() => Owner.Get<Group>()!.Opacity = 0;

    protected override void OnFrame()
    {
        if (Owner.GetBelow<Image>().Any(static i => i.Picture is { Page.IsOnItsWay: true })) return;
        Owner.Get<Group>()!.Opacity = 1;
        Play.ComeUp();
        Enabled = false;
    }
}
