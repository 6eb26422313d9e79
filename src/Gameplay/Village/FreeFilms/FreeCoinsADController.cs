namespace Fernhallow;

/// <summary>Gives coins for watched ads.</summary>
public sealed class FreeCoinsADController : FreeAdsController<FreeCoinsSaveData>
{
    public static FreeCoinsADController Instance => Scenes.The<FreeCoinsADController>()!;

    /// <summary>
    /// Raised with the number of ads that the player has watched, and the number of ads that are available each morning and evening.
    /// </summary>
    public static event Action<int, int>? OnRemainingAdsUpdate;

    public FreeCoinsData FreeCoinsData { get; init; } = Resources.Load<FreeCoinsData>("FreeCoinsData")!;

    /// <summary>Whether the ad was started in the gem store. The coins then fly to the counter of that store.</summary>
    public bool IsFromGemStore { get; private set; }

    private protected override FreeAdsData AdsData => FreeCoinsData;

    private protected override string Placement => PlacementKeys.StoreFreeCoinsAD;

    private protected override SavedRecord<FreeCoinsSaveData> Stored { get; } = new("95ff026a-0f4a-444a-a95a-b42f9611f4e0", First);

    public void WatchFreeCoinsAD(bool isFromGemStore)
    {
        IsFromGemStore = isFromGemStore;
        WatchAd();
    }

    private protected override void RaiseRemaining(int watched, int max) => OnRemainingAdsUpdate.Raise(watched, max);

    private protected override void GiveReward()
    {
        var store = IsFromGemStore ? "GemStore" : "BuildingStore";
        var pieces = (int)Math.Clamp(MathF.Round(FreeCoinsData.CoinsToGive * 0.25f), 10, 50);
        var coins = Reward.Coins(FreeCoinsData.CoinsToGive) with { Pieces = pieces };
        Rewards.Give(coins, ParticleUISpot.Find(store + "SpawnPoint"), store + "TargetCoins");
    }
}
