namespace Fernhallow;

/// <summary>
/// Counts how often the player can open the boxes of a store by watching ads, and manages the cooldowns of the boxes. Saved boxes that the
/// store no longer sells are ignored.
/// </summary>
/// <param name="boxes">Boxes of the store by their ids.</param>
/// <param name="records">Returns the saved states of the boxes.</param>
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

    /// <summary>Ends the cooldowns whose time has passed.</summary>
    /// <returns>Whether the number of boxes that can be opened has changed, and is greater than 0.</returns>
    internal bool Poll()
    {
        TotalRemainingClaims = 0;
        var hasChanged = false;
        foreach (var record in records().ByKey.Values)
        {
            if (!boxes.TryGetValue(record.Key, out var box) || !box.ClothesTimingConfig.UsesTimer) continue;
            // A box that can't be opened and has no running cooldown would stay closed for ever. So it can be opened again from now on.
            if (record.isTimerActive ? TimeUtils.TimeHasPassed(record.timerEndDateTime) : record.remainingClaims <= 0)
            {
                (record.isTimerActive, record.remainingClaims, hasChanged) = (false, box.ClothesTimingConfig.TotalClaimableTimes, true);
            }
            else if (record.isTimerActive && box.ClothesTimingConfig.LatestCooldownEnd(NTimeManager.CurrentTime) is var latest
                && record.timerEndDateTime > latest.AddSeconds(1))
            {
                // The end is corrected if the system clock was ahead when the cooldown began.
                (record.timerEndString, hasChanged) = (NumberText.ShortOf(latest), true);
            }
            TotalRemainingClaims += Math.Max(0, record.remainingClaims);
        }
        if (hasChanged) save();
        var isNew = TotalRemainingClaims != _before && TotalRemainingClaims > 0;
        _before = TotalRemainingClaims;
        return isNew;
    }

    /// <summary>
    /// Called when the player has opened the box by watching an ad. The first opening after a cooldown starts the next cooldown.
    /// </summary>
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
