using System.Runtime.CompilerServices;

namespace Fernhallow;

/// <summary>A bag that hands out each of its items once, in a random order, before any comes again.</summary>
public sealed class ShuffledCollection<T>
{
    private readonly List<T> elements;
    private readonly bool preventShuffleStartsWithLastElement;
    private int currentShuffleListIndex;
    private T? lastReturnedElement;
    private bool _hasReturned;

    /// <param name="prevent">A new round never starts with the item handed out last.</param>
    [OverloadResolutionPriority(1)]
    public ShuffledCollection(T[] elements, bool prevent) : this(elements.ToList(), prevent) { }

    /// <param name="elements">Shared with the caller: what is added to it joins the next round.</param>
    /// <param name="prevent">A new round never starts with the item handed out last.</param>
    public ShuffledCollection(List<T> elements, bool prevent)
    {
        this.elements = elements;
        preventShuffleStartsWithLastElement = prevent;
        Shuffle();
    }

    /// <summary>The present order.</summary>
    public List<T> List { get; set; } = [];

    public int LeftElements => elements.Count - currentShuffleListIndex;

    /// <summary>Draws a new order; the position in it stays.</summary>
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

    /// <summary>The next item; an empty bag gives the type's empty value.</summary>
    public T? GetNextElement()
    {
        // The shared list may have shrunk or grown since the last round.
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
