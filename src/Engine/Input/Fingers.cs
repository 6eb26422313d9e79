/*
 * Keeps fingers in the order of Add until Remove or a restart, for lookups by id and for Gestures.
 */
namespace Fernhallow.Engine;

/// <summary>All fingers that touch the screen now.</summary>
public static class Fingers
{
    private static readonly List<Finger> _down = [];
    /// <summary>
    /// Must stay below _down, because the delegate binds to that list here.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(_down.Clear);

    /// <summary>
    /// Live list, not a copy: adding or removing a finger inside a foreach over it makes the loop
    /// throw.
    /// </summary>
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

    internal static void Add(Finger finger) => _down.Add(finger);

    internal static void Remove(Finger finger) => _down.Remove(finger);
}
