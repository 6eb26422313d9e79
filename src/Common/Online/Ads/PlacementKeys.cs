namespace Fernhallow;

/// <summary>Names of the places in the game where an ad is offered for a reward.</summary>
public static class PlacementKeys
{
    public const string StoreFreeCoinsAD = "StoreFreeCoinsAD";
    public const string StoreFreeClothesAD = "StoreFreeClothesAD";
    public const string CharacterRestAD = "CharacterRestAD";
    public const string StoreFreeGemsAD = "StoreFreeGemsAD";
    public const string RefreshClothesStoreAD = "RefreshClothesStoreAD";
    public const string DuplicateDailyRewardAD = "DuplicateDailyRewardAD";
    public const string DuplicateSafeBoxRewardAD = "DuplicateSafeBoxRewardAD";
    public const string HotAirBallonAD = "HotAirBalloon";
}
