namespace Fernhallow.Engine;

/// <summary>A finger on the screen, or the pressed mouse.</summary>
public sealed class Finger
{
    public int Id { get; internal init; }

    public Vector2 Position { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    public bool StartedOverUI { get; internal set; }

    public bool IsOverUI { get; internal set; }

    /// <inheritdoc cref="Pointer.TapCount"/>
    public int TapCount { get; internal set; }
}

/// <summary>All fingers that are down now.</summary>
public static class Fingers
{
    private static readonly List<Finger> _down = [];
    private static readonly ResetAtRestart _reset = new(_down.Clear);

    public static IReadOnlyList<Finger> Down => _down;

    public static int Count => _down.Count;

    public static Finger? Find(int id)
    {
        foreach (var finger in _down)
        {
            if (finger.Id == id) return finger;
        }
        return null;
    }
}
