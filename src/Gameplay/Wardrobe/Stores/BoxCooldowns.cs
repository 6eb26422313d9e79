namespace Fernhallow;

/// <summary>Counts the claims of a store's boxes and lets them rest. A saved box that is no longer sold is left alone.</summary>
/// <param name="boxes">By their ids.</param>
/// <param name="records">The saved ones.</param>
internal sealed class BoxCooldowns<TBox, TRecord>(
    IReadOnlyDictionary<string, TBox> boxes, Func<BoxSaveDataContainer<TRecord>> records, Action save)
    where TBox : StoreBoxData
    where TRecord : BoxSaveData, new()
{
    private int _before = -1;

    internal int TotalRemainingClaims { get; private set; }

    internal void AddMissing(string firstEnd)
    {
        foreach (var box in boxes.Values)
        {
            if (records().ByKey.ContainsKey(box.Id)) continue;
            Put(new TRecord
            {
                Key = box.Id, remainingClaims = box.ClothesTimingConfig.InitialClaimableTimes, timerEndString = firstEnd,
            });
        }
    }

    internal void Put(TRecord record)
    {
        records().Put(record);
        save();
    }

    /// <summary>Ends rests that are over.</summary>
    /// <returns>Whether there are other claims to be had than before.</returns>
    internal bool Poll()
    {
        TotalRemainingClaims = 0;
        var hasChanged = false;
        foreach (var record in records().ByKey.Values)
        {
            if (!boxes.TryGetValue(record.Key, out var box) || !box.ClothesTimingConfig.UsesTimer) continue;
            // Without a rest nothing would ever fill an empty one again.
            if (record.isTimerActive ? TimeUtils.TimeHasPassed(record.timerEndDateTime) : record.remainingClaims <= 0)
            {
                (record.isTimerActive, record.remainingClaims, hasChanged) = (false, box.ClothesTimingConfig.TotalClaimableTimes, true);
            }
            else if (record.isTimerActive && box.ClothesTimingConfig.LatestCooldownEnd(NTimeManager.CurrentTime) is var latest
                && record.timerEndDateTime > latest.AddSeconds(1))
            {
                (record.timerEndString, hasChanged) = (NumberText.ShortOf(latest), true); // the clock was ahead when the rest began
            }
            TotalRemainingClaims += Math.Max(0, record.remainingClaims);
        }
        if (hasChanged) save();
        var isNew = TotalRemainingClaims != _before && TotalRemainingClaims > 0;
        _before = TotalRemainingClaims;
        return isNew;
    }

    /// <summary>One claim for a film; the first one after a rest begins the next rest.</summary>
    internal void Claim(TBox box)
    {
        if (records().ByKey.GetValueOrDefault(box.Id) is not { } record) return;
        record.remainingClaims = Math.Max(0, record.remainingClaims - 1);
        if (box.ClothesTimingConfig.UsesTimer && !record.isTimerActive)
        {
            (record.isTimerActive, record.totalClaimedTimes) = (true, record.totalClaimedTimes + 1);
            record.timerEndString = NumberText.ShortOf(box.NextEnd(record));
        }
        save();
    }
}
