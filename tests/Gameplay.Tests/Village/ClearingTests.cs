namespace Fernhallow.Tests;

/// <summary>What stands around the great tree and is never built.</summary>
public sealed class ClearingTests : VillageGame
{
    private static readonly Vector2 _signpost = new(-0.25f, -0.4f);

    private void Tap(Vector2 place)
    {
        Game.Tap(Camera.Main!.ToScreen(place));
        Game.Run(0.1f);
    }

    private static float AngleOf(string thing, string part) => Scenes.Find(thing)!.Part(part).Transform.Angle;

    [Fact]
    public void Well_signpost_and_pond_answer_a_tap_and_come_to_rest()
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
        Assert.Equal((0, 0, 0, null), (swing.Angle, AngleOf("well", "bucket"), AngleOf("signpost", "boards"), Scenes.Find("Ripple")));
    }

    [Fact]
    public void Houses_lamps_and_stumps_answer_a_tap_and_come_to_rest()
    {
        PlaceBuilding("bench.rest"); // nobody looks out of it and wants to be introduced
        Game.Run(4);
        var house = Building("bench.rest");
        var (lamp, stump) = (new Vector2(5.65f, 1.62f), new Vector2(4.55f, -1.2f));
        Answers(house.Owner.Get<BuildingView>()!.Body, house.Owner.Transform.WorldPosition + new Vector2(0, 0.2f));
        Answers(Thing("lamp-post", lamp), lamp + new Vector2(0, 0.3f));
        Answers(Thing("stump", stump), stump + new Vector2(0, 0.1f));

        static SceneObject Thing(string name, Vector2 at) =>
            Scenes.FindAll<ShakeOnTap>().Single(s => s.Owner.Name == name && s.Owner.Transform.WorldPosition == at).Owner;

        void Answers(SceneObject thing, Vector2 at)
        {
            CameraController.instance.SetStaticPosition(at);
            Game.Run(0.5f);
            Tap(at);
            Assert.NotEqual(0, thing.Transform.Angle);
            Game.Run(2);
            Assert.Equal(0, thing.Transform.Angle);
        }
    }

    [Fact]
    public void The_cheerful_mushroom_returns_a_greeting_once()
    {
        Game.Run(4);
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        foreach (var words in (string[])[Localization.Get("Hint_Greeting"), ""])
        {
            Tap(new Vector2(2, -0.95f));
            Assert.NotEqual(0, AngleOf("mushroom-cheerful", "mushroom"));
            Game.Run(2);
            Game.SaveScreenshot("greeting");
            Assert.Equal(words, hint.Text);
            Game.Run(10);
        }
    }

    [Fact]
    public void Whoever_holds_a_building_means_the_ground()
    {
        Game.Run(4);
        Money.AddCoins(80);
        Buy("lumberjack.building");
        Tap(_signpost);
        Assert.Equal(0, AngleOf("signpost", "boards"));
        var sign = Building(BuildingIds.GreatTree).Owner.Get<SpecialBuildingUI>()!;
        sign.EnableUI(true);
        Game.Run(1);
        var at = sign.uiCanvas!.Transform;
        Game.Tap(at.ToScreen(at.Bounds.Center));
        Game.SaveScreenshot("sign-while-placing");
        Assert.Equal(2, Game.Lines.Count(static l => l.Text == "Cant place here"));
    }

    [Fact]
    public void What_grows_on_closed_ground_hides_only_what_stands_behind_it()
    {
        var tree = Building(BuildingIds.GreatTree).buildingCollider!.SpriteRenderers!().First();
        var plants = Scenes.FindAll<LockedArea>().SelectMany(static a => a.Growth.Children).ToArray();
        Assert.Contains(plants, static p => p.Transform.WorldPosition.Y < 0);
        Assert.All(plants, p => Assert.Equal(p.Transform.WorldPosition.Y < tree.Owner.Transform.WorldDepth,
            p.GetBelow<SpriteRenderer>().First(static s => s.Owner.Name != "shadow").IsOver(tree)));
    }

    [Fact]
    public void No_wild_mushroom_or_flower_lies_over_a_plot()
    {
        GridAreas_StateController.Instance.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(8);
        var strewn = Scenes.FindAll<Grid_PrefabSpawner>().SelectMany(static s => s.SpawnedList).ToArray();
        Assert.True(strewn.Length > 8, $"Only {strewn.Length} grow at all.");
        var looks = strewn.SelectMany(static t => t.GetBelow<SpriteRenderer>()).Where(static s => s.Owner.Name != "shadow").ToArray();
        Vector2[] within = [new(0, 0), new(-0.32f, 0), new(0.32f, 0), new(0, 0.18f), new(0, -0.18f)];
        foreach (var plot in VillageMap.Cells.Plots)
        {
            var middle = IsoGrid.Center(plot.x, plot.y);
            Assert.DoesNotContain(looks, s => within.Any(p => s.IsOpaqueAt(middle + p)));
        }
    }

    [Fact]
    public void A_clock_that_makes_way_for_a_bubble_still_hangs_at_its_own_house()
    {
        foreach (var area in GridController.Instance.GridAreas) area.SetUnlockingState(UnlockingState.UNLOCKED);
        Scenes.The<VadoTreeBuilding>()!.OnSelected();
        Game.Run(8);
        PlaceBuilding("carrots.specialbuilding", new Vector3Int(3, 6)); // behind the tree
        var (tree, farm) = (Building(BuildingIds.GreatTree), Building("carrots.specialbuilding"));
        var clock = tree.Owner.GetBelow<LabelPlacement>().First(static r => !r.IsFixed && r.Owner.ActiveInScene).Owner.Transform;
        var home = Seen().Center;
        var look = new RectF(new Vector2(-0.3f), new Vector2(0.3f));
        var bubble = Game.Spawn(new SceneObject("Bubble") { Components = { new LabelPlacement { IsFixed = true, VisibleBounds = look } } });
        foreach (var x in (float[])[-0.6f, -0.3f, 0, 0.3f, 0.6f])
        {
            bubble.Position = home + new Vector2(x, 0);
            Game.Run(0.5f);
            Game.SaveScreenshot($"clock-beside-bubble-{x}");
            Assert.False(Seen().Intersects(look.Transform(bubble.Transform.LocalToWorld)));
            Assert.True(LabelPlacement.DistanceToHouse(tree, Seen()) <= LabelPlacement.DistanceToHouse(farm, Seen()),
                $"It hangs at the farm beside a bubble at {x}.");
        }

        RectF Seen() => clock.Bounds.Transform(clock.LocalToWorld);
    }

    [Fact]
    public void A_clock_is_seen_whole_or_not_at_all()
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
            var covers = InGameUIController.Instance.Owner.Part(control).Transform;
            Bring(covers.ToScreen(covers.Bounds.Center));
            Game.SaveScreenshot($"clock-under-{covers.Owner.Name}");
            Assert.False(IsSeen(), $"It lies under {control}.");
            Bring(Screen.Size / 2);
            Assert.True(IsSeen(), $"It stays away after {control}.");
        }

        var landing = InGameUIController.Instance.Owner.Part("Resources").Transform;
        Bring(landing.ToScreen(landing.Bounds.Center));
        Assert.True(IsSeen());
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, default);
        Game.Run(3);
        Game.SaveScreenshot("clock-under-goods");
        Assert.False(IsSeen(), "It lies under a log.");

        bool IsSeen() => clock is { ActiveInScene: true } && clock.Get<Group>()!.Opacity > 0 && clock.Parent!.Get<Group>()!.Opacity > 0;

        void Bring(Vector2 screen)
        {
            var camera = Camera.Main!;
            CameraController.instance.SetStaticPosition(
                camera.Owner.Transform.WorldPosition + clock.Transform.WorldPosition - camera.ToWorld(screen));
            Game.Run(0.5f);
        }
    }
}
