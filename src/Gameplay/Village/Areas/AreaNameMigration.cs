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
        // Only an old save can have an open "Area_01" and a closed "Area_02". In a new save, "Area_02" is the area around the tree, which
        // is always open.
        if (Area("Area_01") is not { UnlockingState: UnlockingState.UNLOCKED } tree) return false;
        if (Area("Area_02") is not { UnlockingState: not UnlockingState.UNLOCKED } neighbour) return false;
        (tree.Id, neighbour.Id) = (neighbour.Id, tree.Id);
        return true;

        GridArea_SaveData? Area(string id) => village.GridAreasSaveData.Find(a => a.Id == id);
    }
}
