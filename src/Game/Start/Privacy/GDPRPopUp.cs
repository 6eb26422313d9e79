namespace Fernhallow;

/// <summary>The notice about privacy, laid out for both shapes of the screen.</summary>
public sealed class GDPRPopUp : Component
{
    /// <summary>The preference of whoever has read it.</summary>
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
