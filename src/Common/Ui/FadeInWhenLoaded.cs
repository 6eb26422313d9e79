namespace Fernhallow;

/// <summary>Keeps a window from sight until all pictures on it have come from the disk. The seldom ones take a moment for that, and on a
/// slow machine a longer one.</summary>
internal sealed class FadeInWhenLoaded : Component
{
    protected override void OnCreated() => Owner.Get<Group>()!.Opacity = 0;

    protected override void OnFrame()
    {
        if (Owner.GetBelow<Image>().Any(static i => i.Sprite is { Page.IsLoading: true })) return;
        Owner.Get<Group>()!.Opacity = 1;
        GameStates.GuardTaps();
        Enabled = false;
    }
}
