using System.Runtime.CompilerServices;

namespace Fernhallow;

/// <summary>Returns items in a random order. Each item is returned once before any of them is repeated.</summary>
public sealed class ShuffledCollection<T>
{
    private readonly List<T> elements;
    private readonly bool preventShuffleStartsWithLastElement;
    private int currentShuffleListIndex;
    private T? lastReturnedElement;
    private bool _hasReturned;

    /// <param name="prevent">Whether to prevent that a new round begins with the last item of the round before.</param>
    [OverloadResolutionPriority(1)]
    public ShuffledCollection(T[] elements, bool prevent) : this(elements.ToList(), prevent) { }

    /// <param name="elements">List of the items, which isn't copied. Changes of the list count from the next round on.</param>
    /// <param name="prevent">Whether to prevent that a new round begins with the last item of the round before.</param>
    public ShuffledCollection(List<T> elements, bool prevent)
    {
        this.elements = elements;
        preventShuffleStartsWithLastElement = prevent;
        Shuffle();
    }

    /// <summary>The items in their current order.</summary>
    public List<T> List { get; set; } = [];

    public int LeftElements => elements.Count - currentShuffleListIndex;

    /// <summary>Shuffles the items again. The number of items that were already returned stays the same.</summary>
    public void Shuffle()
    {
        var pool = new List<T>(elements);
        List.Clear();
        while (pool.Count > 0)
        {
            var at = Dice.Int(0, pool.Count);
            if (List.Count == 0 && preventShuffleStartsWithLastElement && _hasReturned && pool.Count > 1)
            {
                var last = pool.IndexOf(lastReturnedElement!);
                while (at == last) at = Dice.Int(0, pool.Count);
            }
            List.Add(pool[at]);
            pool.RemoveAt(at);
        }
    }

    /// <summary>The next item. If there are no items, the default value of the type.</summary>
    public T? GetNextElement()
    {
        // The caller may have changed the list of items since the last round.
        if (currentShuffleListIndex >= elements.Count || currentShuffleListIndex >= List.Count)
        {
            Shuffle();
            currentShuffleListIndex = 0;
        }
        if (List.Count == 0) return default;
        lastReturnedElement = List[currentShuffleListIndex++];
        _hasReturned = true;
        return lastReturnedElement;
    }
}
