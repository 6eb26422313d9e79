using Fernhallow.Core;
using Fernhallow.Framework;
using Fernhallow.Kit;
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Bench;

/// <summary>A village with a house on every plot, and animals that walk about in it.</summary>
internal static class FullVillage
{
    internal const int Walkers = 12;

    private static readonly string[] _animals = ["figure-fox", "figure-bear", "figure-squirrel", "figure-rabbit", "figure-hedgehog"];

    internal static void Save() => Save(eachOnce: false);

    /// <summary>To be called before the village is loaded.</summary>
    /// <param name="eachOnce">One house of each kind, as players have them.</param>
    internal static void Save(bool eachOnce)
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        var houses = AssetReferencesManager.Instance.GetAssetsByType<BuildingData>().Where(static b => b.Size == new Vector2Int(1, 1)
            && b.CanBePurchased).ToArray();
        var village = new MainSceneDataEntity();
        village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = BuildingIds.GreatTree });
        foreach (var (i, plot) in map.Plots.Index().Take(eachOnce ? houses.Length : int.MaxValue))
            village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = houses[i % houses.Length].ID, Coord = plot });
        foreach (var (id, _) in map.Areas)
            village.AddAreaSaveData(new GridArea_SaveData { Id = id, UnlockingState = UnlockingState.UNLOCKED });
        SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
    }

    /// <summary>The fourteen neighbours, each before its first task of the day.</summary>
    internal static void SaveNeighbours()
    {
        var roster = new CharactersSavedData { currentCapacity = 14 };
        foreach (var row in TableFile.Read("characters"))
        {
            var record = new ForestCharacter { ID = row.Text("id"), Name = row.Text("id"), CurrentCharacterState = (int)CharacterState.OnCooldown, RemainingRequestsToDo = 3 };
            roster.AddCharacter(record);
            roster.AddUnlockedCharacter(record);
        }
        SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
    }

    internal static void LetWalk(HeadlessGame game)
    {
        for (var i = 0; i < Walkers; i++) game.Spawn(Walker(i));
    }

    private static SceneObject Walker(int i)
    {
        var from = IsoGrid.Center(i % 4 - 1, -1);
        return new SceneObject("Walker")
        {
            Position = from,
            Components =
            {
                new Figure { Drawing = _animals[i % _animals.Length] },
                new Stroll { Path = [from, IsoGrid.Center(2, i % 5 - 1), IsoGrid.Center(2, 4)], Rest = (0, 0.1f) },
            },
        };
    }
}
