using System.Collections;

namespace Fernhallow;

/// <summary>
/// A list to which several features add their parts, in the order of the calls. The game may be set up several times in one process, so a
/// part that is added twice appears only once. Parts have to be methods or static lambdas, because any other lambda is a new part each
/// time.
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
