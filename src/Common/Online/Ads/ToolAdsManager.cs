namespace Fernhallow;

/// <summary>The one door through which the game shows videos and offers. Every request for a reward is answered, once.</summary>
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

    /// <param name="pay">Adds money to a variable.</param>
    public delegate void OnOfferwallAddCredit(Action<VariableBase?, int> pay, int ammount);

    /// <summary>Without it every request is answered with "not watched".</summary>
    public IAds? AdsManager { get; set; }

    public IOfferwall? OfferwallManager { get; set; }

    /// <summary>Shown while a video is on its way.</summary>
    public SceneObject? loaderObject { get; set; }

    /// <summary>Called each time the offers have come, or have not.</summary>
    public Action? onOfferwallLoadedS { get; set; }

    public event OnRewardAvaible? onVideoAdAvaible;

    /// <summary>Money was earned. The listener chooses its variable and hands it to the first argument, with the amount.</summary>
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

    /// <summary>A new request takes the place of one that was not answered yet.</summary>
    /// <param name="callback">Gets the reward and whether the video was watched to its end.</param>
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

    /// <summary>Children never see one: theirs is answered at once.</summary>
    /// <param name="callback">Gets true when the player closed it.</param>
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

    /// <summary>Loads one and shows it. Who may not see it is answered at once: a story may be waiting.</summary>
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

    /// <param name="callback">Stays for later answers, until another takes its place.</param>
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
        if (!_showsWhenLoaded) return; // the service loads the next one by itself
        _showsWhenLoaded = false;
        AdsManager!.ShowInsterstitial("");
    }

    private void OnInterstitialShowed() => InvokeOnce(ref _onInterstitialShowedCallback);

    private void OnInterstitialClicked() => InvokeOnce(ref _onIntertitialClickCallback);

    private void OnInterstitialClosed(bool closed, string? error)
    {
        var callback = _onInterstitialClosedCallback;
        _onInterstitialClosedCallback = null;
        _showsWhenLoaded = false; // one that comes after all would interrupt something else
        callback?.Invoke(closed);
    }

    private static void InvokeOnce(ref Action? callback)
    {
        var waiting = callback;
        callback = null; // first: the answer may ask again
        waiting?.Invoke();
    }
}
