namespace Fernhallow.Tests;

/// <summary>Writes the saved records of a village with neighbours, each with its own workshop.</summary>
internal static class SavedVillage
{
    /// <summary>Value for <see cref="Write"/> that adds all neighbours.</summary>
    internal const int NeighbourCount = int.MaxValue;

    /// <summary>Saves the village. All neighbours have just woken up and can do two tasks before they rest.</summary>
    /// <param name="neighbours">Number of neighbours, in the order in which they arrive in the game.</param>
    /// <param name="more">Ids of further buildings.</param>
    internal static void Write(int neighbours, params IEnumerable<string> more)
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        var village = MainSceneDataEntity.Default;
        var taken = village.PlacedBuildingsSaveData.SelectMany(static b => PlaceableObject.CalculateCoords(b.Coord, b.Data!.Size));
        var plots = map.Plots.Except(taken).OrderBy(static p => p.x * p.x + p.y * p.y).ToList();
        var roster = new CharactersSavedData { currentCapacity = TableFile.Read("characters").Count };
        var homes = AssetReferencesManager.Instance.GetAssetsByType<TaskBuilding>().Take(neighbours).ToArray();
        foreach (var kind in homes.Concat(more.Select(static id => (BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!)))
        {
            var at = plots.First(p => PlaceableObject.CalculateCoords(p, kind.Size).All(plots.Contains));
            plots.RemoveAll(PlaceableObject.CalculateCoords(at, kind.Size).Contains);
            village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = kind.ID, Coord = at });
            if (kind.CharacterToGive is not { } neighbour) continue;
            var record = new ForestCharacter
            {
                ID = neighbour.ID, Name = neighbour.DefaultName, RemainingRequestsToDo = 2,
                CurrentCharacterState = (int)CharacterState.OnCooldown,
            };
            roster.AddCharacter(record);
            roster.AddUnlockedCharacter(record);
        }
        foreach (var (id, _) in map.Areas)
            village.AddAreaSaveData(new GridArea_SaveData { Id = id, UnlockingState = UnlockingState.UNLOCKED });
        SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
        SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
    }
}
