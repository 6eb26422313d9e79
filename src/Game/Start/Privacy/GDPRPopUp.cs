namespace Fernhallow;

/// <summary>Notice about privacy, with one layout for upright screens and one for wide screens.</summary>
public sealed class GDPRPopUp : Component
{
    /// <summary>Preference that is set when the player has accepted the notice.</summary>
    internal const string ShownKey = "HasShownGDPR";

    /// <summary>Preference that is set if the accepted notice said that nothing is counted.</summary>
    private const string UncountedKey = "PrivacyNoticeUncounted";

    /// <summary>
    /// Whether the player has accepted the notice. If it said that nothing is counted, it is shown again when the game begins to count.
    /// </summary>
    internal static bool IsAccepted =>
        Preferences.GetInt(ShownKey) != 0 && !(AnalyticsSender.IsOn && Preferences.Has(UncountedKey));

    public required SceneObject GDPRChildPortrait { get; init; }
    public required SceneObject GDPRChildLandscape { get; init; }

    public void SetGDPRStatus(bool value) => (Screen.Width > Screen.Height ? GDPRChildLandscape : GDPRChildPortrait).Active = value;

    public bool IsGDPROn() => GDPRChildPortrait.Active || GDPRChildLandscape.Active;

    public void AcceptAndKill()
    {
        Preferences.Set(ShownKey, 1);
        if (AnalyticsSender.IsOn) Preferences.Delete(UncountedKey);
        else Preferences.Set(UncountedKey, 1);
        GDPRChildPortrait.Active = GDPRChildLandscape.Active = false;
    }
}
