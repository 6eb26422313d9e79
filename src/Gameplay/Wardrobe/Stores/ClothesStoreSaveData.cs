namespace Fernhallow;

/// <summary>Saved offers of the clothes store.</summary>
public sealed class ClothesStoreSaveData : IStoreOffer
{
    public string Key = "";
    public List<string> clothesIDs = [];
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
