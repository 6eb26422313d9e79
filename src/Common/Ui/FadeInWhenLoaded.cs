namespace Fernhallow;

/// <summary>
/// Hides a window until all its sprites are loaded. Sprites that are seldom used have to be read from the disk first, which takes a moment.
/// </summary>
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
