/*
 * Pays out gems for a finished countdown and starts the next one in the same call, so listeners
 * hear Claimed and then Waiting at once.
 */
namespace Fernhallow.Village;

/// <summary>A mine that gives gems and goes on at once.</summary>
public sealed class SpecialBuildingGemClaim : ProducingBuilding
{
    public override void Claim()
    {
        if (CurrentState != HarvBuildingState.ReadyToClaim) return;
        // Counted before SetTimer, which picks the next length by this number.
        TotalClaimedTimes++;
        CurrencyManager.Instance.CurrencyData.AddGems(SpecialBuildingData?.Reward ?? 0);
        CoinFlights.FlyGems(1, (ref ParticleConfig c) => c.SetSpawnPointFromWorldPoint(BuildingObject.Owner.Transform.WorldPosition));
        SetState(HarvBuildingState.Claimed);
        SetTimer();
        CompleteRequest();
        SendAnalytic("GemMineRewardClaim", Id);
    }

    private protected override void OnPlacedFirstTime() => SetTimer();
}
