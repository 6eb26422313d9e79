namespace Fernhallow;

/// <summary>Offers of the ad service itself. There are none now: the game's offers come from <see cref="OfferwallManager"/>.</summary>
public sealed partial class AdsManager
{
    public delegate void OnOfferwallAddCredit(int amount, bool success, string? error);

    /// <summary>Never raised, because the ad service has no offers.</summary>
    public event OnOfferwallAddCredit? onOfferwallCreditAvaible { add { } remove { } }

    /// <summary>Credits that the player earned last. Always 0, because the ad service has no offers.</summary>
    public int totalCreditRewarded { get; }

    public void ShowOfferwall() { }

    public void GetOfferWallCredits() { }

    public void GiveGemsReward() => Log.Info("GiveGemsReward");
}
