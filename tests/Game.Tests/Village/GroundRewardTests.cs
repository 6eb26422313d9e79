/*
 * Tests what lies or grows on the ground of the village: resources that jump out of buildings, and
 * crops that come up at spawn positions. The scene, money and builder come from VillageGame, and
 * the tests run the game for a while between an action and its result. Crops are checked both for
 * where they grow and for giving way to a returning house.
 */
using Fernhallow.Core;
using Fernhallow.Framework;
using Fernhallow.Kit;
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
        // It starts invisibly small and in front, with order 100, and drops to order 0 once it has
        // landed.
        Assert.Equal((Vector2.Zero, 100), (thing.Transform.Scale, resource._SpriteRenderer.Order));
        Game.Run(1.2f);
        var way = thing.Transform.WorldPosition - start;
        Assert.InRange(way.Length(), 0.84f, 1.01f);
        Assert.True(way is { X: >= 0, Y: <= 0.001f }, $"It lies at {way}, not to the lower right.");
        Assert.Equal(0, resource._SpriteRenderer.Order);

        resource.OnClick();
        // The second click comes before the resource is back in its pool, and must neither pay nor
        // raise the event again.
        resource.OnClick();
        Assert.Equal((7, 1, false), (Money.Coins, taken, resource._SpriteRenderer.Enabled));
        Game.Run(2.5f);
        Assert.False(thing.Active); // back in its pool
    }

    [Fact]
    public void Crops_grow_on_open_ground_only()
    {
        for (var i = 0; i < 60; i++)
        {
            Game.RunUntil(static () => Scenes.Find<BackgroundCropBehavior>() != null, limit: 200);
            var crop = Scenes.Find<BackgroundCropBehavior>()!;
            var foot = crop.Owner.Transform.WorldPosition + new Vector2(0, 0.05f);
            // The foot is a point just above the crop's position. Parts of the crop's own plant
            // are left out, since they may well cover it.
            Assert.DoesNotContain(Scenes.FindAll<SpriteRenderer>(), s =>
                s.Owner.Name is "leaves" or "trunk" or "water" && !crop.Plant.Children.Contains(s.Owner) && s.Covers(foot));
            // Frees the place, so that each of the 60 rounds looks at a new crop.
            Scenes.FindAll<BackgroundCropSpawnPosition>().First(p => p.IsOccupied).OnCropDespawn();
        }
    }

    [Fact]
    public void What_grew_where_a_house_was_carried_is_gone_when_the_house_comes_back()
    {
        Give("lumberjack.building", new Vector3Int(3, 0));
        var hut = Building("lumberjack.building");
        var place = Scenes.FindAll<BackgroundCropSpawnPosition>()
            .First(p => GridController.GetWorldPositionToCoord(p.PositionToSpawn.WorldPosition) == hut.SavedCoord);
        Builder.SetBuildingToMoving(true, hut);
        Game.Run(0.5f);
        // The house is in the air, so its cell can be grown over. Going back then cancels the move
        // and must clear the crop away.
        place.SpawnCrop(5);
        Menu.GoBack();
        Game.Run(0.5f);
        Assert.Equal((hut.SavedCoord, false), (new Vector3Int(3, 0), place.IsOccupied));
    }
}
