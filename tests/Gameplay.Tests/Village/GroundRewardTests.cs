/*
 * Tests for rewards that the player picks up from the ground: goods that jump out of a building,
 * and crops that grow on spots in the background. A crop is spawned on a
 * BackgroundCropSpawnPosition, which stays occupied until the crop is collected or despawned. The
 * tests compare world positions, depths and opaque pixels to find out whether a crop hides
 * something, is hidden itself or can't be tapped. In world depth, a smaller value lies further in
 * front.
 */
namespace Fernhallow.Tests;

public sealed class GroundRewardTests : VillageGame
{
    /// <summary>
    /// The three lists add up to towns of growing size. An entry that starts with "Area" is
    /// unlocked, and the others are placed as buildings, in the order of the list.
    /// </summary>
    private static readonly string[] _firstDay = ["lumberjack.building", "bench.rest", "carrots.specialbuilding", "mushroom.building"];
    private static readonly string[] _thirdDay =
    [
        "resources.upgrade", "Area_01", "bakery.building", "clothes.store", "honey.building", "gems.specialbuilding",
        "dailytasks.specialbuilding",
    ];

    /// <summary>
    /// Offset from the foot of a crop to its upper part, in world units. With it, a crop is also
    /// kept off a plot that only its top would reach into.
    /// </summary>
    private static readonly Vector2 _head = new(0, 0.35f);

    private static readonly string[] _eighthDay = ["fisher.building", "styles.store", "Area_03", "carrotfield.building", "mill.building"];

    [Fact]
    public void Goods_jump_out_of_their_building_and_pay_once()
    {
        var start = new Vector2(1, 1);
        var item = PoolManager.Instance.GetPrefabPool(PoolKeys.ClickableResource).Spawn(start);
        var resource = item.Get<ClickableResource>()!;
        var clicks = 0;
        ClickableResource.OnClickResource += _ => clicks++;
        resource.Init(7, start, BuildingDataOf("lumberjack.building"));
        // Right after Init the item has no size yet and is drawn at order 100. Once it has landed,
        // its order must be back at 0.
        Assert.Equal((Vector2.Zero, 100), (item.Transform.Scale, resource._SpriteRenderer.Order));
        Game.Run(1.2f);
        var offset = item.Transform.WorldPosition - start;
        Assert.InRange(offset.Length(), 0.84f, 1.01f);
        Assert.True(offset is { X: >= 0, Y: <= 0.001f }, $"It lies at {offset}, not to the lower right.");
        Assert.Equal(0, resource._SpriteRenderer.Order);

        // The second click comes in the same frame, while the object is still active and only its
        // sprite is hidden. It must neither pay another 7 coins nor raise the event again.
        resource.OnClick();
        resource.OnClick();
        Assert.Equal((7, 1, false), (Money.Coins, clicks, resource._SpriteRenderer.Enabled));
        Game.Run(2.5f);
        Assert.False(item.Active); // the object has returned to its pool
    }

    [Fact]
    public void Neighbours_never_stand_behind_a_crop()
    {
        foreach (var place in Scenes.FindAll<BackgroundCropSpawnPosition>().Where(static (_, i) => i % 3 == 0)) place.SpawnCrop(1);
        Game.Run(1);
        var crops = Scenes.FindAll<BackgroundCropBehavior>().SelectMany(static c => c.Owner.GetBelow<SpriteRenderer>()).ToArray();
        // A single place proves little, so 300 are drawn.
        for (var i = 0; i < 300; i++)
        {
            var cell = StandingPlaces.Anywhere()!.Value;
            var feet = IsoGrid.Center(cell.x, cell.y);
            // A crop is in the way only if it stands in front of the feet and has an opaque pixel
            // just above them. Transparent margins of its sprite don't count.
            Assert.DoesNotContain(crops, c => c.Owner.Transform.WorldDepth < feet.Y && c.IsOpaqueAt(feet + new Vector2(0, 0.1f)));
        }
    }

    [Fact]
    public void Crops_disappear_where_a_new_moment_appears()
    {
        SnuvelActivityLoader.UnloadAllActivities();
        foreach (var place in Scenes.FindAll<BackgroundCropSpawnPosition>()) place.SpawnCrop(1);
        var bedtime = NActivityDatabase.GetActivityByName("Bedtime")!;
        var (at, seen) = (VillageMoments.PositionOf(bedtime), MomentView.VisibleBoundsOf("Bedtime"));
        // Makes sure that crops stand in the area beforehand. Otherwise the check for an empty
        // area below would pass without any crop having been removed.
        Assert.NotEmpty(OnBed());
        SnuvelActivityLoader.GenerateActivities([bedtime], out _);
        Game.Run(1);
        Game.SaveScreenshot("bedtime");
        Assert.Empty(OnBed());

        // The query runs anew at each call, so it sees the state before and after the moment
        // appears. The visible bounds are relative to the moment and are shifted by its position.
        IEnumerable<BackgroundCropSpawnPosition> OnBed() => Scenes.FindAll<BackgroundCropSpawnPosition>()
            .Where(p => p.IsOccupied && new RectF(at + seen.Min, at + seen.Max).Contains(p.PositionToSpawn.WorldPosition));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(8)]
    public void Crops_grow_only_where_they_are_completely_visible_and_can_be_tapped(int day)
    {
        // Day 1 has only the first list, day 3 adds the second, and day 8 has all three.
        string[] town = [.. _firstDay, .. day > 1 ? _thirdDay : [], .. day > 3 ? _eighthDay : []];
        foreach (var item in town)
        {
            if (item.StartsWith("Area", StringComparison.Ordinal))
            {
                GridAreas_StateController.Instance.UnlockArea(item, showTransition: false, null);
                Game.Run(8);
            }
            else PlaceBuilding(item);
        }
        Game.Run(8);
        // The camera stays at one place, because the points below are converted to screen
        // positions and must all lie on the screen.
        CameraController.instance.SetStaticPosition(new Vector2(0.1f, 1.2f));
        // Clears the spots, so that the crops examined below have grown by themselves in the
        // finished town.
        foreach (var occupied in Scenes.FindAll<BackgroundCropSpawnPosition>().Where(static p => p.IsOccupied)) occupied.OnCropDespawn();
        var places = new HashSet<Vector2>();
        for (var i = 0; i < 60; i++)
        {
            // Crops are examined one at a time: the loop waits for one, checks it and despawns it
            // at the end of the round, which frees the view for the next.
            Game.RunUntil(static () => Scenes.Find<BackgroundCropBehavior>() != null, limit: 200, frame: 0.1f);
            Game.Run(0.5f);
            var crop = Scenes.Find<BackgroundCropBehavior>()!;
            var foot = crop.Owner.Transform.WorldPosition;
            if (places.Add(foot)) Game.SaveScreenshot($"crop-{day}-{places.Count:00}");
            Assert.DoesNotContain(VillageMap.Cells.Plots,
                p => IsoGrid.CellAt(foot) == (p.x, p.y) || IsoGrid.CellAt(foot + _head) == (p.x, p.y));
            // Collects the sprites that could cover the crop. Its own sprites are left out, since
            // they would otherwise count as hiding it.
            var inFront = Scenes.FindAll<SpriteRenderer>().Where(s => s.SortingLayer == SortingLayers.Default
                && s.Owner.Transform.WorldDepth < foot.Y && s.Owner.GetAbove<BackgroundCropBehavior>() == null
                && s.Owner.GetAbove<SortingGroup>() == null).ToArray(); // neighbours are left out, as they walk on
            // A grid of 5 by 5 points, 0.4 units wide and 0.4 high, stands for the area of the
            // crop.
            Vector2[] points =
            [
                .. from x in (float[])[-0.2f, -0.1f, 0, 0.1f, 0.2f] from y in (float[])[0, 0.1f, 0.2f, 0.3f, 0.4f]
                select foot + new Vector2(x, y),
            ];
            // A sprite may cover up to 3 of the 25 points, and from the fourth on it counts as
            // hiding the crop. The points are counted for each sprite alone, not added up.
            var hidden = inFront.Where(s => points.Count(p => s.IsOpaqueAt(p)) > 3).Select(static s => s.Owner.Parent!.Name).ToArray();
            Assert.True(hidden.Length == 0, $"{foot} is hidden by {string.Join(", ", hidden)}.");
            foreach (var point in points)
            {
                var at = Camera.Main!.ToScreen(point);
                Assert.True(new RectF(Vector2.Zero, Screen.Size).Contains(at));
                // No element of the user interface may lie over the point, and a tap there must
                // reach this very crop.
                Assert.Equal((0, crop.collider), (EventSystem.HitsAt(at).Count, TapArea.At(at)));
            }
            Scenes.FindAll<BackgroundCropSpawnPosition>().First(p => p.IsOccupied).OnCropDespawn();
        }
        // At least 7 different places must turn up in the 60 rounds. A single good spot used again
        // and again would pass the checks above.
        Assert.True(places.Count > 6, $"They have only {places.Count} places.");
    }

    [Fact]
    public void Two_quick_taps_collect_two_crops_side_by_side()
    {
        Game.Run(2); // waits for the end of the leaf transition
        for (var notch = 0; notch < 10; notch++) Touches.Wheel(Screen.Size / 2, new Vector2(0, -1));
        BackgroundCropSpawnPosition[] places = [.. Scenes.FindAll<BackgroundCropSpawnPosition>().Take(2)];
        foreach (var (place, x) in places.Zip((float[])[0, 0.3f])) // the smallest distance that two crops can have
        {
            // The spot is moved before it spawns, so that the crop appears at the new place.
            place.PositionToSpawn.WorldPosition = new Vector2(x, -0.6f);
            place.SpawnCrop(5);
        }
        Game.Run(1);
        var before = Money.Coins;
        foreach (var place in places)
        {
            Game.Tap(Camera.Main!.ToScreen(place.PositionToSpawn.WorldPosition + new Vector2(0, 0.12f)));
            Game.Run(0.2f);
        }
        // Both crops pay 5 coins. If the first one also caught the second tap, only 5 would arrive
        // instead of 10.
        Assert.Equal(before + 10, Money.Coins);
    }

    [Fact]
    public void A_crop_disappears_when_a_moved_building_returns_to_its_plot()
    {
        PlaceBuilding("lumberjack.building", new Vector3Int(3, 0));
        var hut = Building("lumberjack.building");
        // Finds a spot on the same cell as the building. First throws if there is none, so the
        // test can't pass without a conflict.
        var place = Scenes.FindAll<BackgroundCropSpawnPosition>()
            .First(p => GridController.GetWorldPositionToCoord(p.PositionToSpawn.WorldPosition) == hut.SavedCoord);
        // While the building is being moved, a crop is put on its plot. Going back then cancels
        // the move, so the building returns to (3, 0) and the crop has to give way.
        Builder.SetBuildingToMoving(true, hut);
        Game.Run(0.5f);
        place.SpawnCrop(5);
        Menu.GoBack();
        Game.Run(0.5f);
        Assert.Equal((hut.SavedCoord, false), (new Vector3Int(3, 0), place.IsOccupied));
    }
}
