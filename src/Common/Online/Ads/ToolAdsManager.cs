namespace Fernhallow;

/// <summary>The game's only access to ads and offers.</summary>
public sealed class ToolAdsManager : ZeltToolManager
{
    internal const string NotReady = "AdNotReady";

    private Action<PlacementReward, bool>? _videoEndCallback;
    private Action? _onIntertitialClickCallback;
    private Action? _onInterstitialLoadedCallback;
    private Action? _onInterstitialShowedCallback;
    private Action<bool>? _onInterstitialClosedCallback;
    private bool itsSubscribed;
    private bool _isOfferwallSubscribed;
    private bool _showsWhenLoaded;

    /// <param name="pay">Adds the amount to a variable.</param>
    public delegate void OnOfferwallAddCredit(Action<VariableBase?, int> pay, int ammount);

    /// <summary>The ad service. If it is null, every request is answered as "not watched".</summary>
    public IAds? AdsManager { get; set; }

    public IOfferwall? OfferwallManager { get; set; }

    /// <summary>Shown while an ad is loading.</summary>
    public SceneObject? loaderObject { get; set; }

    /// <summary>Called each time a request for offers was answered, even if there are no offers.</summary>
    public Action? onOfferwallLoadedS { get; set; }

    public event OnRewardAvaible? onVideoAdAvaible;

    /// <summary>
    /// Raised when the player has earned credits. The first argument is a callback. The subscriber has to call it with the variable to
    /// increase, and with the amount.
    /// </summary>
    public event OnOfferwallAddCredit? onOfferwallCreditAvaible;

    public override void Init()
    {
        if (itsSubscribed) return;
        itsSubscribed = true;
        Listen(AdsManager, a => a.onAdAvaible += OnAdStatusChanged, a => a.onAdAvaible -= OnAdStatusChanged, whileEnabled: true);
        Listen(AdsManager, a => a.onVideoAdHasEnded += OnVideoHasFinished,
            a => a.onVideoAdHasEnded -= OnVideoHasFinished, whileEnabled: true);
        Listen(AdsManager, a => a.onInterstitialClicEvent += OnInterstitialClicked,
            a => a.onInterstitialClicEvent -= OnInterstitialClicked, whileEnabled: true);
        Listen(AdsManager, a => a.onInterstitialLoaded += OnInterstitialLoaded,
            a => a.onInterstitialLoaded -= OnInterstitialLoaded, whileEnabled: true);
        Listen(AdsManager, a => a.onInterstitialOpened += OnInterstitialShowed,
            a => a.onInterstitialOpened -= OnInterstitialShowed, whileEnabled: true);
        Listen(AdsManager, a => a.onInterstitialClosed += OnInterstitialClosed,
            a => a.onInterstitialClosed -= OnInterstitialClosed, whileEnabled: true);
        Listen(OfferwallManager, o => o.onOfferwallCreditAvaible += OnOfferwallCreditReceived,
            o => o.onOfferwallCreditAvaible -= OnOfferwallCreditReceived, whileEnabled: true);
    }

    public bool IsAdAvaible() => AdsManager?.adReady ?? false;

    public bool IsInterstitialAvaible() => AdsManager?.interstitialReady ?? false;

    public bool IsAdCappedAvailable(string placementName) => AdsManager?.IsUnderCap(placementName) ?? false;

    public int GetRewardVideoAd(string placementName) => AdsManager?.RewardOf(placementName) ?? -1;

    /// <summary>Shows an ad that earns a reward. If an earlier request wasn't answered yet, only the new callback is called.</summary>
    /// <param name="callback">Gets the reward, and whether the ad was watched to its end.</param>
    public void ShowVideoAd(Action<PlacementReward, bool>? callback, string placementName)
    {
        _videoEndCallback = callback;
        if (AdsManager == null)
        {
            OnVideoHasFinished(new AdResult(NotReady, "", "", 0, false, "There is no video service."));
            return;
        }
        SaveManager.SetGlobalVar("LastVideoAdShown", NTimeManager.CurrentTime);
        if (loaderObject.Alive()) loaderObject.Active = true;
        AdsManager.ShowVideo(placementName);
    }

    public void OnVideoHasFinished(AdResult end)
    {
        var name = end.RequestedName == NotReady ? "" : end.Placement is "DefaultRewardedVideo" or "" ? end.RequestedName : end.Placement;
        var reward = new PlacementReward(name, end.RewardName, end.RewardAmount);
        Log.Info("Zelt OnVideoHasFinished");
        if (loaderObject.Alive()) loaderObject.Active = false;
        var (status, id) = end.Error != null ? ("Error", "-1") : end.Completed ? ("Completed", "1") : ("Cancelled", "0");
        FirebaseManager.SendEvents(
            "AdPlacement_Video", [("PlacementName", name), ("Error", end.Error ?? "0"), ("Status", status), ("StatusID", id)]);
        var callback = _videoEndCallback;
        _videoEndCallback = null;
        callback?.Invoke(reward, end.Completed);
        AdsManager?.CreateSegment(2);
        if (end.Completed) ZVAnalyticsAdapter.SendEvent("AdWatched", "placement", name);
    }

    /// <summary>Shows an interstitial ad. Children never see one, so their request is answered at once.</summary>
    /// <param name="callback">Gets true if the player closed the ad, and false if it couldn't be shown.</param>
    public void ShowInterstitial(Action<bool>? callback, string placement)
    {
        if (CCPA.isMinor())
        {
            callback?.Invoke(false);
            return;
        }
        _onInterstitialClosedCallback = callback;
        AdsManager?.ShowInsterstitial(placement);
    }

    /// <summary>
    /// Loads an interstitial ad and shows it. If the player may not see ads, <paramref name="OnClose"/> is called at once, because a
    /// dialogue may be waiting for it.
    /// </summary>
    public void LoadInterstitial(Action? OnLoaded, Action? OnShow, Action<bool>? OnClose)
    {
        if (CCPA.isMinor() || AdsManager == null)
        {
            OnClose?.Invoke(false);
            return;
        }
        (_onInterstitialLoadedCallback, _onInterstitialShowedCallback, _onInterstitialClosedCallback) = (OnLoaded, OnShow, OnClose);
        _showsWhenLoaded = true;
        if (AdsManager.interstitialReady) OnInterstitialLoaded();
        else AdsManager.LoadInterstitial();
    }

    public void SetInterstitialClickAction(Action? onClickCallback) => _onIntertitialClickCallback = onClickCallback;

    /// <param name="callback">Called when the offers have been requested. It stays registered until another callback replaces it.</param>
    public void ShowOfferwall(Action? callback)
    {
        if (OfferwallManager == null || AdsManager == null)
        {
            callback?.Invoke();
            return;
        }
        onOfferwallLoadedS = callback;
        if (!_isOfferwallSubscribed) OfferwallManager.onOfferwallLoadedS += OnOfferwallOpen;
        _isOfferwallSubscribed = true;
        OfferwallManager.ShowOfferwall();
    }

    public void CheckOfferwallCredits() => AdsManager?.GetOfferWallCredits();

    public void OnOfferwallCreditReceived(int ammount)
    {
        if (ammount > 0) onOfferwallCreditAvaible.Raise(l => l(Paid, ammount));
    }

    public void Paid(VariableBase? currency, int amount)
    {
        FirebaseManager.SendEvents("Ad_Offerwall", [("RewardAmount", (long)amount)]);
        currency?.SetValue(currency.GetValue<int>() + amount);
    }

    protected override void OnDisabled() => itsSubscribed = false;

    private void OnAdStatusChanged(bool status) => onVideoAdAvaible.Raise(l => l(status));

    private void OnOfferwallOpen() => onOfferwallLoadedS?.Invoke();

    private void OnInterstitialLoaded()
    {
        InvokeOnce(ref _onInterstitialLoadedCallback);
        if (!_showsWhenLoaded) return; // this ad was loaded in advance, and is not meant to be shown now
        _showsWhenLoaded = false;
        AdsManager!.ShowInsterstitial("");
    }

    private void OnInterstitialShowed() => InvokeOnce(ref _onInterstitialShowedCallback);

    private void OnInterstitialClicked() => InvokeOnce(ref _onIntertitialClickCallback);

    private void OnInterstitialClosed(bool closed, string? error)
    {
        var callback = _onInterstitialClosedCallback;
        _onInterstitialClosedCallback = null;
        _showsWhenLoaded = false; // an ad that is loaded later must not interrupt the game
        callback?.Invoke(closed);
    }

    private static void InvokeOnce(ref Action? callback)
    {
        var waiting = callback;
        callback = null; // reset before the call, because the callback may send another request
        waiting?.Invoke();
    }
}
