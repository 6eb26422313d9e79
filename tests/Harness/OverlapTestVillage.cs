namespace Fernhallow.Tests;

/// <summary>
/// Saved village with which an <see cref="OverlapTest"/> begins: a few neighbours with their houses. All tutorials are done.
/// </summary>
internal sealed class OverlapTestVillage
{
    /// <summary>Ids of the buildings, in their order around the great tree. Every workshop brings its neighbour.</summary>
    private readonly List<string> _houses = ["lumberjack.building", "mushroom.building", "bakery.building", "bench.rest"];

    private readonly Dictionary<string, CharacterState> _neighbours = [];

    /// <summary>Adds a building and the neighbour who belongs to it.</summary>
    /// <param name="neighbour">The neighbour's state. With <see cref="CharacterState.None"/> the neighbour hasn't arrived yet.</param>
    internal void Add(string house, CharacterState neighbour = CharacterState.OnCooldown)
    {
        if (!_houses.Contains(house)) _houses.Add(house);
        _neighbours[house] = neighbour;
    }

    /// <summary>Adds all missing workshops with their neighbours.</summary>
    internal void AddAllNeighbours()
    {
        foreach (var house in AssetReferencesManager.Instance.GetAssetsByType<TaskBuilding>())
        {
            if (!_houses.Contains(house.ID)) _houses.Add(house.ID);
        }
    }

    /// <summary>
    /// Writes the village's records. Call it before the game starts. No neighbour arrives by itself unless <see cref="Add"/> asked for
    /// that.
    /// </summary>
    internal void Save()
    {
        SavedVillage.Write(0, _houses);
        var village = SaveManager.GetPersistentVariable<MainSceneDataEntity>("MainScene", "MainSceneDataEntity", null)!;
        village.GridAreasSaveData.RemoveAt(village.GridAreasSaveData.Count - 1); // leaves one area for the player to buy
        var roster = SaveManager.GetPersistentVariable<CharactersSavedData>("MainScene", "CharactersSavedData", null)!;
        foreach (var (house, state) in _neighbours)
        {
            if (((BuildingData)AssetReferencesManager.Instance.GetAssetReference(house)!).CharacterToGive is not { } neighbour) continue;
            foreach (var record in roster.savedCharacters.Where(c => c.ID == neighbour.ID)) record.CurrentCharacterState = (int)state;
            if (state != CharacterState.None) continue;
            roster.savedCharacters.RemoveAll(c => c.ID == neighbour.ID);
            roster.unlockedCharacters.RemoveAll(c => c.ID == neighbour.ID);
        }
        SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
        SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
    }

    /// <summary>Saves that the main tutorial, the daily gift and all tips are done, so that no popup disturbs the test.</summary>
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
