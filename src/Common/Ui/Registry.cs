using System.Collections;

namespace Fernhallow;

/// <summary>
/// A list to which several features add their parts. The order is that of the calls. A part that is added twice appears only once, because
/// the game may be set up several times in one process. This works only for methods and static lambdas, which are equal each time.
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
