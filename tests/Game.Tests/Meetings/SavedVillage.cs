using Fernhallow.Core;
using Fernhallow.Daily;
using Fernhallow.Framework;
using Fernhallow.Tutorials;
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Game.Tests;

/// <summary>What a village begins with: a few neighbours in their houses, to whom everything has been explained.</summary>
internal sealed class SavedVillage
{
    /// <summary>In the order in which they stand around the tree. Each brings its neighbour.</summary>
    internal List<string> Houses { get; } = ["lumberjack.building", "mushroom.building", "bakery.building", "bench.rest"];

    /// <summary>What its neighbour is about to do; nobody has come to a house with <see cref="CharacterState.None"/>.</summary>
    internal Dictionary<string, CharacterState> Neighbours { get; } = [];

    internal void Add(string house, CharacterState neighbour = CharacterState.OnCooldown)
    {
        Houses.Add(house);
        Neighbours[house] = neighbour;
    }

    /// <summary>Everybody else lives here already.</summary>
    internal void AddAllNeighbours()
    {
        foreach (var house in AssetReferencesManager.Instance.GetAssetsByType<TaskBuilding>())
        {
            if (!Houses.Contains(house.ID)) Houses.Add(house.ID);
        }
    }

    /// <summary>To be called before the game begins.</summary>
    internal void Save()
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        var plots = map.Plots.OrderBy(static p => p.x * p.x + p.y * p.y).ToList();
        var village = MainSceneDataEntity.Default;
        var roster = new CharactersSavedData { currentCapacity = 14 };
        foreach (var id in Houses)
        {
            var kind = (BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!;
            var at = plots.First(p => PlaceableObject.CalculateCoords(p, kind.Size).All(plots.Contains));
            plots.RemoveAll(PlaceableObject.CalculateCoords(at, kind.Size).Contains);
            village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = id, Coord = at });
            var state = Neighbours.GetValueOrDefault(id, CharacterState.OnCooldown);
            if (kind.CharacterToGive is not { } guest || state == CharacterState.None) continue;
            var record = new ForestCharacter
            {
                ID = guest.ID, Name = guest.DefaultName, RemainingRequestsToDo = 2, CurrentCharacterState = (int)state,
            };
            roster.AddCharacter(record);
            roster.AddUnlockedCharacter(record);
        }
        foreach (var (id, _) in map.Areas.SkipLast(1))
            village.AddAreaSaveData(new GridArea_SaveData { Id = id, UnlockingState = UnlockingState.UNLOCKED });
        SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
        SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
    }

    /// <summary>Nobody comes by itself unless a caller wants it.</summary>
    internal static void SaveQuiet()
    {
        NewGame.SkipTutorial();
        Preferences.Set("PlayerAge", 30);
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData",
            new DailyRewardSaveData { HasClaimedToday = true, NextDailyRewardRefreshDate = "01/01/2100 00:00:00" });
        SaveManager.SetPersistentVariable("User", "GameplayTipsData",
            new GameplayTipsSaveData
                { tipsSaveData = [.. GameplayTipData.Read().Select(static t => new TipSaveData { tipId = t.tipId, shownTimes = 9 })] });
    }
}
