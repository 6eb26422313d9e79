namespace Fernhallow;

/// <summary>
/// Save migration for two areas that have swapped their ids. In old saves, the area around the great tree is "Area_01", and the first area
/// for sale is "Area_02".
/// </summary>
internal static class AreaNameMigration
{
    /// <summary>Swaps the two ids if the save is an old one.</summary>
    /// <returns>Whether the ids were swapped.</returns>
    internal static bool Apply(MainSceneDataEntity village)
    {
        // The area around the tree is always open. In an old save that is "Area_01", and "Area_02" is still closed. In all other cases,
        // nothing has to change.
        if (Area("Area_01") is not { UnlockingState: UnlockingState.UNLOCKED } tree) return false;
        if (Area("Area_02") is not { UnlockingState: not UnlockingState.UNLOCKED } neighbour) return false;
        (tree.Id, neighbour.Id) = (neighbour.Id, tree.Id);
        return true;

        GridArea_SaveData? Area(string id) => village.GridAreasSaveData.Find(a => a.Id == id);
    }
}
