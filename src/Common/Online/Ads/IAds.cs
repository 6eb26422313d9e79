namespace Fernhallow;

/// <summary>The result of an ad.</summary>
/// <param name="RequestedName">The placement that was requested, or "AdNotReady" if there was no ad.</param>
/// <param name="Placement">The placement as the ad service reports it.</param>
public readonly record struct AdResult(
    string RequestedName, string Placement, string RewardName, int RewardAmount, bool Completed, string? Error);

public delegate void OnRewardAvaible(bool avaible);

public delegate void OnAdHasEnded(AdResult end);

public delegate void OnInterstitialLoaded();

public delegate void OnInterstitialOpened();

public delegate void OnInterstitialClic();

/// <param name="closed">True if the player closed the ad. False if an error prevented it from being loaded or shown.</param>
public delegate void OnInterstitialClosed(bool closed, string? error);

/// <summary>Shows ads that earn a reward, and interstitial ads between two parts of the game.</summary>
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

    /// <summary>Shows an interstitial ad if one is loaded. Otherwise it starts to load one.</summary>
    void ShowInsterstitial(string placement);

    void LoadInterstitial();

    /// <summary>Requests the credits that the player has earned with offers of the ad service itself.</summary>
    void GetOfferWallCredits();

    /// <summary>Whether the player may still see ads of this placement. False when the placement's limit is reached.</summary>
    bool IsUnderCap(string placementName);

    /// <summary>Returns the amount of the reward for an ad, or −1 if the placement is unknown.</summary>
    int RewardOf(string placementName);

    /// <summary>Tells the ad service the player's age group, so that children get suitable ads.</summary>
    void CreateSegment(int level);
}

/// <summary>A service with offers that earn credits.</summary>
public interface IOfferwall
{
    delegate void OnOfferwallLoaded();

    delegate void OnOfferwallAddCredit(int amount);

    /// <summary>Raised when a request for offers was answered, even if there are no offers.</summary>
    event OnOfferwallLoaded? onOfferwallLoadedS;

    event OnOfferwallAddCredit? onOfferwallCreditAvaible;

    void ShowOfferwall();
}
