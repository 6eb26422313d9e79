namespace Fernhallow;

/// <summary>Turns analytics on or off when a button calls it.</summary>
public sealed class SetPrivacyPreferences : Component
{
    public void EnableGDPRTracking() => CCPA.GDPROptOut(false);

    public void DisableGDPRTracking() => CCPA.GDPROptOut(true);

    public void EnableCCPATracking() => CCPA.CCPAOptOut(false);

    public void DisableCCPATracking() => CCPA.CCPAOptOut(true);
}
