namespace Fernhallow.Tests;

/// <summary>The village in which a meeting begins: a few neighbours in their houses, to whom everything has been explained.</summary>
internal sealed class OverlapTestVillage
{
    /// <summary>In the order in which they stand around the tree. Each brings its neighbour.</summary>
    private readonly List<string> _houses = ["lumberjack.building", "mushroom.building", "bakery.building", "bench.rest"];

    private readonly Dictionary<string, CharacterState> _neighbours = [];

    /// <param name="neighbour">Nobody has come for whom it is <see cref="CharacterState.None"/>.</param>
    internal void Add(string house, CharacterState neighbour = CharacterState.OnCooldown)
    {
        if (!_houses.Contains(house)) _houses.Add(house);
        _neighbours[house] = neighbour;
    }

    /// <summary>Everybody else lives here already.</summary>
    internal void AddAllNeighbours()
    {
        foreach (var house in AssetReferencesManager.Instance.GetAssetsByType<TaskBuilding>())
        {
            if (!_houses.Contains(house.ID)) _houses.Add(house.ID);
        }
    }

    /// <summary>To be called before the game begins. Nobody comes by itself unless a caller has asked for it.</summary>
    internal void Save()
    {
        SavedVillage.Write(0, _houses);
        var village = SaveManager.GetPersistentVariable<MainSceneDataEntity>("MainScene", "MainSceneDataEntity", null)!;
        village.GridAreasSaveData.RemoveAt(village.GridAreasSaveData.Count - 1); // there is one to buy
        var roster = SaveManager.GetPersistentVariable<CharactersSavedData>("MainScene", "CharactersSavedData", null)!;
        foreach (var (house, state) in _neighbours)
        {
            if (((BuildingData)AssetReferencesManager.Instance.GetAssetReference(house)!).CharacterToGive is not { } guest) continue;
            foreach (var record in roster.savedCharacters.Where(c => c.ID == guest.ID)) record.CurrentCharacterState = (int)state;
            if (state != CharacterState.None) continue;
            roster.savedCharacters.RemoveAll(c => c.ID == guest.ID);
            roster.unlockedCharacters.RemoveAll(c => c.ID == guest.ID);
        }
        SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
        SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
    }

    internal static void SaveWithoutPopups()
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
