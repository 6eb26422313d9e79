namespace Fernhallow.Core;

/// <summary>The one door through which the game shows a video for a reward. Every request is answered, once.</summary>
public sealed class ToolAdsManager : ZeltToolManager
{
    private Action<PlacementReward, bool>? _videoEndCallback;
    private IRewardedVideos? _subscribed;

    /// <summary>Plays the videos; without one every request is answered with "not watched".</summary>
    public IRewardedVideos? Videos { get; set; }

    /// <summary>Shown while a video is on its way.</summary>
    public SceneObject? loaderObject { get; set; }

    public event Action<bool>? onVideoAdAvaible;

    public override void Init()
    {
        if (_subscribed != null || Videos == null) return;
        _subscribed = Videos;
        _subscribed.onAdAvaible += OnAdStatusChanged;
        _subscribed.onVideoAdHasEnded += OnVideoHasFinished;
    }

    public bool IsAdAvaible() => Videos?.adReady ?? false;

    /// <summary>A new request takes the place of one that was not answered yet.</summary>
    /// <param name="callback">Gets the reward and whether the video was watched to its end.</param>
    public void ShowVideoAd(Action<PlacementReward, bool>? callback, string placementName)
    {
        _videoEndCallback = callback;
        if (Videos == null)
        {
            OnVideoHasFinished(new VideoEnd("AdNotReady", "", "", 0, false, "There is no video service."));
            return;
        }
        SaveManager.SetGlobalVar("LastVideoAdShown", NTimeManager.CurrentTime);
        if (loaderObject.Alive()) loaderObject.Active = true;
        Videos.ShowVideo(placementName);
    }

    public void OnVideoHasFinished(VideoEnd end)
    {
        var name = end.Placement is "DefaultRewardedVideo" or "" ? end.RequestedName : end.Placement;
        var reward = new PlacementReward(end.RequestedName == "AdNotReady" ? "" : name, end.RewardName, end.RewardAmount);
        Log.Info("Zelt OnVideoHasFinished");
        if (loaderObject.Alive()) loaderObject.Active = false;
        var (status, id) = end.Error != null ? ("Error", "-1") : end.Completed ? ("Completed", "1") : ("Cancelled", "0");
        FirebaseManager.SendEvents("AdPlacement_Video", [("PlacementName", reward.PlacementName), ("Error", end.Error ?? "0"), ("Status", status), ("StatusID", id)]);
        var callback = _videoEndCallback;
        _videoEndCallback = null;
        callback?.Invoke(reward, end.Completed);
        if (end.Completed) ZVAnalyticsAdapter.SendEvent("AdWatched", "placement", reward.PlacementName);
    }

    protected override void OnDisabled()
    {
        if (_subscribed == null) return;
        _subscribed.onAdAvaible -= OnAdStatusChanged;
        _subscribed.onVideoAdHasEnded -= OnVideoHasFinished;
        _subscribed = null;
    }

    private void OnAdStatusChanged(bool status) => onVideoAdAvaible.Raise(status);
}

/// <summary>How a video ended.</summary>
/// <param name="RequestedName">"AdNotReady" when there was none.</param>
/// <param name="Placement">The service's own name for it.</param>
public readonly record struct VideoEnd(string RequestedName, string Placement, string RewardName, int RewardAmount, bool Completed, string? Error);

/// <summary>The service that plays videos.</summary>
public interface IRewardedVideos
{
    event Action<bool>? onAdAvaible;

    event Action<VideoEnd>? onVideoAdHasEnded;

    bool adReady { get; }

    void ShowVideo(string placementName);
}
