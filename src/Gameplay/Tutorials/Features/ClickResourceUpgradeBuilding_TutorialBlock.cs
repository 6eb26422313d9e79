namespace Fernhallow;

/// <summary>Tutorial step in which the player opens the tool shed.</summary>
public sealed class ClickResourceUpgradeBuilding_TutorialBlock : ClickBuildingStep
{
    protected override string BuildingID => BuildingIds.ToolShed;
    protected override string WindowID => WindowIDs.RESOURCE_UPGRADE_WINDOW_ID;
    protected override TutorialKeys Next => TutorialKeys.UpgradeResource;
}
