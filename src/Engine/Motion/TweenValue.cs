namespace Fernhallow.Engine;

/// <summary>Value that a tween changes. It reads the start value and writes any value between start and end.</summary>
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
