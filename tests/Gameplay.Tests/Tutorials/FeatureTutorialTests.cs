/*
 * Plays the village's building tutorials from start to end with a simulated player and checks that
 * kills, random taps, open windows, daily gifts or other buildings don't break them. The
 * constructor restarts the game with the tutorial flags cleared, and a test then usually places a
 * building, which sets its tutorial going. FollowTutorial advances the game in half-second steps
 * until the building's saved flag is set, and passes the running step's name to a callback in
 * which a test interferes or asserts. AssertVillageIsFree then checks that nothing of the tutorial
 * is left on the screen.
 */
namespace Fernhallow.Tests;

/// <summary>Tests the tutorials of new buildings in a village with two neighbours.</summary>
public sealed class FeatureTutorialTests : SettledVillage
{
    /// <summary>
    /// Maps a building's ID to the name of the saved flag that marks its tutorial as done. The
    /// constructor clears the flags listed here, and the test with several buildings places all the
    /// keys, so a new entry takes part in both.
    /// </summary>
    private static readonly Dictionary<string, string> _tutorials = new()
    {
        ["clothes.store"] = "hasFinishedClothingTutorial", ["dailytasks.specialbuilding"] = "hasFinishedDailyTasksTutorial",
        ["resources.upgrade"] = "hasFinishedResourceUpgradeTutorial", ["carrots.specialbuilding"] = "hasFinishedCarrotBuildingTutorial",
    };

    /// <summary>
    /// xUnit creates a new instance for each test case, so this restart comes before every one of
    /// them and no case inherits a finished tutorial from the case before it.
    /// </summary>
    public FeatureTutorialTests() : base(2) => Restart(before: static () =>
    {
        foreach (var flag in _tutorials.Values) SaveManager.SetPersistentVariable("Tutorial", flag, false);
        TutorialManager.Reset(TutorialKeys.UpgradeResourceFinalDialogue);
    });

    /// <summary>
    /// The name of the first triggered block, or an empty string when none is triggered.
    /// FollowTutorial and AssertVillageIsFree rely on the empty string to mean that no step is
    /// running.
    /// </summary>
    private static string Step => TutorialManager.Instance.blocks.FirstOrDefault(static b => b.Triggered)?.name ?? "";

    /// <summary>
    /// Reads the saved flag and not the state of the screen, so the answer also holds after a
    /// restart. An ID that is missing from the dictionary throws.
    /// </summary>
    private static bool IsExplained(string building) => SaveManager.GetPersistentVariable("Tutorial", _tutorials[building], false);

    /// <summary>Follows hands and spotlights until the building's tutorial is done.</summary>
    private void FollowTutorial(string building, Action<string>? atEachStep = null)
    {
        // The flag is tested first, so the call returns at once if the tutorial is already done.
        // One pass is half a second of play, which makes the limit of 400 passes 200 seconds, not
        // counting time that the callback spends.
        for (var half = 0; !IsExplained(building); half++)
        {
            Assert.True(half < 400, $"The tutorial is stuck at {Step}.");
            Game.Run(0.5f);
            Game.SaveScreenshot($"{building}-{half:000}");
            // The callback runs on every pass while a step is active, not once per step, so
            // callbacks that must act once need their own guard. It runs before the player acts
            // and therefore sees the step as the game left it.
            if (Step is { Length: > 0 } step) atEachStep?.Invoke(step);
            FirstPlayer.Act(Game);
            // After four seconds without progress the player closes the window.
            if (half % 8 == 7 && Menu.MenuSystem.CurrentWindow?.Owner.Child("Window/Panel/Close") is { } cross)
                Game.Tap(cross.Transform.ToScreen(cross.Transform.Bounds.Center));
        }
    }

    /// <summary>Asserts that no tutorial is running and that the player can use the whole HUD.</summary>
    private void AssertVillageIsFree()
    {
        Game.Run(3);
        // The simulated player may have tapped a neighbour by accident. That dialogue has to end first.
        for (var i = 0; i < 60 && GameStates.Is(GameState.Story); i++)
        {
            // At most 60 rounds of half a second, so a dialogue gets 30 seconds to end before the
            // assertions below fail.
            FirstPlayer.Act(Game);
            Game.Run(0.5f);
        }
        Game.Run(1); // the HUD returns a moment after the last line
        // Closes the windows that the simulated player has opened.
        for (var i = 0; i < 3 && Menu.MenuSystem.CurrentWindow != null; i++)
        {
            // One Escape per pass with a second to close, for up to three windows. The assertion
            // after the loop fails if one is still open.
            Game.Press(Key.Escape);
            Game.Run(1);
        }
        Assert.Null(Menu.MenuSystem.CurrentWindow);
        var hud = InGameUIController.Instance;
        // Comparing one tuple puts all three values into the failure message, including the name
        // of a step that is still active.
        Assert.Equal(("", false, true), (Step, FernhallowTutorialController.Instance.IsAnyTutorialActive, hud.IsEnable()));
        Assert.DoesNotContain(Scenes.FindAll<UnmaskUIController>(), static l => l.showing);
        Assert.All([hud.StoreButton, hud.MenuButton, hud.DailyTasksButton], static b => Assert.True(b!.button.Interactable));
    }

    /// <summary>
    /// The number is how many different step names the tutorial has to pass through, as sampled
    /// every half second.
    /// </summary>
    [Theory]
    [InlineData("clothes.store", 3)]
    [InlineData("dailytasks.specialbuilding", 2)]
    [InlineData("resources.upgrade", 4)]
    [InlineData("carrots.specialbuilding", 1)]
    public void A_buildings_tutorial_continues_after_a_kill_at_any_step_and_never_repeats(string building, int steps)
    {
        PlaceBuilding(building);
        var closedAt = new HashSet<string>();
        FollowTutorial(building, step =>
        {
            // Add returns false for a name that is already in the set, so the game is killed once
            // per step. Without this guard the step would be killed again after every restart and
            // the tutorial could not advance.
            if (!closedAt.Add(step)) return;
            Game.Run(4); // waits for the save
            Restart(killed: true);
        });
        // A step lost through a kill makes the count too low, and an unexpected one makes it too
        // high.
        Assert.Equal(steps, closedAt.Count);
        AssertVillageIsFree();
        // This restart follows the completed tutorial and shows that it does not begin again.
        Restart();
        AssertVillageIsFree();
    }

    /// <summary>
    /// The fixed seeds make the taps repeatable, so a failing case can be run again with the same
    /// sequence.
    /// </summary>
    [Theory]
    [InlineData("clothes.store", 1)]
    [InlineData("clothes.store", 2)]
    [InlineData("clothes.store", 3)]
    [InlineData("dailytasks.specialbuilding", 4)]
    [InlineData("dailytasks.specialbuilding", 5)]
    [InlineData("resources.upgrade", 6)]
    [InlineData("resources.upgrade", 7)]
    [InlineData("carrots.specialbuilding", 8)]
    public void Random_taps_never_block_the_tutorial_of_a_building(string building, int seed)
    {
        var random = new Random(seed);
        PlaceBuilding(building);
        // Each round mixes ten random presses with three guided actions, so the disturbance hits
        // later steps too and not only the first. That is at most 80 random presses.
        for (var round = 0; round < 8 && !IsExplained(building); round++)
        {
            for (var i = 0; i < 10; i++) FirstPlayer.PressAnything(Game, random);
            for (var i = 0; i < 3; i++)
            {
                Game.Run(0.5f);
                FirstPlayer.Act(Game);
            }
        }
        // Finishes the tutorial from whatever state the random taps have left, or returns at once
        // if the rounds have already completed it.
        FollowTutorial(building);
        AssertVillageIsFree();
    }

    [Fact]
    public void A_tap_on_a_buildings_icon_has_no_effect_during_the_tutorial_of_another_building()
    {
        // The first building's tutorial has to be over, so that only the second building's
        // tutorial can hold back the tap on the icon.
        PlaceBuilding("clothes.store");
        FollowTutorial("clothes.store");
        AssertVillageIsFree();
        PlaceBuilding("dailytasks.specialbuilding");
        // Waits until the tutorial is active and no story dialogue runs, so that the tap is tested
        // against the tutorial itself.
        Game.RunUntil(static () => GameStates.Is(GameState.FeatureTutorial) && !GameStates.Is(GameState.Story));
        var icons = Scenes.Find<ClotheStoreBuildingRequest>()!.SpecialBuildingUI!;
        icons.EnableUI(true);
        var icon = icons.uiCanvas!.Button();
        // moves the icon to the centre of the screen, where no button of the HUD covers it
        Scenes.Find<CameraRig>()!.Position = icons.Owner.Transform.WorldPosition;
        Game.Run(1);
        Control? missedControl = null;
        Touches.Missed += (_, button) => missedControl = button;
        Game.Tap(icon.Owner.Transform.ToScreen(icon.Owner.Transform.Bounds.Center));
        Game.SaveScreenshot("sign-in-lesson");
        // The icon itself must be reported as missed. This shows that the tap landed on it and was
        // rejected, and did not simply hit something else.
        Assert.Same(icon, missedControl);
    }

    [Fact]
    public void The_title_of_the_first_clothes_box_names_its_neighbour_and_other_tabs_stay_locked()
    {
        PlaceBuilding("clothes.store");
        // The callback sees the same title on many passes, and the set reduces the repeats to one
        // entry.
        var (titles, missed) = (new HashSet<string>(), 0);
        Touches.Missed += (_, _) => missed++;
        FollowTutorial("clothes.store", _ =>
        {
            // Runs only until the first missed tap, and only while the wardrobe window is open and
            // a hand is visible.
            if (missed == 0 && Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) && PointingHand.Visible != null)
            {
                var avatarTab = Scenes.Find<AvatarTabSelect>()!.Owner.Transform;
                Game.Tap(avatarTab.ToScreen(avatarTab.Bounds.Center));
                Assert.Equal(1, missed);
            }
            // The pattern also fails for null, so the callback may run before the reveal exists or
            // while its title is hidden.
            if (Scenes.Find<SuitcaseBFDUI>() is { IsCanvasActive: true, Title.ActiveInScene: true } reveal)
                titles.Add($"{reveal.Title.Label().Text} {reveal._AssignButton.Label().Text}");
        });
        // Title and button text are joined by a space: "For Scout!" and "Wardrobe". A second entry
        // would mean that another title or button text was shown on the way.
        Assert.Equal(["For Scout! Wardrobe"], titles);
        // Proves that the tap on the other tab really took place, because the block above is
        // skipped if its conditions are never met.
        Assert.NotEqual(0, missed);
    }

    [Theory]
    [InlineData("clothes.store", "Later")]
    [InlineData("clothes.store", "Put it on")]
    [InlineData("dailytasks.specialbuilding", "Later")]
    public void Clothes_from_a_daily_gift_belong_to_the_player_even_during_a_tutorial(string building, string answer)
    {
        PlaceBuilding(building);
        // Index pairs each day with its zero-based position. The position of the first day with an
        // item serves both as the current day and as the index of the container to click.
        var hatbox = Resources.Load<DailyRewardData>(DailyRewardData.Path)!.DaysRewards.Index()
            .First(static d => d.Item.Reward.type == TaskRewardType.Item).Index;
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData",
            new DailyRewardSaveData { CurrentDay = hatbox, NextDailyRewardRefreshDate = "04/30/2026 06:00:00" });
        // The reward data is saved before this restart, so the game starts with the item's day as
        // the current one.
        Restart();
        // The building's hand shows that its tutorial is running, which is the situation under
        // test.
        Game.RunUntil(() => Building(building).HandTutorial!.ActiveInScene, 60);
        var received = "";
        // Single throws unless the reward consists of exactly one piece of clothing.
        StoreClothesController.OnClothesRewarded += clothes => received = clothes.Single().ClothesID;
        var gifts = Show<DailyRewardUI>(WindowIDs.DAILY_REWARD_WINDOW_ID);
        gifts._RewardContainers[hatbox].Buttons[0].Button().Click();
        var reveal = Scenes.Find<SuitcaseBFDUI>()!;
        Game.RunUntil(() => reveal is { IsCanvasActive: true, Title.ActiveInScene: true }, 10);
        Game.Run(1);
        Game.SaveScreenshot($"hatbox-in-{building}-{answer}");
        Assert.Equal("It’s yours!", reveal.Title.Label().Text);
        Assert.NotEqual(WardrobeStores.TutorialGift, received);
        // Finds the button by its label, because the answer differs from case to case.
        var button = reveal.Owner.GetBelow<Button>().First(b => b.Owner.GetBelow<Label>().Any(l => l.Text == answer)).Owner.Transform;
        Game.Tap(button.ToScreen(button.Bounds.Center));
        Game.Run(1);
        Assert.False(reveal.IsCanvasActive);
        // The gift must not have used up or blocked the tutorial, so it still has to run to its
        // end.
        FollowTutorial(building);
        AssertVillageIsFree();
    }

    [Fact]
    public void Before_the_wardrobe_is_built_the_camera_shows_the_players_new_clothes_in_the_village()
    {
        var store = StoreClothesController.Instance;
        store.BuyClotheBox(store.ClotheBoxesDataDict["ClotheBoxCoins"], noCost: true, 1);
        var reveal = Scenes.Find<SuitcaseBFDUI>()!;
        Game.RunUntil(() => reveal is { IsCanvasActive: true, Title.ActiveInScene: true }, 10);
        Game.Run(1);
        var (button, figure) = (reveal._AssignButton.Transform, AvatarManager.Instance.Avatar!);
        // Moves the camera away from the figure first. Otherwise the wait below could succeed
        // without any camera movement.
        CameraController.instance.SetStaticPosition(figure.Transform.WorldPosition + new Vector2(8, 4));
        Game.Tap(button.ToScreen(button.Bounds.Center));
        Game.RunUntil(() => Camera.Main!.View.Contains(figure.Transform.WorldPosition), 10);
        Game.RunUntil(() => figure.Get<Figure>()!.Clip == FigureClips.Greet, 5);
        Game.Run(0.3f);
        Game.SaveScreenshot("put-on-in-the-village");
        Assert.False(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void A_hand_points_back_to_the_wardrobe_if_the_player_leaves_it_too_early()
    {
        PlaceBuilding("clothes.store");
        // The counter also serves as a guard: once it is above zero the player does not leave the
        // window a second time.
        var (halfSecondsOutside, returned) = (0, false);
        FollowTutorial("clothes.store", step =>
        {
            var isOpen = Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
            // Has to come before the early return below, which would otherwise skip it after the
            // window has been left. The |= keeps the result once it is true.
            returned |= halfSecondsOutside > 0 && isOpen;
            if (step != "DressRoza" || !isOpen || halfSecondsOutside > 0) return;
            Game.Run(1);
            Game.Press(Key.Escape);
            // Runs 19 times, so the game goes on for 9.5 seconds without any action of the player,
            // and no window may open by itself.
            for (halfSecondsOutside = 1; halfSecondsOutside < 20; halfSecondsOutside++)
            {
                Game.Run(0.5f);
                Assert.False(Menu.IsShowingAnyWindow());
            }
            Game.SaveScreenshot("way-to-the-wardrobe");
            // The visible hand must be attached to the menu button, since the way back to the
            // wardrobe starts there.
            Assert.Same(InGameUIController.Instance.MenuButton!.Owner, PointingHand.Visible?.Owner.Parent);
        });
        Assert.True(returned);
        AssertVillageIsFree();
    }

    [Fact]
    public void A_neighbour_in_new_clothes_is_moved_out_from_behind_the_great_tree()
    {
        PlaceBuilding("clothes.store");
        var scout = CharactersManager.Instance!.GetCharacterRequestByID(TutorialStep.FirstNeighbour)!;
        var tree = Building("vado.tree").Owner.Transform.WorldPosition;
        var wasSeen = false;
        FollowTutorial("clothes.store", step =>
        {
            if (step == "DressRoza" && Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID))
            {
                scout.GetTaskRequest();
                // Puts the neighbour behind the tree on every pass while the window is open. The
                // next line checks that she is really hidden, since the test would prove nothing
                // otherwise.
                scout.Owner.Transform.WorldPosition = tree + new Vector2(0, 0.9f);
                Assert.False(StandingPlaces.CanBeSeen(scout.Owner.Transform.WorldPosition));
            }
            if (step != "CatDialogue" || wasSeen) return;
            Game.SaveScreenshot("new-clothes");
            // Checked on the first pass of this step, so the neighbour must already have been
            // moved by then.
            Assert.True(StandingPlaces.CanBeSeen(scout.Owner.Transform.WorldPosition));
            Assert.Equal(FigureClips.Greet, scout.AnimatorController!.Figure.Clip);
            wasSeen = true;
            // OfType drops neighbours without a building and those at another kind of building.
            var occupied = Neighbours.Select(static n => n.CurrentBuildingForRequest).OfType<ActivityBuilding>();
            // Every placed task building must be either available or occupied, so moving the
            // neighbour may not lose one. Union counts a building in both lists once: with five
            // placed, four free and one occupied give five.
            Assert.Equal(MainScene.PlacedBuildings.Count(static b => b.BuildingType == BuildingType.TaskBuilding),
                Requests.AvailableTaskBuildings.Union(occupied.Where(static b => b.BuildingData.BuildingType == BuildingType.TaskBuilding))
                .Count());
        });
        Assert.True(wasSeen);
        AssertVillageIsFree();
    }

    [Fact]
    public void After_a_restart_the_daily_greeting_comes_before_an_unfinished_dialogue()
    {
        PlaceBuilding("clothes.store");
        var wasRestarted = false;
        FollowTutorial("clothes.store", step =>
        {
            if (step != "CatDialogue" || wasRestarted) return;
            wasRestarted = true;
            // The earliest possible date makes the greeting due again. It is set as part of the
            // restart, so the game starts with it.
            Restart(before: static () => SaveManager.SetPersistentVariable("User", "GreetedOn", DateTime.MinValue));
            var greeting = Scenes.The<DailyGreeting>()!.Board.textDialogue;
            Game.RunUntil(() => greeting.Text.Length > 0, 20);
            // The condition is evaluated repeatedly while the game runs, so the assertion inside
            // it watches the whole greeting and not just its end.
            Game.RunUntil(() =>
            {
                Assert.False(SayDialog.IsAnyShown);
                return !GameStates.Is(GameState.Greeting);
            }, 30);
            // the dialogue has to follow at once, because the game ignores taps between the greeting and the dialogue
            Game.RunUntil(static () => SayDialog.IsAnyShown, 1);
        });
        Assert.True(wasRestarted);
    }

    [Fact]
    public void Only_one_upgrade_is_free_although_the_window_is_opened_at_every_step()
    {
        // With plenty of coins an upgrade could also be paid for, so a wrongly charged one would
        // show in the balance.
        Money.AddCoins(10_000);
        PlaceBuilding("resources.upgrade");
        var (coins, free) = (Money.Coins, new Dictionary<string, bool>());
        FollowTutorial("resources.upgrade", step =>
        {
            // Only the first sight of each step is recorded, so later passes leave the window
            // alone.
            if (free.ContainsKey(step)) return;
            if (!Menu.IsWindowShowing(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID)) Show<ResourceUpgradeUI>(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID);
            var row = Scenes.FindAll<ResourceUpgradeBarObject>().First();
            free[step] = row._UpgradePrice.Text == Localization.Get(row.freeTextKey);
            // The window stays open only in the step in which the player has to upgrade. In the
            // others it is closed again so that the tutorial can go on.
            if (step != "UpgradeResource") Menu.HideWindow(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID);
        });
        Assert.Equal(["UpgradeResource"], free.Where(static f => f.Value).Select(static f => f.Key));
        // Four steps were seen, and the unchanged balance shows that the upgrade of the tutorial
        // cost nothing.
        Assert.Equal((4, coins), (free.Count, Money.Coins));
    }

    [Fact]
    public void The_tutorials_of_several_new_buildings_follow_one_after_another()
    {
        foreach (var building in _tutorials.Keys) PlaceBuilding(building);
        Restart();
        // The player follows whichever tutorial is on the screen, so a call returns at once if its
        // building was already explained during an earlier one.
        foreach (var building in _tutorials.Keys) FollowTutorial(building);
        AssertVillageIsFree();
    }

    [Fact]
    public void While_a_tutorial_shows_its_hand_no_second_hand_points_at_a_new_farm()
    {
        PlaceBuilding("clothes.store");
        // Gives the first tutorial time to show its hand before the farm is placed.
        Game.Run(2);
        PlaceBuilding("carrots.specialbuilding");
        Game.Run(2);
        // The farm's own hand is active in the scene, yet the visible one must still be the hand
        // of the clothes store.
        Assert.True(Building("carrots.specialbuilding").HandTutorial!.ActiveInScene);
        Assert.Same(Building("clothes.store").HandTutorial, PointingHand.Visible!.Owner);
    }

    [Fact]
    public void The_camera_moves_to_the_farm_when_a_window_has_delayed_the_farms_dialogue()
    {
        PlaceBuilding("carrots.specialbuilding");
        Show<MenuWindow>(WindowIDs.MENU_WINDOW_ID);
        Game.Run(2);
        var farm = Building("carrots.specialbuilding").Owner.Transform.WorldPosition;
        // The camera is moved away while the window still holds the dialogue back, so only the
        // start of the dialogue can bring the farm into view.
        CameraController.instance.SetStaticPosition(farm + new Vector2(9, 5));
        Menu.MenuSystem.CloseAll();
        Game.RunUntil(static () => SayDialog.IsAnyShown);
        Game.Run(1.5f);
        Assert.True(Camera.Main!.View.Contains(farm));
    }

    [Fact]
    public void The_daily_gift_waits_for_the_end_of_a_tutorial()
    {
        PlaceBuilding("resources.upgrade");
        // Fresh reward data followed by a restart makes a gift due, as the last assertion
        // confirms.
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        Restart();
        FollowTutorial("resources.upgrade", step =>
        {
            // Lingers in this step to give the gift window time to appear if it does not wait.
            if (step == "ClickResourceUpgradeBuilding") Game.Run(5);
            Assert.False(Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID));
        });
        Game.Run(5);
        Assert.True(Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID));
    }

    [Fact]
    public void The_tutorial_of_a_building_starts_when_its_construction_site_is_finished()
    {
        PlaceBuilding("clothes.store.site");
        Live(64);
        Building("clothes.store.site").OnSelected();
        Game.Run(0.2f);
        // Selecting the finished site replaces it with the real building, whose ID has no ".site"
        // at the end.
        Assert.True(MainScene.GetPlacedBuildingById("clothes.store", out _));
        FollowTutorial("clothes.store");
        AssertVillageIsFree();
    }

    /// <summary>
    /// The dialogue about a finished building comes before its tutorial. It is skipped if the player has already opened the building.
    /// </summary>
    [Theory]
    [InlineData("clothes.store.site", "clothes.store", false)]
    [InlineData("clothes.store.site", "clothes.store", true)]
    [InlineData("dailytasks.site", "dailytasks.specialbuilding", false)]
    [InlineData("dailytasks.site", "", true)] // the button in the HUD opens this building's window
    [InlineData("resources.upgrade.site", "resources.upgrade", false)]
    [InlineData("resources.upgrade.site", "resources.upgrade", true)]
    public void The_dialogue_about_a_finished_building_comes_before_its_tutorial_or_is_skipped(string site, string building,
        bool opensBuilding)
    {
        // Builds the text key from the ID: "clothes.store.site" becomes
        // "TALK_CLOTHES_STORE_SITE_1".
        var announcement = Localization.Get($"TALK_{site.Replace('.', '_').ToUpperInvariant()}_1");
        PlaceBuilding(site);
        Live(125);
        Building(site).OnSelected();
        Game.Run(0.2f);
        // Collects window IDs and dialogue texts in the order of their appearance. Texts may
        // repeat, which does not matter to the checks at the end.
        var shown = new List<string>();
        // 200 steps of a tenth of a second watch 20 seconds of play, plus half a second for each
        // window. The small steps keep short dialogues from being missed.
        for (var tenth = 0; tenth < 200; tenth++)
        {
            Game.Step(0.1f);
            // Tries again on each step until something has been shown, because the first attempt
            // may come too early.
            if (opensBuilding && shown.Count == 0 && building.Length > 0) Building(building).OnSelected();
            else if (opensBuilding && shown.Count == 0) ((Button)InGameUIController.Instance.DailyTasksButton!.button).Click();
            if (Menu.MenuSystem.CurrentWindow is { } window)
            {
                shown.Add(window.ID);
                Game.Run(0.5f);
                // Closes the window so that a dialogue waiting behind it can appear and be
                // recorded.
                Menu.MenuSystem.CloseAll();
            }
            foreach (var dialog in SayDialog.Shown)
            {
                shown.Add(dialog.StoryText.Text);
                dialog.Writer.OnNextLineEvent();
            }
        }
        if (opensBuilding) Assert.DoesNotContain(announcement, shown);
        else Assert.Equal(announcement, shown[0]);
    }

    [Fact]
    public void The_dialogue_about_a_construction_site_is_skipped_when_the_building_is_done()
    {
        var wishes = EssentialTasksController.Instance;
        var wish = wishes.EssentialTasksData.EssentialTasks.First(static t => t.constructionBuilding?.ID == "clothes.store.site");
        PlaceBuilding("clothes.store.site");
        // While the modal state lasts, the dialogue about the site is requested and the site is
        // finished. When the state ends, that dialogue is already out of date.
        using (GameStates.Enter(GameState.Modal, MainScene))
        {
            wishes.ExecuteFinalFlowchart(wish.endFlowchartPrefab);
            Live(125);
            Building("clothes.store.site").OnSelected();
        }
        Game.RunUntil(static () => SayDialog.IsAnyShown, limit: 20);
        // The first dialogue to appear must be the one about the finished building, which shows
        // that the outdated one was dropped and not merely delayed.
        Assert.Equal(Localization.Get("TALK_CLOTHES_STORE_SITE_1"), SayDialog.Shown.First().StoryText.Text);
    }
}
