namespace Fernhallow;

/// <summary>Saved: how often a box can still be claimed for a film, and until when it rests.</summary>
public class BoxSaveData
{
    public string Key = "";
    public int remainingClaims;
    public bool isTimerActive;
    public string timerEndString = "";
    public int totalClaimedTimes;
    public int dailyClaimedTimes;

    /// <summary>What can't be read lies long ago.</summary>
    public DateTime timerEndDateTime => OfferDates.Read(timerEndString);

    internal BoxSaveData Copy() => (BoxSaveData)MemberwiseClone();
}

/// <summary>Saved: a box of the clothes store.</summary>
public sealed class ClotheBoxSaveData : BoxSaveData;

/// <summary>Saved: a box of the looks store.</summary>
public sealed class LooksBoxSaveData : BoxSaveData;
