using Fernhallow.Core;
using Fernhallow.Presentation;
using Fernhallow.Village;

namespace Fernhallow.Game.Tests;

public sealed class GroundRewardTests : VillageGame
{
    [Fact]
    public void A_resource_jumps_out_of_its_building_and_pays_once()
    {
        var start = new Vector2(1, 1);
        var thing = PoolManager.Instance.GetPrefabPool(PoolKeys.ClickableResource).Spawn(start);
        var resource = thing.Get<ClickableResource>()!;
        var taken = 0;
        ClickableResource.OnClickResource += _ => taken++;
        resource.Init(7, start, Kind("lumberjack.building"));
        Assert.Equal((Vector2.Zero, 100), (thing.Transform.Scale, resource._SpriteRenderer.Order));
        Game.Run(1.2f);
        var way = thing.Transform.WorldPosition - start;
        Assert.InRange(way.Length(), 0.84f, 1.01f);
        Assert.True(way is { X: >= 0, Y: <= 0.001f }, $"It lies at {way}, not to the lower right.");
        Assert.Equal(0, resource._SpriteRenderer.Order);

        resource.OnClick();
        resource.OnClick();
        Assert.Equal((7, 1, false), (Money.Coins, taken, resource._SpriteRenderer.Enabled));
        Game.Run(2.5f);
        Assert.False(thing.Active); // back in its pool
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
        Give("lumberjack.building");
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
