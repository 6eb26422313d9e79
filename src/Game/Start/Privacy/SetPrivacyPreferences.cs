namespace Fernhallow;

/// <summary>What buttons call that set the opt-outs directly.</summary>
public sealed class SetPrivacyPreferences : Component
{
    public void EnableGDPRTracking() => CCPA.GDPROptOut(false);

    public void DisableGDPRTracking() => CCPA.GDPROptOut(true);

    public void EnableCCPATracking() => CCPA.CCPAOptOut(false);

    public void DisableCCPATracking() => CCPA.CCPAOptOut(true);
}
