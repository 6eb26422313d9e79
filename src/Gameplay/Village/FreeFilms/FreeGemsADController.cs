/*
 * Supplies the gem settings, ad placement, saved record and reward to the shared ad logic.
 * WatchGemsAD starts an ad; once it is completed, the base class saves the new count, then calls
 * GiveReward and RaiseRemaining.
 */
namespace Fernhallow;

/// <summary>Gives gems for watched ads.</summary>
public sealed class FreeGemsADController : FreeAdsController<FreeGemsSaveData>
{
    public static FreeGemsADController Instance => Scenes.The<FreeGemsADController>()!;

    /// <inheritdoc cref="FreeCoinsADController.OnRemainingAdsUpdate"/>
    public static event Action<int, int>? OnRemainingAdsUpdate;

    public FreeGemsData FreeGemsData { get; init; } = Resources.Load<FreeGemsData>("FreeGemsData")!;

    private protected override FreeAdsData AdsData => FreeGemsData;

    private protected override string Placement => PlacementKeys.StoreFreeGemsAD;

    private protected override SavedRecord<FreeGemsSaveData> Stored { get; } = new("266d730a-c933-4857-a194-8a1fafd557cf", First);

    public void WatchGemsAD() => WatchAd();

    private protected override void RaiseRemaining(int watched, int max) => OnRemainingAdsUpdate.Raise(watched, max);

    private protected override void GiveReward()
    {
        // A quarter of the gems, kept between 5 and 50, sets only Pieces, not the amount given: 20
        // gems give 5 pieces, and 400 give 50.
        var pieces = (int)Math.Clamp(MathF.Round(FreeGemsData.GemsToGive * 0.25f), 5, 50);
        var gems = Reward.Gems(FreeGemsData.GemsToGive) with { Pieces = pieces };
        Rewards.Give(gems, ParticleUISpot.Find(ParticleUIKeys.GEM_STORE_SPAWN_SPOT_KEY), ParticleUIKeys.GEM_STORE_TARGET_GEMS_SPOT_KEY);
    }
}
