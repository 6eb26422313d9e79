namespace Fernhallow;

/// <summary>Shows and hides the bubble over a special building. A visible bubble asks the player for a tap.</summary>
public sealed class SpecialBuildingUI : Component
{
    private const float SecondsToGrow = 0.7f;

    public required BuildingIcons Icons { get; init; }
    public required SceneObject uiCanvas { get; init; }

    public void EnableUI(bool enable)
    {
        if (uiCanvas.Active == enable) return;
        Tweens.Kill(uiCanvas.Transform);
        if (enable) Icons.PopUp(uiCanvas, SecondsToGrow);
        else Icons.Show(uiCanvas, false);
    }
}
