namespace Fernhallow;

/// <summary>
/// Window with the choices about privacy. All choices are updated after each answer, because the player's age decides which of them exist.
/// </summary>
internal sealed class PrivacyUI : MenuWindow
{
    internal required Action Refresh { get; init; }

    protected override void OnStarted()
    {
        base.OnStarted();
        Listen(() => CCPA.Answered += Refresh, () => CCPA.Answered -= Refresh);
        Listen(() => CopyDeletion.Deleted += Refresh, () => CopyDeletion.Deleted -= Refresh);
    }
}
