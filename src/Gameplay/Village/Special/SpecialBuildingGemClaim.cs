namespace Fernhallow;

/// <summary>Mine that gives gems. The next countdown starts right after a claim.</summary>
public sealed class SpecialBuildingGemClaim : ProducingBuilding
{
    public override void Claim()
    {
        if (CurrentState != HarvBuildingState.ReadyToClaim) return;
        TotalClaimedTimes++;
        Rewards.Give(Reward.Gems(SpecialBuildingData?.Reward ?? 0) with { Pieces = 1 }, from: BuildingObject.Owner);
        SetState(HarvBuildingState.Claimed);
        SetTimer();
        CompleteRequest();
        SendAnalytic("GemMineRewardClaim", Id);
    }

    private protected override void OnPlacedFirstTime() => SetTimer();
}
