/*
 * Taps fixed points of the running village and checks how the scenery and the labels of buildings
 * react. The tests about motion read the rotation of a part twice: it must differ from 0 shortly
 * after a tap and be exactly 0 some seconds later. The lengths of the runs in between therefore
 * decide what is measured. The other tests check what covers what, by comparing plants with the
 * great tree and the plots, and by bringing countdowns beside icons and under the HUD.
 */
namespace Fernhallow.Tests;

/// <summary>Tests the scenery around the great tree, such as the well and the pond.</summary>
public sealed class ClearingTests : VillageGame
{
    /// <summary>
    /// Two tests share this point. One expects a tap here to swing the boards, which shows that the
    /// other, where they must stay still, doesn't simply miss them.
    /// </summary>
    private static readonly Vector2 _signpost = new(-0.25f, -0.4f);

    /// <summary>
    /// The point must be in view, because it is converted with the camera's current position. The
    /// short run leaves a movement under way when the caller reads an angle.
    /// </summary>
    private void Tap(Vector2 place)
    {
        Game.Tap(Camera.Main!.ToScreen(place));
        Game.Run(0.1f);
    }

    private static float AngleOf(string name, string part) => Scenes.Find(name)!.Part(part).Transform.Angle;

    [Fact]
    public void The_well_and_the_signpost_and_the_pond_move_after_a_tap_and_stop_again()
    {
        Game.Run(4);
        Tap(new Vector2(2.72f, 0.5f));
        Assert.NotEqual(0, AngleOf("well", "bucket"));
        Tap(_signpost);
        Assert.NotEqual(0, AngleOf("signpost", "boards"));
        Tap(new Vector2(3.6f, -0.6f));
        Assert.NotNull(Scenes.Find("Ripple"));
        var tree = Building(BuildingIds.GreatTree).Owner;
        Tap(tree.Transform.WorldPosition + new Vector2(0, 0.3f));
        var swing = tree.GetBelow<SpriteRenderer>().Single(static s => s.Owner.Name == "part-2-swing").Owner.Transform;
        Assert.NotEqual(0, swing.Angle);
        Game.Run(3);
        // The last tap, on the tree, was 3.1 seconds ago, including the run in Tap. The angles are
        // compared without tolerance, so a part that comes to rest slightly tilted fails.
        Assert.Equal((0, 0, 0, null), (swing.Angle, AngleOf("well", "bucket"), AngleOf("signpost", "boards"), Scenes.Find("Ripple")));
    }

    [Fact]
    public void Houses_and_lamps_and_stumps_move_after_a_tap_and_stop_again()
    {
        PlaceBuilding("bench.rest"); // no neighbour belongs to this building, so a tap opens no window
        Game.Run(4);
        var house = Building("bench.rest");
        // Each position both picks the object and aims the tap, so it must match the village map
        // exactly.
        var (lamp, stump) = (new Vector2(5.65f, 1.62f), new Vector2(4.55f, -1.2f));
        AssertMoves(house.Owner.Get<BuildingView>()!.Body, house.Owner.Transform.WorldPosition + new Vector2(0, 0.2f));
        AssertMoves(FindObject("lamp-post", lamp), lamp + new Vector2(0, 0.3f));
        AssertMoves(FindObject("stump", stump), stump + new Vector2(0, 0.1f));

        // Compares the position too, as a name may occur several times. Single fails unless
        // exactly one object matches.
        static SceneObject FindObject(string name, Vector2 at) =>
            Scenes.FindAll<ShakeOnTap>().Single(s => s.Owner.Name == name && s.Owner.Transform.WorldPosition == at).Owner;

        void AssertMoves(SceneObject target, Vector2 at)
        {
            CameraController.instance.SetStaticPosition(at);
            Game.Run(0.5f);
            Tap(at);
            Assert.NotEqual(0, target.Transform.Angle);
            Game.Run(2);
            Assert.Equal(0, target.Transform.Angle);
        }
    }

    [Fact]
    public void The_cheerful_mushroom_greets_only_once()
    {
        Game.Run(4);
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        foreach (var greeting in (string[])[Localization.Get("Hint_Greeting"), ""])
        {
            Tap(new Vector2(2, -0.95f));
            Assert.NotEqual(0, AngleOf("mushroom-cheerful", "mushroom"));
            Game.Run(2);
            Game.SaveScreenshot("greeting");
            Assert.Equal(greeting, hint.Text);
            // Gives the greeting time to vanish. The second pass expects an empty text 2.1 seconds
            // after its own tap and would otherwise find the old one.
            Game.Run(10);
        }
    }

    [Fact]
    public void While_a_building_is_placed_taps_only_choose_its_plot()
    {
        Game.Run(4);
        Money.AddCoins(80);
        Buy("lumberjack.building");
        Tap(_signpost);
        Assert.Equal(0, AngleOf("signpost", "boards"));
        var icons = Building(BuildingIds.GreatTree).Owner.Get<SpecialBuildingUI>()!;
        icons.EnableUI(true);
        Game.Run(1);
        var at = icons.uiCanvas!.Transform;
        Game.Tap(at.ToScreen(at.Bounds.Center));
        Game.SaveScreenshot("sign-while-placing");
        // One line comes from the tap on the signpost and one from the tap on the icons, so 2
        // shows that both taps were taken as a choice of plot.
        Assert.Equal(2, Game.Lines.Count(static l => l.Text == "Cant place here"));
    }

    [Fact]
    public void Plants_of_locked_areas_cover_the_objects_behind_them_but_no_objects_in_front()
    {
        var tree = Building(BuildingIds.GreatTree).buildingCollider!.SpriteRenderers!().First();
        var plants = Scenes.FindAll<LockedArea>().SelectMany(static a => a.Growth.Children).ToArray();
        // Assert.All passes on an empty list, so this makes sure that there are plants to compare,
        // and some low enough to stand in front.
        Assert.Contains(plants, static p => p.Transform.WorldPosition.Y < 0);
        // Checks both directions at once. If the tree's depth were 0, a plant at Y -0.5 would have
        // to be drawn over it, and one at 0.5 would not.
        Assert.All(plants, p => Assert.Equal(p.Transform.WorldPosition.Y < tree.Owner.Transform.WorldDepth,
            p.GetBelow<SpriteRenderer>().First(static s => s.Owner.Name != "shadow").IsOver(tree)));
    }

    [Fact]
    public void No_wild_mushroom_or_flower_covers_a_plot()
    {
        GridAreas_StateController.Instance.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(8);
        var plants = Scenes.FindAll<Grid_PrefabSpawner>().SelectMany(static s => s.SpawnedList).ToArray();
        // Without enough plants, the check of the plots would pass without proving anything.
        Assert.True(plants.Length > 8, $"Only {plants.Length} grow at all.");
        var sprites = plants.SelectMany(static t => t.GetBelow<SpriteRenderer>()).Where(static s => s.Owner.Name != "shadow").ToArray();
        Vector2[] offsets = [new(0, 0), new(-0.32f, 0), new(0.32f, 0), new(0, 0.18f), new(0, -0.18f)];
        foreach (var plot in VillageMap.Cells.Plots)
        {
            var middle = IsoGrid.Center(plot.x, plot.y);
            Assert.DoesNotContain(sprites, s => offsets.Any(p => s.IsOpaqueAt(middle + p)));
        }
    }

    [Fact]
    public void A_countdown_that_moves_aside_for_an_icon_stays_near_its_own_building()
    {
        foreach (var area in GridController.Instance.GridAreas) area.SetUnlockingState(UnlockingState.UNLOCKED);
        Scenes.The<VadoTreeBuilding>()!.OnSelected();
        Game.Run(8);
        PlaceBuilding("carrots.specialbuilding", new Vector3Int(3, 6)); // places the farm behind the great tree
        var (tree, farm) = (Building(BuildingIds.GreatTree), Building("carrots.specialbuilding"));
        var clock = tree.Owner.GetBelow<LabelPlacement>().First(static r => !r.IsFixed && r.Owner.ActiveInScene).Owner.Transform;
        // Read once before the bubble exists, so the bubble is placed around the clock's first
        // position and doesn't follow the clock when it moves aside.
        var place = Seen().Center;
        var bounds = new RectF(new Vector2(-0.3f), new Vector2(0.3f));
        var icon = Game.Spawn(new SceneObject("Bubble") { Components = { new LabelPlacement { IsFixed = true, VisibleBounds = bounds } } });
        foreach (var x in (float[])[-0.6f, -0.3f, 0, 0.3f, 0.6f])
        {
            icon.Position = place + new Vector2(x, 0);
            Game.Run(0.5f);
            Game.SaveScreenshot($"clock-beside-bubble-{x}");
            Assert.False(Seen().Intersects(bounds.Transform(icon.Transform.LocalToWorld)));
            Assert.True(LabelPlacement.DistanceToHouse(tree, Seen()) <= LabelPlacement.DistanceToHouse(farm, Seen()),
                $"It hangs at the farm beside a bubble at {x}.");
        }

        RectF Seen() => clock.Bounds.Transform(clock.LocalToWorld);
    }

    [Fact]
    public void A_countdown_is_hidden_as_soon_as_a_part_of_the_HUD_covers_it()
    {
        PlaceBuilding("carrots.specialbuilding");
        var farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        farm.OnClicked();
        Game.Run(3);
        var clock = farm.specialTimer!.timerText!.Owner.GetAbove<LabelPlacement>()!.Owner;
        Assert.True(IsSeen());
        Money.AddCoins(80);
        Buy("lumberjack.building");
        Assert.False(IsSeen());
        Game.Press(Key.Escape);
        Game.Run(1);
        Assert.True(IsSeen());

        foreach (var control in (string[])["Store", "Store/Round button/Caption"])
        {
            var cover = InGameUIController.Instance.Owner.Part(control).Transform;
            Bring(cover.ToScreen(cover.Bounds.Center));
            Game.SaveScreenshot($"clock-under-{cover.Owner.Name}");
            Assert.False(IsSeen(), $"It lies under {control}.");
            Bring(Screen.Size / 2);
            Assert.True(IsSeen(), $"It stays away after {control}.");
        }

        var goodsBar = InGameUIController.Instance.Owner.Part("Resources").Transform;
        Bring(goodsBar.ToScreen(goodsBar.Bounds.Center));
        // The bar alone must not hide the clock. Only the log that appears in it afterwards does.
        Assert.True(IsSeen());
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, default);
        Game.Run(3);
        Game.SaveScreenshot("clock-under-goods");
        Assert.False(IsSeen(), "It lies under a log.");

        // Either the clock's own group or its parent's can fade it out, so both opacities count.
        bool IsSeen() => clock is { ActiveInScene: true } && clock.Get<Group>()!.Opacity > 0 && clock.Parent!.Get<Group>()!.Opacity > 0;

        void Bring(Vector2 screen)
        {
            var camera = Camera.Main!;
            // Moves the camera by the distance from the world point now at the screen position to
            // the clock. If that point has x 3 and the clock x 5, the camera goes 2 to the right.
            CameraController.instance.SetStaticPosition(
                camera.Owner.Transform.WorldPosition + clock.Transform.WorldPosition - camera.ToWorld(screen));
            Game.Run(0.5f);
        }
    }
}
