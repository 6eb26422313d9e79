/*
 * Tests objects in the village that appear by themselves and react to a tap: spawners that replace
 * a tapped object, and buildings that drop coins. The base class provides the running village, and
 * time only passes in Game.Run, so each check depends on the seconds run before it. Money is read
 * to tell real coins from mere animation.
 */
namespace Fernhallow.Tests;

public sealed class GroundRewardTests : VillageGame
{
    public GroundRewardTests()
    {
        UnusedSetup.Register(); // the village only loads the registered coin at its next start
        Restart();
    }

    [Fact]
    public void Objects_that_were_tapped_reappear_after_a_while()
    {
        var leaf = new Template("Leaf", static () => new SceneObject("Leaf") { Components = { new TapArea() } });
        var (coin, hide) = (new ObjectAndCoinSpawner { objectToSpawn = leaf, spawnInterval = 2 },
            new SpawnAndDespawn { objectToSpawn = leaf, respawnTime = 3 });
        Game.Spawn(new SceneObject("Coins") { Components = { coin } });
        Game.Spawn(new SceneObject("Hide and seek") { Components = { hide } });
        Game.Run(0.1f);
        // The coin waits for its first interval of 2 seconds, while the other spawner shows its
        // object at once.
        Assert.True(coin.spawnedObject == null && hide.spawnedObject.Alive());
        Game.Run(2);
        var (first, hidden) = (coin.spawnedObject!, hide.spawnedObject!);
        first.Get<TapArea>()!.Tap(new Pointer());
        hidden.Get<TapArea>()!.Tap(new Pointer());
        Game.Run(0.1f);
        Assert.False(first.Alive() || hidden.Alive());
        // Longer than both waits, the interval of 2 and the respawn time of 3 seconds.
        Game.Run(5);
        Assert.True(coin.spawnedObject.Alive() && hide.spawnedObject.Alive());
        Assert.Equal(0, Money.Coins); // the flying coin is only an animation
    }

    [Fact]
    public void A_building_with_a_coin_generator_spawns_coins_until_it_is_stopped()
    {
        PlaceBuilding("lumberjack.building");
        var building = Building("lumberjack.building").ActivityBuilding!;
        building.StartGeneratingCoins(0.5f, 3, (2, 2)); // does nothing, because most buildings have no generator
        building.ResourceGenerator = new BuildingCoinGenerator
        { Settings = new BuildingCoinGeneratorData { DelayToSpawnCoins = 0.5f, CoinsToGive = 5 } };
        building.Owner.Components.Add(building.ResourceGenerator);
        building.StartGeneratingCoins(0.5f, 3, (2, 2));
        // Three seconds have room for more coins at 0.5 second intervals, so the limit of 3 is
        // what ends the series. Each coin is worth exactly 2, which makes 6 after the clicks.
        Game.Run(3);
        Assert.Equal(3, Coins().Count);
        foreach (var coin in Coins()) coin.OnClick();
        Assert.Equal(6, Money.Coins);

        ((BuildingCoinGenerator)building.ResourceGenerator).StartGenerating(building.BuildingData);
        // With a delay of 0.5 seconds, coins fall at about 0.5 and 1.0. After the stop, 3 more
        // seconds add none, and the clicked coins are gone, so 2 are left.
        Game.Run(1.2f);
        building.StopGeneratingCoins();
        Game.Run(3);
        Assert.Equal(2, Coins().Count);

        static IReadOnlyList<ClickableResource> Coins() => Scenes.FindAll<ClickableResource>();
    }
}
