namespace Fernhallow.Tests;

/// <summary>A village with two neighbours, to which nobody has explained anything yet.</summary>
public sealed class FeatureTutorialTests : SettledVillage
{
    private static readonly Dictionary<string, string> _tutorials = new()
    {
        ["clothes.store"] = "hasFinishedClothingTutorial", ["dailytasks.specialbuilding"] = "hasFinishedDailyTasksTutorial",
        ["resources.upgrade"] = "hasFinishedResourceUpgradeTutorial", ["carrots.specialbuilding"] = "hasFinishedCarrotBuildingTutorial",
    };

    public FeatureTutorialTests() : base(2) => Restart(before: static () =>
    {
        foreach (var flag in _tutorials.Values) SaveManager.SetPersistentVariable("Tutorial", flag, false);
        TutorialManager.Reset(TutorialKeys.UpgradeResourceFinalDialogue);
    });

    private static string Step => TutorialManager.Instance.blocks.FirstOrDefault(static b => b.Triggered)?.name ?? "";

    private static bool IsExplained(string building) => SaveManager.GetPersistentVariable("Tutorial", _tutorials[building], false);

    /// <summary>Does what hands and lights ask for.</summary>
    private void FollowTutorial(string building, Action<string>? atEachStep = null)
    {
        for (var half = 0; !IsExplained(building); half++)
        {
            Assert.True(half < 400, $"Nothing goes on at {Step}.");
            Game.Run(0.5f);
            Game.SaveScreenshot($"{building}-{half:000}");
            if (Step is { Length: > 0 } step) atEachStep?.Invoke(step);
            FirstPlayer.Act(Game);
            // Whoever sees nothing more to do closes the window.
            if (half % 8 == 7 && Menu.MenuSystem.CurrentWindow?.Owner.Child("Window/Panel/Close") is { } cross)
                Game.Tap(cross.Transform.ToScreen(cross.Transform.Bounds.Center));
        }
    }

    /// <summary>The village is the player's own again.</summary>
    private void AssertVillageIsFree()
    {
        Game.Run(3);
        // A stray tap may have begun a talk with somebody in the village.
        for (var i = 0; i < 60 && GameStates.Is(GameState.Story); i++)
        {
            FirstPlayer.Act(Game);
            Game.Run(0.5f);
        }
        Game.Run(1); // the HUD comes back a moment after the last word
        // Whatever the player has opened last can be closed again.
        for (var i = 0; i < 3 && Menu.MenuSystem.CurrentWindow != null; i++)
        {
            Game.Press(Key.Escape);
            Game.Run(1);
        }
        Assert.Null(Menu.MenuSystem.CurrentWindow);
        var hud = InGameUIController.Instance;
        Assert.Equal(("", false, true), (Step, FernhallowTutorialController.Instance.IsAnyTutorialActive, hud.IsEnable()));
        Assert.DoesNotContain(Scenes.FindAll<UnmaskUIController>(), static l => l.showing);
        Assert.All([hud.StoreButton, hud.MenuButton, hud.DailyTasksButton], static b => Assert.True(b!.button.Interactable));
    }

    [Theory]
    [InlineData("clothes.store", 3)]
    [InlineData("dailytasks.specialbuilding", 2)]
    [InlineData("resources.upgrade", 4)]
    [InlineData("carrots.specialbuilding", 1)]
    public void A_new_building_explains_itself_once_whatever_step_the_game_is_closed_at(string building, int steps)
    {
        PlaceBuilding(building);
        var closedAt = new HashSet<string>();
        FollowTutorial(building, step =>
        {
            if (!closedAt.Add(step)) return;
            Game.Run(4); // all is saved
            Restart(killed: true);
        });
        Assert.Equal(steps, closedAt.Count);
        AssertVillageIsFree();
        Restart();
        AssertVillageIsFree();
    }

    [Theory]
    [InlineData("clothes.store", 1)]
    [InlineData("clothes.store", 2)]
    [InlineData("clothes.store", 3)]
    [InlineData("dailytasks.specialbuilding", 4)]
    [InlineData("dailytasks.specialbuilding", 5)]
    [InlineData("resources.upgrade", 6)]
    [InlineData("resources.upgrade", 7)]
    [InlineData("carrots.specialbuilding", 8)]
    public void Whatever_a_player_presses_the_lesson_comes_to_its_end(string building, int seed)
    {
        var chance = new Random(seed);
        PlaceBuilding(building);
        for (var round = 0; round < 8 && !IsExplained(building); round++)
        {
            for (var i = 0; i < 10; i++) FirstPlayer.PressAnything(Game, chance);
            for (var i = 0; i < 3; i++)
            {
                Game.Run(0.5f);
                FirstPlayer.Act(Game);
            }
        }
        FollowTutorial(building);
        AssertVillageIsFree();
    }

    [Fact]
    public void The_sign_of_a_house_that_has_to_wait_for_the_end_of_a_lesson_is_no_dead_button()
    {
        PlaceBuilding("clothes.store");
        FollowTutorial("clothes.store");
        AssertVillageIsFree();
        PlaceBuilding("dailytasks.specialbuilding");
        Game.RunUntil(static () => GameStates.Is(GameState.FeatureTutorial) && !GameStates.Is(GameState.Story));
        var signs = Scenes.Find<ClotheStoreBuildingRequest>()!.SpecialBuildingUI!;
        signs.EnableUI(true);
        var sign = signs.uiCanvas!.Button();
        Scenes.Find<CameraRig>()!.Position = signs.Owner.Transform.WorldPosition; // no button of the screen lies over it there
        Game.Run(1);
        Control? asleep = null;
        Touches.Missed += (_, button) => asleep = button;
        Game.Tap(sign.Owner.Transform.ToScreen(sign.Owner.Transform.Bounds.Center));
        Game.SaveScreenshot("sign-in-lesson");
        Assert.Same(sign, asleep);
    }

    [Fact]
    public void The_first_box_of_clothes_says_who_gets_the_piece_and_a_tap_on_somebody_else_is_answered()
    {
        PlaceBuilding("clothes.store");
        var (titles, missed) = (new HashSet<string>(), 0);
        Touches.Missed += (_, _) => missed++;
        FollowTutorial("clothes.store", _ =>
        {
            if (missed == 0 && Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) && PointingHand.Visible != null)
            {
                var own = Scenes.Find<AvatarTabSelect>()!.Owner.Transform;
                Game.Tap(own.ToScreen(own.Bounds.Center));
                Assert.Equal(1, missed);
            }
            if (Scenes.Find<SuitcaseBFDUI>() is { IsCanvasActive: true, Title.ActiveInScene: true } reveal)
                titles.Add($"{reveal.Title.Label().Text} {reveal._AssignButton.Label().Text}");
        });
        Assert.Equal(["For Scout! Wardrobe"], titles);
        Assert.NotEqual(0, missed);
    }

    [Theory]
    [InlineData("clothes.store", "Later")]
    [InlineData("clothes.store", "Put it on")]
    [InlineData("dailytasks.specialbuilding", "Later")]
    public void A_hatbox_that_is_opened_while_a_lesson_points_at_a_house_is_the_players_own(string building, string answer)
    {
        PlaceBuilding(building);
        var hatbox = Resources.Load<DailyRewardData>(DailyRewardData.Path)!.DaysRewards.Index()
            .First(static d => d.Item.Reward.type == TaskRewardType.Item).Index;
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData",
            new DailyRewardSaveData { CurrentDay = hatbox, NextDailyRewardRefreshDate = "04/30/2026 06:00:00" });
        Restart();
        Game.RunUntil(() => Building(building).HandTutorial!.ActiveInScene, 60);
        var given = "";
        StoreClothesController.OnClothesRewarded += clothes => given = clothes.Single().ClothesID;
        var gifts = Show<DailyRewardUI>(WindowIDs.DAILY_REWARD_WINDOW_ID);
        gifts._RewardContainers[hatbox].Buttons[0].Button().Click();
        var reveal = Scenes.Find<SuitcaseBFDUI>()!;
        Game.RunUntil(() => reveal is { IsCanvasActive: true, Title.ActiveInScene: true }, 10);
        Game.Run(1);
        Game.SaveScreenshot($"hatbox-in-{building}-{answer}");
        Assert.Equal("It’s yours!", reveal.Title.Label().Text);
        Assert.NotEqual(WardrobeStores.TutorialGift, given);
        var button = reveal.Owner.GetBelow<Button>().First(b => b.Owner.GetBelow<Label>().Any(l => l.Text == answer)).Owner.Transform;
        Game.Tap(button.ToScreen(button.Bounds.Center));
        Game.Run(1);
        Assert.False(reveal.IsCanvasActive);
        FollowTutorial(building);
        AssertVillageIsFree();
    }

    [Fact]
    public void What_is_put_on_before_there_is_a_wardrobe_is_seen_on_oneself_in_the_village()
    {
        var store = StoreClothesController.Instance;
        store.BuyClotheBox(store.ClotheBoxesDataDict["ClotheBoxCoins"], noCost: true, 1);
        var reveal = Scenes.Find<SuitcaseBFDUI>()!;
        Game.RunUntil(() => reveal is { IsCanvasActive: true, Title.ActiveInScene: true }, 10);
        Game.Run(1);
        var (button, figure) = (reveal._AssignButton.Transform, AvatarManager.Instance.Avatar!);
        CameraController.instance.SetStaticPosition(figure.Transform.WorldPosition + new Vector2(8, 4));
        Game.Tap(button.ToScreen(button.Bounds.Center));
        Game.RunUntil(() => Camera.Main!.View.Contains(figure.Transform.WorldPosition), 10);
        Game.RunUntil(() => figure.Get<Figure>()!.Clip == FigureClips.Greet, 5);
        Game.Run(0.3f);
        Game.SaveScreenshot("put-on-in-the-village");
        Assert.False(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void Whoever_leaves_the_wardrobe_before_anybody_is_dressed_is_shown_the_way_back()
    {
        PlaceBuilding("clothes.store");
        var (left, returned) = (0, false);
        FollowTutorial("clothes.store", step =>
        {
            var isOpen = Menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
            returned |= left > 0 && isOpen;
            if (step != "DressRoza" || !isOpen || left > 0) return;
            Game.Run(1);
            Game.Press(Key.Escape);
            for (left = 1; left < 20; left++)
            {
                Game.Run(0.5f);
                Assert.False(Menu.IsShowingAnyWindow());
            }
            Game.SaveScreenshot("way-to-the-wardrobe");
            Assert.Same(InGameUIController.Instance.MenuButton!.Owner, PointingHand.Visible?.Owner.Parent);
        });
        Assert.True(returned);
        AssertVillageIsFree();
    }

    [Fact]
    public void New_clothes_are_seen_even_on_somebody_who_walks_behind_the_great_tree()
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
                scout.Owner.Transform.WorldPosition = tree + new Vector2(0, 0.9f);
                Assert.False(StandingPlaces.CanBeSeen(scout.Owner.Transform.WorldPosition));
            }
            if (step != "CatDialogue" || wasSeen) return;
            Game.SaveScreenshot("new-clothes");
            Assert.True(StandingPlaces.CanBeSeen(scout.Owner.Transform.WorldPosition));
            Assert.Equal(FigureClips.Greet, scout.AnimatorController!.Figure.Clip);
            wasSeen = true;
            var held = Neighbours.Select(static n => n.CurrentBuildingForRequest).OfType<ActivityBuilding>();
            Assert.Equal(MainScene.PlacedBuildings.Count(static b => b.BuildingType == BuildingType.TaskBuilding),
                Requests.AvailableTaskBuildings.Union(held.Where(static b => b.BuildingData.BuildingType == BuildingType.TaskBuilding))
                .Count());
        });
        Assert.True(wasSeen);
        AssertVillageIsFree();
    }

    [Fact]
    public void The_greeting_of_a_new_day_is_heard_before_whoever_was_about_to_speak_when_the_game_ended()
    {
        PlaceBuilding("clothes.store");
        var isLate = false;
        FollowTutorial("clothes.store", step =>
        {
            if (step != "CatDialogue" || isLate) return;
            isLate = true;
            Restart(before: static () => SaveManager.SetPersistentVariable("User", "GreetedOn", DateTime.MinValue));
            var greeting = Scenes.The<DailyGreeting>()!.Board.textDialogue;
            Game.RunUntil(() => greeting.Text.Length > 0, 20);
            Game.RunUntil(() =>
            {
                Assert.False(SayDialog.IsAnyShown);
                return !GameStates.Is(GameState.DailyGreeting);
            }, 30);
            Game.RunUntil(static () => SayDialog.IsAnyShown, 1); // in a pause now no tap would be answered
        });
        Assert.True(isLate);
    }

    [Fact]
    public void One_upgrade_is_free_however_often_the_shed_is_opened()
    {
        Money.AddCoins(10_000);
        PlaceBuilding("resources.upgrade");
        var (coins, free) = (Money.Coins, new Dictionary<string, bool>());
        FollowTutorial("resources.upgrade", step =>
        {
            if (free.ContainsKey(step)) return;
            if (!Menu.IsWindowShowing(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID)) Show<ResourceUpgradeUI>(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID);
            var row = Scenes.FindAll<ResourceUpgradeBarObject>().First();
            free[step] = row._UpgradePrice.Text == Localization.Get(row.freeTextKey);
            if (step != "UpgradeResource") Menu.HideWindow(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID);
        });
        Assert.Equal(["UpgradeResource"], free.Where(static f => f.Value).Select(static f => f.Key));
        Assert.Equal((4, coins), (free.Count, Money.Coins));
    }

    [Fact]
    public void Buildings_explain_themselves_one_after_another()
    {
        foreach (var building in _tutorials.Keys) PlaceBuilding(building);
        Restart();
        foreach (var building in _tutorials.Keys) FollowTutorial(building);
        AssertVillageIsFree();
    }

    [Fact]
    public void A_farm_that_wants_to_be_sown_waits_for_the_end_of_a_lesson()
    {
        PlaceBuilding("clothes.store");
        Game.Run(2);
        PlaceBuilding("carrots.specialbuilding");
        Game.Run(2);
        Assert.True(Building("carrots.specialbuilding").HandTutorial!.ActiveInScene);
        Assert.Same(Building("clothes.store").HandTutorial, PointingHand.Visible!.Owner);
    }

    [Fact]
    public void Words_about_a_farm_are_said_where_it_is_seen_however_late()
    {
        PlaceBuilding("carrots.specialbuilding");
        Show<MenuWindow>(WindowIDs.MENU_WINDOW_ID);
        Game.Run(2);
        var farm = Building("carrots.specialbuilding").Owner.Transform.WorldPosition;
        CameraController.instance.SetStaticPosition(farm + new Vector2(9, 5));
        Menu.MenuSystem.CloseAll();
        Game.RunUntil(static () => SayDialog.IsAnyShown);
        Game.Run(1.5f);
        Assert.True(Camera.Main!.View.Contains(farm));
    }

    [Fact]
    public void The_gift_of_the_day_waits_for_the_end_of_a_lesson()
    {
        PlaceBuilding("resources.upgrade");
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        Restart();
        FollowTutorial("resources.upgrade", step =>
        {
            if (step == "ClickResourceUpgradeBuilding") Game.Run(5);
            Assert.False(Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID));
        });
        Game.Run(5);
        Assert.True(Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID));
    }

    [Fact]
    public void What_the_neighbours_have_built_waits_with_its_lesson_until_they_have_spoken()
    {
        PlaceBuilding("clothes.store.site");
        Live(64);
        Building("clothes.store.site").OnSelected();
        Game.Run(0.2f);
        Assert.True(MainScene.GetPlacedBuildingById("clothes.store", out _));
        FollowTutorial("clothes.store");
        AssertVillageIsFree();
    }

    /// <summary>The news come before everything else about the building; whoever has been inside meanwhile is not told at all.</summary>
    [Theory]
    [InlineData("clothes.store.site", "clothes.store", false)]
    [InlineData("clothes.store.site", "clothes.store", true)]
    [InlineData("dailytasks.site", "dailytasks.specialbuilding", false)]
    [InlineData("dailytasks.site", "", true)] // its window has another door
    [InlineData("resources.upgrade.site", "resources.upgrade", false)]
    [InlineData("resources.upgrade.site", "resources.upgrade", true)]
    public void What_is_finished_is_told_first_or_not_at_all(string site, string building, bool isQuick)
    {
        var news = Localization.Get($"TALK_{site.Replace('.', '_').ToUpperInvariant()}_1");
        PlaceBuilding(site);
        Live(125);
        Building(site).OnSelected();
        Game.Run(0.2f);
        var heard = new List<string>();
        for (var tenth = 0; tenth < 200; tenth++)
        {
            Game.Step(0.1f);
            if (isQuick && heard.Count == 0 && building.Length > 0) Building(building).OnSelected();
            else if (isQuick && heard.Count == 0) ((Button)InGameUIController.Instance.DailyTasksButton!.button).Click();
            if (Menu.MenuSystem.CurrentWindow is { } window)
            {
                heard.Add(window.ID);
                Game.Run(0.5f);
                Menu.MenuSystem.CloseAll();
            }
            foreach (var dialog in SayDialog.Shown)
            {
                heard.Add(dialog.StoryText.Text);
                dialog.Writer.OnNextLineEvent();
            }
        }
        if (isQuick) Assert.DoesNotContain(news, heard);
        else Assert.Equal(news, heard[0]);
    }

    [Fact]
    public void Nobody_tells_that_something_is_being_built_when_it_is_finished()
    {
        var wishes = EssentialTasksController.Instance;
        var begun = wishes.EssentialTasksData.EssentialTasks.First(static t => t.constructionBuilding?.ID == "clothes.store.site");
        PlaceBuilding("clothes.store.site");
        using (GameStates.Enter(GameState.Modal, MainScene))
        {
            wishes.ExecuteFinalFlowchart(begun.endFlowchartPrefab);
            Live(125);
            Building("clothes.store.site").OnSelected();
        }
        Game.RunUntil(static () => SayDialog.IsAnyShown, limit: 20);
        Assert.Equal(Localization.Get("TALK_CLOTHES_STORE_SITE_1"), SayDialog.Shown.First().StoryText.Text);
    }
}
