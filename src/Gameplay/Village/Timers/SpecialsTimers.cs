namespace Fernhallow;

/// <summary>Saved date with its key, in ticks of the game's clock.</summary>
public struct KeyDate
{
    public string key;
    public long utcDate;
}

/// <summary>Save data with the dates at which special buildings and construction sites are ready.</summary>
public sealed class SpecialsTimers
{
    public List<KeyDate> nextSpecialTimers = [];

    /// <summary>Returns the date of a key, or null. For a damaged date the result is also null, so the building is ready at once.</summary>
    public DateTime? Find(string key)
    {
        foreach (var entry in nextSpecialTimers)
        {
            if (entry.key == key && entry.utcDate >= 0 && entry.utcDate <= DateTime.MaxValue.Ticks) return new DateTime(entry.utcDate);
        }
        return null;
    }

    public void Set(string key, DateTime date)
    {
        var entry = new KeyDate { key = key, utcDate = date.Ticks };
        var at = nextSpecialTimers.FindIndex(e => e.key == key);
        if (at < 0) nextSpecialTimers.Add(entry);
        else nextSpecialTimers[at] = entry;
    }
}
