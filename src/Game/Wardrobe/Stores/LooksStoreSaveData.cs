/*
 * Holds the store's offer as lists of IDs together with refresh counters and a timer, whose end is
 * kept as text and parsed again at each read.
 */
namespace Fernhallow.Wardrobe;

/// <summary>Saved: what the looks store has on offer.</summary>
public sealed class LooksStoreSaveData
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

    /// <inheritdoc cref="BoxSaveData.timerEndDateTime"/>
    public DateTime timerEndDateTime => OfferDates.Read(timerEndString);
}
