namespace Fernhallow;

/// <summary>Shows at once what an answer changes for the others: an age can take choices away, and bring them back.</summary>
internal sealed class PrivacyUI : MenuWindow
{
    internal required Action Refresh { get; init; }

    protected override void OnStarted()
    {
        base.OnStarted();
        Listen(() => CCPA.Answered += Refresh, () => CCPA.Answered -= Refresh);
    }
}
