/*
 * Plays through the life of special buildings: construction sites, farms, mines, stores and the
 * great tree. A test places a building, moves Game.Clock past a timer, lets the game react with
 * Game.Run, taps the building, and then compares its state, its view and the player's money.
 * Restart replaces the scene, so buildings have to be looked up again after it. Tests that kill
 * the game call SaveManager.Serialize first, which fixes the progress from which the next start
 * must continue.
 */
namespace Fernhallow.Tests;

public sealed class SpecialBuildingTests : VillageGame
{
    /// <summary>
    /// The game is killed at three points: during construction, after the tap on the finished site,
    /// and during the new building's animation. Each save must lead to one building on the same
    /// plot, with no site left over.
    /// </summary>
    [Fact]
    public void A_construction_site_becomes_one_building_even_if_the_game_is_killed()
    {
        PlaceBuilding("resources.upgrade.site");
        var site = Scenes.Find<ConstructionBuildingImplementation>()!;
        Assert.Equal(ConstructionBuildingState.Building, site.CurrentState);
        Assert.True(ConstructionBuildingImplementation.IsConstructionBuildingActive);
        var place = site.BuildingObject.SavedCoord;
        site.OnClicked();
        Assert.True(site.Alive());

        SaveManager.Serialize();
        Restart(killed: true);
        site = Scenes.Find<ConstructionBuildingImplementation>()!;
        Assert.Equal((ConstructionBuildingState.Building, place), (site.CurrentState, site.BuildingObject.SavedCoord));
        var builder = Scenes.Find<SpecialBuildingCharacter>()!.Figure;
        Assert.Equal((true, "Build1"), (builder.Owner.ActiveInScene, builder.Clip));

        Game.Clock.JumpTo("2026-05-01 12:02");
        Game.Run(1);
        Assert.False(builder.Owner.ActiveInScene);
        // No game time passes between this tap and the save, so the save still holds the site. The
        // site found after the restart must therefore accept the tap again.
        site.OnClicked();
        SaveManager.Serialize();
        Restart(killed: true); // kills the game before the new building was created
        Scenes.Find<ConstructionBuildingImplementation>()!.OnClicked();
        Game.Run(0.2f);
        SaveManager.Serialize();
        Restart(killed: true); // kills the game during the animation of the new building
        Assert.Equal(["vado.tree", "resources.upgrade"], MainScene.PlacedBuildings.Select(static b => b.MySaveData.DataId));
        Assert.Equal(place, Building("resources.upgrade").SavedCoord);
        Assert.False(ConstructionBuildingImplementation.IsConstructionBuildingActive);
        Building("resources.upgrade").OnSelected();
        Game.Run(0.5f);
        Assert.True(Menu.MenuSystem.IsShowingWindow(Menu.GetWindowByID("ResourcesUpgrade")!));
    }

    /// <summary>
    /// The game is killed 0.2 seconds after the placement was confirmed. The farm must come back in
    /// the Tutorial state, so that the first claim sows it and pays nothing.
    /// </summary>
    [Fact]
    public void A_new_farm_must_still_be_sown_if_the_game_was_killed_while_it_was_placed()
    {
        Builder.Begin(BuildingDataOf("carrots.specialbuilding"), new Vector3Int(-2, -3), 0);
        Game.Run(0.5f);
        Game.SaveScreenshot("placing-gift");
        Assert.Equal(Localization.Get("Placing_Gift"), Scenes.Find<PlacingBuildingUI>()!.Hint.Owner.Label().Text);
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        Game.Run(0.2f);
        SaveManager.Serialize();
        Restart(killed: true);
        var farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        Assert.Equal(HarvBuildingState.Tutorial, farm.CurrentState);
        farm.Claim();
        Game.Run(3);
        Assert.Equal((HarvBuildingState.Waiting, 0), (farm.CurrentState, Money.Coins));

        var shownStates = new List<string>(); // The carrots must visibly grow.
        // Records a view state only when it differs from the last one: sprouts, sprouts, tall
        // becomes sprouts, tall. LastOrDefault returns null for the empty list, so the first state
        // is recorded too.
        while (farm.CurrentState == HarvBuildingState.Waiting)
        {
            if (shownStates.LastOrDefault() != farm.VisualImplementation!.BuildingView.State) shownStates.Add(
                farm.VisualImplementation.BuildingView.State);
            Game.Run(1);
            if (farm.VisualImplementation.BuildingView.State == "tall") Game.SaveScreenshot("farm-tall");
        }
        Assert.Equal(["sprouts", "tall"], shownStates);
    }

    [Theory]
    [InlineData(0, 0)] // the building stands where the dialogue will appear
    [InlineData(-9, -6.5f)] // the building is partly outside of the screen
    public void During_the_dialogue_about_a_finished_building_the_building_is_visible(float offsetX, float offsetY)
    {
        PlaceBuilding("clothes.store.site", new Vector3Int(-2, -4));
        Game.Clock.JumpTo("2026-05-01 12:02");
        // Only the second case moves the camera, to a point 9 units left of the building and 6.5
        // below it. With offsets of zero the camera stays where the game has put it.
        if (offsetY != 0) CameraController.instance.SetStaticPosition(Building("clothes.store.site")
            .Owner.Transform.WorldPosition + new Vector2(offsetX, offsetY));
        Game.Run(1);
        Game.SaveScreenshot($"site-before-{offsetY}");
        Scenes.Find<ConstructionBuildingImplementation>()!.OnClicked();
        Game.RunUntil(static () => SayDialog.IsAnyShown, limit: 10);
        Game.Run(0.5f);
        Game.SaveScreenshot($"site-told-{offsetY}");
        // ToViewport gives fractions of the screen, so 0.5 is the middle. The lookup uses the ID
        // of the finished store, because the tap has already replaced the site.
        var position = Camera.Main!.ToViewport(Building("clothes.store").Owner.Transform.WorldPosition);
        Assert.True(position is { X: > 0.1f and < 0.9f, Y: > 0.4f and < 0.8f }, $"{position}");
        Assert.False(GameStates.Allows(PlayerAction.TapWorld));
        Assert.False(InGameUIController.Instance!.IsEnable());
        Assert.False(ShowsIcons());
        for (var tap = 0; tap < 2; tap++)
        {
            Game.Tap(Screen.Size / 2);
            Game.Run(0.1f);
        }
        Game.Run(2);
        Assert.True(GameStates.Allows(PlayerAction.TapWorld));
        Assert.Equal((true, 1f), (InGameUIController.Instance!.IsEnable(), InGameUIController.Instance!.InGameUI.Opacity));
        Assert.True(ShowsIcons());
        Assert.Null(Scenes.Find<Flowchart>());

        // One enabled canvas is enough for true. The check during the dialogue therefore demands
        // that all icons are hidden, while the later one needs just one visible icon.
        static bool ShowsIcons() => Scenes.FindAll<BuildingIcons>().Any(static s => s.Owner.Get<Canvas>()!.Enabled);
    }

    /// <summary>A player who never pauses for long gets the dialogue between two taps, and notices it only after some more taps.</summary>
    [Theory]
    [InlineData(0.35f)]
    [InlineData(0.8f)]
    [InlineData(1.2f)]
    public void The_first_line_of_a_dialogue_that_opens_by_itself_stays_while_the_player_goes_on_selling_goods(float pause)
    {
        for (var seconds = 0f; seconds < 30; seconds += pause) Sell();
        StoryMode.Enqueue(((ConstructionBuildingData)BuildingDataOf("clothes.store.site")).ClaimFlowchartPrefab!);
        // Sixty sales take 21 seconds with the shortest pause and 72 with the longest. Without the
        // limit, a dialogue that doesn't open would keep this loop running forever.
        for (var taps = 0; !SayDialog.IsAnyShown; taps++)
        {
            Assert.True(taps < 60, "The dialogue doesn't begin.");
            Sell();
        }
        var line = SayDialog.Shown.First().StoryText.Text;
        Game.Tap(new Vector2(960, 500));
        Game.Step();
        Assert.Contains(Scenes.FindAll<ParticleEmitter>(), // the sparks show that the tap was ignored
            static p => p.Owner.Name == "Sparks" && p.Owner.GetAbove<IgnoredTapFeedback>() != null);
        for (var seconds = 0f; seconds < 2; seconds += pause) Sell();
        Assert.Equal(line, SayDialog.Shown.Single().StoryText.Text);

        Game.Run(1.6f); // the player reads the line
        Game.Tap(new Vector2(960, 500));
        Game.Run(1);
        Game.Tap(new Vector2(960, 500));
        Game.Run(0.5f);
        // If the dialogue has closed, the text is null, which differs from the line too. Both a
        // next line and the end of the dialogue pass.
        Assert.NotEqual(line, SayDialog.Shown.FirstOrDefault()?.StoryText.Text);

        void Sell()
        {
            // Time.RealSeconds picks the place of the tap, with x from 600 to just under 1300. At
            // 2.5 seconds x is 600 + 2500 % 700 = 1000, so successive taps reach different goods.
            Game.Tap(new Vector2(600 + (float)(Time.RealSeconds * 1000 % 700), 60)); // the goods are side by side
            Game.Run(pause);
        }
    }

    /// <summary>
    /// One restart comes before the dialogue appears and one while a line is shown. Both times it
    /// must open without another tap on the building. Once it was read, a third restart must not
    /// bring it back.
    /// </summary>
    [Fact]
    public void An_interrupted_dialogue_starts_again_after_a_restart_until_it_was_read()
    {
        PlaceBuilding("clothes.store.site");
        Game.Clock.JumpTo("2026-05-01 12:02");
        Game.Run(1);
        Scenes.Find<ConstructionBuildingImplementation>()!.OnClicked();
        Game.Run(0.2f); // the dialogue waits for the animation of the new building
        Assert.False(SayDialog.IsAnyShown);
        Restart();
        Game.RunUntil(static () => SayDialog.IsAnyShown, limit: 10);
        Restart(); // restarts in the middle of a line
        Game.RunUntil(static () => SayDialog.IsAnyShown, limit: 10);
        for (var tap = 0; tap < 2; tap++)
        {
            Game.Run(0.5f);
            Game.Tap(Screen.Size / 2);
        }
        Game.RunUntil(static () => !GameStates.Is(GameState.Story));
        Restart();
        Game.Run(5);
        Assert.Null(Scenes.Find<Flowchart>());
    }

    /// <summary>
    /// No game time passes between confirming the house and tapping the finished site, so their
    /// animations overlap. A building whose collider stayed disabled afterwards would ignore taps.
    /// </summary>
    [Fact]
    public void Two_buildings_whose_animations_overlap_can_both_be_tapped_afterwards()
    {
        PlaceBuilding("resources.upgrade.site");
        Game.Clock.JumpTo("2026-05-01 12:02");
        Game.Run(1);
        Money.AddCoins(80);
        Buy("lumberjack.building");
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        Game.Expect("Current building already exist"); // this error is expected, because the second building appears without an animation
        Scenes.Find<ConstructionBuildingImplementation>()!.OnClicked();
        Game.Run(6);
        Assert.All(["lumberjack.building", "resources.upgrade"], static id => Assert.True(Building(id).buildingCollider!.Enabled));
    }

    [Fact]
    public void A_building_that_becomes_ready_while_it_is_moved_can_be_used_afterwards()
    {
        PlaceBuilding("gems.specialbuilding");
        PlaceBuilding("clothes.store.site");
        var mine = Scenes.Find<SpecialBuildingGemClaim>()!;
        var site = Scenes.Find<ConstructionBuildingImplementation>()!;
        Assert.Equal(("work", "work"), (StateOf(mine), StateOf(site)));
        // The clock jumps while the building is held, so its timer ends in building mode.
        // Cancelling the move must then leave both the state and the view up to date.
        foreach (var building in (BuildingObject[])[mine.BuildingObject, site.BuildingObject])
        {
            building.EnterBuildingMode(true);
            Game.Clock.JumpTo(NTimeManager.CurrentTime.AddMinutes(10).ToString("yyyy-MM-dd HH:mm:ss", null));
            Game.Run(1);
            Builder.CancelPlacing();
        }
        Assert.Equal((HarvBuildingState.ReadyToClaim, ConstructionBuildingState.ReadyToClaim), (mine.CurrentState, site.CurrentState));
        Assert.Equal(("rest", "done"), (StateOf(mine), StateOf(site)));
        mine.OnClicked();
        mine.OnClicked();
        Assert.Equal((3, HarvBuildingState.Waiting), (Money.Gems, mine.CurrentState));
        Assert.Equal("work", StateOf(mine));

        static string StateOf(SpecialBuildingRequest building) => building.Owner.Get<BuildingView>()!.State;
    }

    /// <summary>
    /// Both values fit into a 64-bit integer, but neither is a valid tick count for a DateTime,
    /// which ends at about 3.16 × 10^18. The mine must pay at once and then start a timer of normal
    /// length.
    /// </summary>
    [Theory]
    [InlineData("-1")]
    [InlineData("9000000000000000000")]
    public void A_building_with_an_invalid_saved_date_is_ready(string date)
    {
        PlaceBuilding("gems.specialbuilding");
        SaveManager.Serialize();
        Restart(before: () => SaveManager.GetPersistentVariableBase("Timers", "Special_Timers")!.Value =
            $"{{\"nextSpecialTimers\":[{{\"key\":\"gems.specialbuilding\",\"utcDate\":{date}}}]}}");
        Game.Run(1);
        var mine = Scenes.Find<SpecialBuildingGemClaim>()!;
        mine.OnClicked();
        Game.Run(1);
        Assert.Equal((3, HarvBuildingState.Waiting), (Money.Gems, mine.CurrentState));
        Assert.InRange(mine.specialTimer!.RemainingTime, 1, 3600);
    }

    /// <summary>
    /// The expected numbers are cooldowns in minutes, and the second row continues after the nine
    /// claims of the first. An absence of 5.9 hours still counts as steady use and gives 6, while
    /// 6.1 hours bring the cooldown back to 3.
    /// </summary>
    [Fact]
    public void The_great_trees_cooldown_grows_with_each_use_and_is_short_again_after_a_long_absence()
    {
        var tree = Scenes.Find<VadoTreeBuilding>()!;
        Assert.Equal([2, 3, 4, 4, 3, 4, 4, 5, 5], Enumerable.Range(0, 9).Select(_ => ClaimAfter(hours: 0)));
        Assert.Equal([6, 3, 4], [ClaimAfter(hours: 5.9), ClaimAfter(hours: 6.1), ClaimAfter(hours: 0)]);

        int ClaimAfter(double hours)
        {
            // A tree that isn't waiting has no cooldown to skip. Otherwise the clock moves to the
            // end of the cooldown and then by the given hours, so the absence starts when the tree
            // is ready.
            if (tree.State == VadoTreeStates.Waiting)
                Game.Clock.Advance(tree.timer!.EndTime - NTimeManager.CurrentTime + TimeSpan.FromHours(hours));
            Game.Run(1);
            tree.OnSelected();
            var minutes = (int)Math.Round((tree.timer!.EndTime - NTimeManager.CurrentTime).TotalMinutes);
            Game.Run(3);
            return minutes;
        }
    }

    /// <summary>
    /// The cooldowns start and are saved while the clock is a year ahead. After the correction
    /// their ends would be a year away, so loading must limit them to 2 minutes for the tree and 3
    /// for the mine, with one second of tolerance.
    /// </summary>
    [Fact]
    public void After_a_wrong_clock_is_corrected_no_cooldown_is_longer_than_usual()
    {
        PlaceBuilding("gems.specialbuilding");
        PlaceBuilding("resources.upgrade.site");
        Game.Clock.JumpTo("2027-05-01 12:00");
        Game.Run(1);
        var tree = Scenes.Find<VadoTreeBuilding>()!;
        tree.OnSelected();
        Scenes.Find<SpecialBuildingGemClaim>()!.OnClicked();
        Game.Run(3);
        SaveManager.Serialize();
        Game.Clock.JumpTo("2026-05-01 12:00");
        Restart();
        Assert.InRange(Scenes.Find<VadoTreeBuilding>()!.timer!.RemainingTime, 1, 2 * 60 + 1);
        Assert.InRange(Scenes.Find<SpecialBuildingGemClaim>()!.specialTimer!.RemainingTime, 1, 3 * 60 + 1);
    }

    [Fact]
    public void The_great_trees_gems_for_rested_neighbours_are_renewed_once_after_each_cooldown()
    {
        Scenes.Find<VadoTreeBuilding>()!.OnSelected();
        Game.Run(3);
        Game.Clock.Advance(TimeSpan.FromHours(1));
        // The value is set to 2 before each start so that a renewal can be seen. The first start
        // after the cooldown raises it to 5, and the second one must leave the 2 alone.
        foreach (var expected in (int[])[5, 2])
        {
            VadoTreeBuilding.RemainingRestingGems = 2;
            Restart();
            Assert.Equal(expected, VadoTreeBuilding.RemainingRestingGems);
        }
    }

    [Fact]
    public void The_first_tap_sows_the_carrot_farm_and_each_harvest_pays_once()
    {
        PlaceBuilding("carrots.specialbuilding");
        Restart();
        var farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        Assert.Equal((HarvBuildingState.Tutorial, true), (farm.CurrentState, farm.SpecialBuildingUI!.uiCanvas.Active));
        Assert.Equal(("icon-sow", "bare", true),
            (Bubble(), farm.Owner.Get<BuildingView>()!.State, farm.BuildingObject.HandTutorial!.Active));
        farm.OnClicked();
        Assert.False(farm.BuildingObject.HandTutorial!.Active);
        Game.Run(2.5f);
        Assert.Equal((0, HarvBuildingState.Waiting), (Money.Coins, farm.CurrentState));
        Assert.Equal("Ready in 01m 00s", farm.specialTimer!.timerText!.Text);

        Game.Clock.JumpTo("2026-05-01 18:00");
        Game.Run(1);
        Assert.Equal("icon-harvest", Bubble());
        // The harvest pays 200 coins at the tap itself, before the sowing has ended. If the
        // restart below brought the farm back as ready, the same harvest could be paid twice.
        farm.OnClicked();
        Assert.Equal((200, true), (Money.Coins, farm.buildingIcon!.Active));
        Assert.Equal((false, "Sowing…"), (farm.SpecialBuildingUI!.uiCanvas.Active, farm.buildingIcon.GetBelow<Label>()[0].Text));
        Game.SaveScreenshot("sown-again");
        Restart(); // restarts before the farm was sown again
        farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        Assert.Equal(HarvBuildingState.Waiting, farm.CurrentState);
        farm.OnClicked();
        Assert.Equal(200, Money.Coins);

        string Bubble() => farm.VisualImplementation!.Bubble.Sprite!.Name;
    }

    /// <summary>
    /// The first tap sows and pays nothing, and the second harvests 200 coins and sows again. Both
    /// times the player leaves after one second, and the two days must still count.
    /// </summary>
    [Fact]
    public void A_farm_that_was_left_during_sowing_is_ready_two_days_later()
    {
        PlaceBuilding("carrots.specialbuilding");
        Game.Run(3);
        foreach (var coins in (int[])[0, 200])
        {
            Scenes.Find<SpecialBuildingHarvestable>()!.OnClicked();
            Game.Run(1);
            Minimize(TimeSpan.FromDays(2));
            Game.Run(5);
            Assert.Equal((coins, HarvBuildingState.ReadyToClaim), (Money.Coins, Scenes.Find<SpecialBuildingHarvestable>()!.CurrentState));
        }
    }

    [Fact]
    public void A_buildings_icon_moves_down_if_another_building_is_placed_behind_it()
    {
        GridAreas_StateController.Instance.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(8);
        var free = Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building)!;
        var offset = new Vector3Int(2, 2);
        // The bench goes two steps further along both axes, so that plot must be free as well.
        // First throws if there is no such pair.
        var place = free.First(c => free.Contains(c + offset));
        PlaceBuilding("resources.upgrade", place);
        Game.Run(2.5f);
        var shed = Building("resources.upgrade").Owner.Get<SpecialBuildingUI>()!;
        shed.EnableUI(true);
        Game.Run(1);
        var before = shed.uiCanvas.Transform.WorldPosition.Y;
        PlaceBuilding("bench.rest", place + offset);
        // The icons are shown again so that the bench is taken into account. World Y grows
        // upwards, so before minus after is positive when the icon has moved down.
        shed.EnableUI(true);
        Game.Run(1);
        Game.SaveScreenshot("bubble-before-bench");
        Assert.InRange(before - shed.uiCanvas.Transform.WorldPosition.Y, 0.3f, 0.6f);
    }

    [Fact]
    public void Stores_sparkle_until_their_first_visit_and_each_opens_a_window()
    {
        foreach (var kind in AssetReferencesManager.Instance.GetAssetsByType<SpecialBuildingData>()
            .Where(static b => b.UIToOpen.Length > 0))
        {
            Assert.True(Menu.GetWindowByID(kind.UIToOpen) != null, $"{kind.ID} opens no window");
        }
        PlaceBuilding("clothes.store");
        Assert.True(Sparkles().Active);
        Building("clothes.store").OnSelected();
        Assert.False(Sparkles().Active);
        Restart();
        Assert.False(Sparkles().Active);

        // The building is looked up at each call, because the restart replaces its scene object
        // while the visit has to be remembered.
        static SceneObject Sparkles() => Building("clothes.store").Owner.Child("Never visited")!;
    }
}
