namespace Fernhallow;

/// <summary>Saved state of a box: how often the player can still open it by watching an ad, and when its cooldown ends.</summary>
public class BoxSaveData
{
    public string Key = "";
    public int remainingClaims;
    public bool isTimerActive;
    public string timerEndString = "";
    public int totalClaimedTimes;
    public int dailyClaimedTimes;

    /// <summary>End of the box's cooldown. If the saved text is invalid, this is a date long ago.</summary>
    public DateTime timerEndDateTime => OfferDates.Read(timerEndString);

    internal BoxSaveData Copy() => (BoxSaveData)MemberwiseClone();
}

/// <summary>Saved state of a box of the clothes store.</summary>
public sealed class ClotheBoxSaveData : BoxSaveData;

/// <summary>Saved state of a box of the style store.</summary>
public sealed class LooksBoxSaveData : BoxSaveData;
