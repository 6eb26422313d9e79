namespace Fernhallow;

/// <summary>Offers come from <see cref="OfferwallManager"/>. A service of videos that has some of its own finds its place here.</summary>
public sealed partial class AdsManager
{
    public delegate void OnOfferwallAddCredit(int amount, bool success, string? error);

    /// <summary>Never comes: no service of videos has offers now.</summary>
    public event OnOfferwallAddCredit? onOfferwallCreditAvaible { add { } remove { } }

    /// <summary>What was earned last.</summary>
    public int totalCreditRewarded { get; }

    public void ShowOfferwall() { }

    public void GetOfferWallCredits() { }

    public void GiveGemsReward() => Log.Info("GiveGemsReward");
}
