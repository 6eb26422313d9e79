using System.Collections;

namespace Fernhallow;

/// <summary>
/// What the features bring to a place that belongs to all of them, in the order in which they were added. Adding the same again
/// changes nothing, as the game may be set up more than once in a process; so hand over methods and static lambdas.
/// </summary>
public sealed class Registry<T> : IEnumerable<T> where T : notnull
{
    private readonly List<T> _all = [];

    public void Add(T part)
    {
        if (!_all.Contains(part)) _all.Add(part);
    }

    public void Remove(T part) => _all.Remove(part);

    public IEnumerator<T> GetEnumerator() => _all.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
