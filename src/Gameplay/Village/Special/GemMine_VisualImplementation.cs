namespace Fernhallow;

/// <summary>
/// Shows the state of a gem mine. While the mine works, a pick swings and a cart rolls. Afterwards, the full cart waits for the player.
/// </summary>
public sealed class GemMine_VisualImplementation : Component
{
    public required SpecialBuildingGemClaim controller { get; init; }
    public required BuildingView BuildingView { get; init; }
    public string idleAnim { get; init; } = "rest";
    public string mineAnim { get; init; } = "work";

    protected override void OnCreated() => controller.OnChangeState += Show;

    private void Show(HarvBuildingState state)
    {
        if (state == HarvBuildingState.Waiting) BuildingView.State = mineAnim;
        else if (state is HarvBuildingState.none or HarvBuildingState.ReadyToClaim) BuildingView.State = idleAnim;
    }
}
