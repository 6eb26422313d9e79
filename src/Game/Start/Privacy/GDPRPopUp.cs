namespace Fernhallow;

/// <summary>Notice about privacy, with one layout for upright screens and one for wide screens.</summary>
public sealed class GDPRPopUp : Component
{
    /// <summary>Preference that is set when the player has accepted the notice.</summary>
    internal const string ShownKey = "HasShownGDPR";

    public required SceneObject GDPRChildPortrait { get; init; }
    public required SceneObject GDPRChildLandscape { get; init; }

    public void SetGDPRStatus(bool value) => (Screen.Width > Screen.Height ? GDPRChildLandscape : GDPRChildPortrait).Active = value;

    public bool IsGDPROn() => GDPRChildPortrait.Active || GDPRChildLandscape.Active;

    public void AcceptAndKill()
    {
        Preferences.Set(ShownKey, 1);
        GDPRChildPortrait.Active = GDPRChildLandscape.Active = false;
    }
}
