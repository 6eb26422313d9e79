/*
 * Puts the stored save 1.0.0.json into the preferences, starts the game on it and compares coins,
 * gems, buildings and areas with fixed values.
 */
namespace Fernhallow.Tests;

/// <summary>Saves that players have: each opens in the game of today.</summary>
public sealed class OldSavesTests
{
    [Fact]
    public void A_village_of_the_first_version_opens_with_everything_in_it()
    {
        using var game = new HeadlessGame("2026-05-02 12:00");
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("HasShownGDPR", 1);
        Preferences.Set("CollectionN", File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Core/Saves/1.0.0.json")));
        // The second round starts from whatever the first one left in storage, so a save that
        // opens once but is spoilt by that start fails too.
        for (var start = 1; start <= 2; start++)
        {
            game.StartAnew();
            game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
            Assert.Equal((2765, 40), (CurrencyManager.Data.Coins, CurrencyManager.Data.Gems));
            Assert.Equal(["vado.tree 0 0", "lumberjack.building 3 0", "carrots.specialbuilding 3 4", "bench.rest 4 0"],

                Scenes.Find<MainSceneController>()!.PlacedBuildings.Select(
                    static b => $"{b.MySaveData.DataId} {b.MySaveData.Coord.x} {b.MySaveData.Coord.y}"));
            Assert.Equal("Area_02", GridController.Instance.GridAreas.Single(static a => a.IsUnlocked).Id);
            // Area_02 is open while Area_01 is still to come: the next area can't be told from the
            // number in its name.
            Assert.Equal("Area_01", GridAreas_StateController.Instance.GetNextAreaToUnlock()!.Id);
        }
    }
}
