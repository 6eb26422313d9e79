namespace Fernhallow;

/// <summary>
/// An ad service. <see cref="AdsManager"/> applies the game's rules and calls this interface. The built-in implementation is
/// <see cref="AdService"/>.
/// </summary>
public interface IMediation
{
    event Action? Initialized;

    event Action<bool>? AvailabilityChanged;

    event Action? Opened;

    /// <summary>Raised when an ad was watched to its end. It can come before or after <see cref="Closed"/>.</summary>
    event Action<AdReward>? Rewarded;

    event Action? Closed;

    /// <summary>Raised when an ad ended without a reward. The argument is the error, or null if the player closed the ad.</summary>
    event Action<string?>? Failed;

    event Action? InterstitialReady;

    event Action<string>? InterstitialLoadFailed;

    event Action? InterstitialOpened;

    event Action? InterstitialClicked;

    event Action? InterstitialClosed;

    event Action<string>? InterstitialFailed;

    /// <summary>Raised when an ad appears on the screen. The argument holds the revenue.</summary>
    event Action<Impression>? ImpressionRecorded;

    bool HasAd { get; }

    bool HasInterstitial { get; }

    /// <summary>Sets an option before the service starts. The names of the options depend on the ad networks behind the service.</summary>
    void SetOption(string name, string value);

    void SetConsent(bool allowsPersonalAds);

    void SetUserId(string id);

    void SetSegment(PlayerSegment segment);

    /// <summary>Makes the service report rewards to the game instead of a server.</summary>
    void ReportRewardsToClient();

    void Initialize(string appKey);

    /// <summary>Tells the service that the game was paused or continues.</summary>
    void Pause(bool isPaused);

    void LoadAd();

    void ShowVideo(string placement);

    void LoadInterstitial();

    void ShowInterstitial(string placement);

    /// <summary>Whether the player may still see ads of this placement. False when the placement's limit is reached.</summary>
    bool IsUnderCap(string placement);

    /// <summary>Returns the amount of the reward for an ad, or −1 if the placement is unknown.</summary>
    int RewardOf(string placement);

    void LaunchTestSuite();
}
