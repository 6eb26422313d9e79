namespace Utility.ListExtentions;

/// <summary>The older shuffle. Its name keeps it apart from <see cref="Fernhallow.Core.ListExtensionMethods"/>.</summary>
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
