namespace Fernhallow.DevTools;

/// <summary>What developers may do while the game runs.</summary>
[Seam("the developers' menu, snapshots and macros")]
public sealed class CheatsManager : ZeltToolManager
{
    public override void Init() { }
}
