namespace Fernhallow.Core;

/// <summary>How a video ended.</summary>
/// <param name="RequestedName">"AdNotReady" when there was none.</param>
/// <param name="Placement">The service's own name for it.</param>
public readonly record struct VideoEnd(
    string RequestedName, string Placement, string RewardName, int RewardAmount, bool Completed, string? Error);

/// <summary>The service that plays videos for a reward, and others between two parts of the game.</summary>
public interface IAds
{
    event Action<bool>? onAdAvaible;

    event Action<VideoEnd>? onVideoAdHasEnded;

    event Action? onInterstitialLoaded;

    event Action? onInterstitialOpened;

    event Action? onInterstitialClicEvent;

    /// <summary>True when the player closed it; else the error that kept it from being loaded or shown.</summary>
    event Action<bool, string?>? onInterstitialClosed;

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
    /// <summary>A request was answered, with offers or without.</summary>
    event Action? onOfferwallLoadedS;

    event Action<int>? onOfferwallCreditAvaible;

    void ShowOfferwall();
}
