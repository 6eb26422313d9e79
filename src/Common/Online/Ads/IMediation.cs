namespace Fernhallow;

/// <summary>
/// Where videos come from. <see cref="AdsManager"/> has the rules and talks to this; the game's own <see cref="AdService"/> stands behind
/// it, and any other service would do.
/// </summary>
public interface IMediation
{
    event Action? Initialized;

    event Action<bool>? AvailabilityChanged;

    event Action? Opened;

    /// <summary>Watched to its end. It may come before or after <see cref="Closed"/>.</summary>
    event Action<AdReward>? Rewarded;

    event Action? Closed;

    /// <summary>The video ended without a reward. The error is null when the player closed it.</summary>
    event Action<string?>? Failed;

    event Action? InterstitialReady;

    event Action<string>? InterstitialLoadFailed;

    event Action? InterstitialOpened;

    event Action? InterstitialClicked;

    event Action? InterstitialClosed;

    event Action<string>? InterstitialFailed;

    /// <summary>Somebody has paid for what is seen now.</summary>
    event Action<Impression>? ImpressionRecorded;

    bool HasAd { get; }

    bool HasInterstitial { get; }

    /// <summary>Anything that it should know before it begins. Each network behind it has words of its own for it.</summary>
    void SetOption(string name, string value);

    void SetConsent(bool allowsPersonalAds);

    void SetUserId(string id);

    void SetSegment(PlayerSegment segment);

    /// <summary>Rewards are told to the game itself, not to a server of its makers.</summary>
    void ReportRewardsToClient();

    void Initialize(string appKey);

    /// <summary>The game stands still, or goes on.</summary>
    void Pause(bool isPaused);

    void LoadAd();

    void ShowVideo(string placement);

    void LoadInterstitial();

    void ShowInterstitial(string placement);

    /// <summary>False when the player has seen all that a placement allows for now.</summary>
    bool IsUnderCap(string placement);

    /// <summary>−1 for a placement it doesn't know.</summary>
    int RewardOf(string placement);

    void LaunchTestSuite();
}
