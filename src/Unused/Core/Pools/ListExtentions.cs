namespace Utility.ListExtentions;

/// <summary>A shuffle with a source of numbers of its own. The game uses <see cref="Fernhallow.ListExtensionMethods"/>.</summary>
public static class ListExtentions
{
    /// <summary>Swaps each item with any other, which favours some orders a little.</summary>
    public static void Shuffle<T>(List<T> entry)
    {
        for (var i = 0; i < entry.Count; i++)
        {
            var j = Dice.Int(0, entry.Count);
            (entry[i], entry[j]) = (entry[j], entry[i]);
        }
    }
}
