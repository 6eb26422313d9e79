namespace Fernhallow;

/// <summary>How a video ended.</summary>
/// <param name="RequestedName">"AdNotReady" when there was none.</param>
/// <param name="Placement">The service's own name for it.</param>
public readonly record struct AdResult(
    string RequestedName, string Placement, string RewardName, int RewardAmount, bool Completed, string? Error);

public delegate void OnRewardAvaible(bool avaible);

public delegate void OnAdHasEnded(AdResult end);

public delegate void OnInterstitialLoaded();

public delegate void OnInterstitialOpened();

public delegate void OnInterstitialClic();

/// <param name="closed">The player closed it; else the error kept it from being loaded or shown.</param>
public delegate void OnInterstitialClosed(bool closed, string? error);

/// <summary>The service that plays videos for a reward, and others between two parts of the game.</summary>
public interface IAds
{
    event OnRewardAvaible? onAdAvaible;

    event OnAdHasEnded? onVideoAdHasEnded;

    event OnInterstitialLoaded? onInterstitialLoaded;

    event OnInterstitialOpened? onInterstitialOpened;

    event OnInterstitialClic? onInterstitialClicEvent;

    event OnInterstitialClosed? onInterstitialClosed;

    bool adReady { get; }

    bool interstitialReady { get; }

    void ShowVideo(string placementName);

    /// <summary>Shows one if it is loaded, else begins to load it.</summary>
    void ShowInsterstitial(string placement);

    void LoadInterstitial();

    /// <summary>Asks for what was earned by offers of this service's own.</summary>
    void GetOfferWallCredits();

    /// <summary>False when the player has seen all that a placement allows for now.</summary>
    bool IsUnderCap(string placementName);

    /// <summary>What the service gives for a video; −1 for a placement it doesn't know.</summary>
    int RewardOf(string placementName);

    /// <summary>Tells the service what kind of player this is, so that children get what is for children.</summary>
    void CreateSegment(int level);
}

/// <summary>The service with a wall of offers that earn something.</summary>
public interface IOfferwall
{
    delegate void OnOfferwallLoaded();

    delegate void OnOfferwallAddCredit(int amount);

    /// <summary>A request was answered, with offers or without.</summary>
    event OnOfferwallLoaded? onOfferwallLoadedS;

    event OnOfferwallAddCredit? onOfferwallCreditAvaible;

    void ShowOfferwall();
}
