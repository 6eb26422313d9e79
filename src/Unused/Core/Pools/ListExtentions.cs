namespace Utility.ListExtentions;

/// <summary>A simple shuffle for lists. The game uses <see cref="Fernhallow.ListExtensionMethods"/> instead.</summary>
public static class ListExtentions
{
    /// <summary>Swaps each item with a random one. Some orders are a little more likely than others.</summary>
    public static void Shuffle<T>(List<T> entry)
    {
        for (var i = 0; i < entry.Count; i++)
        {
            var j = Dice.Int(0, entry.Count);
            (entry[i], entry[j]) = (entry[j], entry[i]);
        }
    }
}
