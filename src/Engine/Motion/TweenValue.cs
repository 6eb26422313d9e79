namespace Fernhallow.Engine;

/// <summary>What a tween changes: it reads its start, and writes any point of the way.</summary>
internal interface ITweenValue
{
    float Distance { get; }

    void Begin();

    void Apply(float progress);
}

internal sealed class TweenValue<T>(Func<T> read, Action<T> write, T to, Func<T, T, float, T> mix, Func<T, T, float> distance) : ITweenValue
{
    private T _from = default!;

    public float Distance => distance(_from, to);

    public void Begin() => _from = read();

    public void Apply(float progress) => write(progress == 1 ? to : mix(_from, to, progress));
}
