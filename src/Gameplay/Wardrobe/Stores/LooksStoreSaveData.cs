namespace Fernhallow;

/// <summary>Saved offers of the style store.</summary>
public sealed class LooksStoreSaveData : IStoreOffer
{
    public string Key = "";
    public List<string> hairStylesIDs = [];
    public List<string> hairColorsIDs = [];
    public List<string> accesoriesIDs = [];
    public int remainingRefreshAds;
    public bool isTimerActive;
    public string timerEndString = "";
    public int totalRefreshedTimes;
    public int dailyRefreshedTimes;

    /// <summary>Time at which the offers are renewed. If the saved text is invalid, this is a date long ago.</summary>
    public DateTime timerEndDateTime => OfferDates.Read(timerEndString);

    ref int IStoreOffer.RemainingRefreshAds => ref remainingRefreshAds;
    ref bool IStoreOffer.IsTimerActive => ref isTimerActive;
    ref string IStoreOffer.TimerEnd => ref timerEndString;
    ref int IStoreOffer.TotalRefreshedTimes => ref totalRefreshedTimes;
}
