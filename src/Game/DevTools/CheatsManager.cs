namespace Fernhallow.DevTools;

/// <summary>What developers may do while the game runs.</summary>
[Seam("the developers' menu, snapshots and macros")]
public sealed class CheatsManager : ZeltToolManager
{
    /// <summary>Whether this device belongs to somebody who tests the game, and how often each of their codes was used.</summary>
    public static bool CheckSubscribeMe(out IReadOnlyDictionary<string, int> cheats)
    {
        cheats = new Dictionary<string, int>();
        return false;
    }

    public override void Init() { }
}
