namespace Fernhallow.Tests;

public sealed class GroundRewardTests : VillageGame
{
    public GroundRewardTests()
    {
        UnusedSetup.Register(); // the village knows its coin from the next start on
        Restart();
    }

    [Fact]
    public void Things_to_tap_come_again_after_their_pause()
    {
        var leaf = new Template("Leaf", static () => new SceneObject("Leaf") { Components = { new TapArea() } });
        var (coin, hide) = (new ObjectAndCoinSpawner { objectToSpawn = leaf, spawnInterval = 2 },
            new SpawnAndDespawn { objectToSpawn = leaf, respawnTime = 3 });
        Game.Spawn(new SceneObject("Coins") { Components = { coin } });
        Game.Spawn(new SceneObject("Hide and seek") { Components = { hide } });
        Game.Run(0.1f);
        Assert.True(coin.spawnedObject == null && hide.spawnedObject.Alive());
        Game.Run(2);
        var (first, hidden) = (coin.spawnedObject!, hide.spawnedObject!);
        first.Get<TapArea>()!.Tap(new Pointer());
        hidden.Get<TapArea>()!.Tap(new Pointer());
        Game.Run(0.1f);
        Assert.False(first.Alive() || hidden.Alive());
        Game.Run(5);
        Assert.True(coin.spawnedObject.Alive() && hide.spawnedObject.Alive());
        Assert.Equal(0, Money.Coins); // the coin that flew is for the eye
    }

    [Fact]
    public void A_building_with_a_generator_lets_coins_jump_until_its_worker_leaves()
    {
        PlaceBuilding("lumberjack.building");
        var work = Building("lumberjack.building").ActivityBuilding!;
        work.StartGeneratingCoins(0.5f, 3, (2, 2)); // most buildings have none
        work.ResourceGenerator = new BuildingCoinGenerator
        { Settings = new BuildingCoinGeneratorData { DelayToSpawnCoins = 0.5f, CoinsToGive = 5 } };
        work.Owner.Components.Add(work.ResourceGenerator);
        work.StartGeneratingCoins(0.5f, 3, (2, 2));
        Game.Run(3);
        Assert.Equal(3, Coins().Count);
        foreach (var coin in Coins()) coin.OnClick();
        Assert.Equal(6, Money.Coins);

        ((BuildingCoinGenerator)work.ResourceGenerator).StartGenerating(work.BuildingData);
        Game.Run(1.2f);
        work.StopGeneratingCoins();
        Game.Run(3);
        Assert.Equal(2, Coins().Count);

        static IReadOnlyList<ClickableResource> Coins() => Scenes.FindAll<ClickableResource>();
    }
}
