namespace Fernhallow;

/// <summary>The area around the great tree was "Area_01" once, and its neighbour, the first to buy, "Area_02".</summary>
internal static class AreaNameMigration
{
    /// <summary>Gives both areas of an old village their names of today.</summary>
    /// <returns>False when it had them already.</returns>
    internal static bool Apply(MainSceneDataEntity village)
    {
        // The tree's area is always open. With both open, or only "Area_02", there is nothing to do.
        if (Area("Area_01") is not { UnlockingState: UnlockingState.UNLOCKED } tree) return false;
        if (Area("Area_02") is not { UnlockingState: not UnlockingState.UNLOCKED } neighbour) return false;
        (tree.Id, neighbour.Id) = (neighbour.Id, tree.Id);
        return true;

        GridArea_SaveData? Area(string id) => village.GridAreasSaveData.Find(a => a.Id == id);
    }
}
