namespace Fernhallow.Tests;

public sealed class TipTests() : SettledVillage(3)
{
    [Fact]
    public void A_tip_waits_until_a_new_neighbour_has_said_hello()
    {
        PlaceBuilding("honey.building");
        var house = Building("honey.building");
        Game.RunUntil(house.CanUnlockCharacter);
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        using (GameStates.Enter(GameState.Story, Menu)) Game.Run(140, frame: 0.1f);
        Building("honey.building").BuildingUIController!._CharacterToGiveIcon!.Button().Click();
        Game.Run(20);
        var arrival = (CharacterBFD_UI)Menu.GetWindowByID(WindowIDs.CHARACTER_BFD_WINDOW_ID)!;
        arrival.OnTapExit();
        Game.RunUntil(static () => GameStates.Is(GameState.Story));
        Assert.False(GameplayTipsManager.Instance!.ShowedTip);
    }

    [Fact]
    public void Nobody_is_told_that_wood_can_get_better_who_has_made_it_so()
    {
        Game.Run(20);
        var tip = GameplayTipsManager.Instance!.GetTipDataByID("upgrade")! with { minBuildings = 0, minSessionSeconds = 0 };
        Assert.True(GameplayTipsManager.CanShowGameplayTip(tip));
        var resources = ResourcesManager.Instance!;
        resources.UpgradeResource(resources.SavedData.ResourceUpgradeList[0].ResourceID);
        Assert.False(GameplayTipsManager.CanShowGameplayTip(tip));
    }

    [Fact]
    public void The_owl_speaks_of_longer_waits_as_soon_as_the_farm_takes_one()
    {
        var tip = GameplayTipsManager.Instance!.GetTipDataByID("tree")! with { minSessionSeconds = 0 };
        Assert.Equal("tree", GameplayTipsManager.Instance.gameplayTips[0].tipId);
        PlaceBuilding("carrots.specialbuilding");
        var farm = Building("carrots.specialbuilding").Owner.Get<SpecialBuildingHarvestable>()!;
        Game.Run(3);
        farm.Claim(); // sows it
        Game.Run(3);
        Assert.False(GameplayTipsManager.CanShowGameplayTip(tip));
        Game.Clock.Advance(TimeSpan.FromMinutes(2));
        Game.RunUntil(() => farm.CurrentState == HarvBuildingState.ReadyToClaim);
        farm.Claim();
        Game.RunUntil(() => GameplayTipsManager.CanShowGameplayTip(tip));
    }

    [Fact]
    public void A_tip_comes_once_when_the_village_is_large_enough_and_no_second_one_that_day()
    {
        Game.Run(150, frame: 0.1f);
        Assert.False(Menu.IsShowingAnyWindow()); // all were given before
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        var window = (GameplayTipUI)Menu.GetWindowByID(WindowIDs.GAMEPLAY_TIP_WINDOW_ID)!;
        using (GameStates.Enter(GameState.Story, window)) Game.Run(140, frame: 0.1f);
        Assert.False(Menu.IsShowingAnyWindow()); // it doesn't interrupt a talk
        Game.Run(16);
        Assert.True(Menu.IsWindowShowing(window.ID));
        Assert.Equal(Localization.Get("Tip_Move"), window.MessageText.Text);
        Assert.True(window.Owl.Screen.Owner.ActiveInScene); // also when nobody has talked yet
        Game.SaveScreenshot("tip"); // films the speaker
        Game.Run(0.1f);
        Game.SaveScreenshot("tip");
        Menu.GoBack();
        Game.Run(60);
        Assert.False(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void A_tip_waits_for_the_hands_and_takes_no_tap_that_was_meant_for_the_village()
    {
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        var window = (GameplayTipUI)Menu.GetWindowByID(WindowIDs.GAMEPLAY_TIP_WINDOW_ID)!;
        for (var i = 0; i < 290; i++) // quick hands, with a pause now and then
        {
            Game.Tap(new Vector2(960, 1060));
            Game.Run(i % 20 == 19 ? 4 : 0.45f);
            if (Menu.IsWindowShowing(window.ID)) break;
            Assert.InRange(i, 0, 288);
        }
        Assert.True(Time.RealSeconds - Touches.LastTime > 0.8f);
        Menu.GoBack();
        Game.Run(5);
        Menu.ShowWindow(window, hideOtherWindows: true); // nobody has asked
        Game.Run(0.75f);
        var thanks = window.Owner.GetBelow<Button>().Last();
        var place = thanks.Owner.Transform.ToScreen(thanks.Owner.Transform.Bounds.Center);
        Game.Tap(place);
        Assert.True(Menu.IsWindowShowing(window.ID));
        Game.Run(0.1f);
        Assert.NotEqual(0, thanks.Owner.Transform.Angle); // it shakes its head
        Game.Run(0.6f);
        Game.Tap(place);
        Assert.False(Menu.IsWindowShowing(window.ID));
    }

    [Fact]
    public void Who_has_cleared_some_wood_hears_at_once_how_houses_get_there_and_not_again_from_the_owl()
    {
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        GridAreas_StateController.Instance.UnlockArea("Area_04", showTransition: false, null);
        var hint = Scenes.The<PassingHint>()!.Board;
        Game.RunUntil(() => hint.textDialogue.Text == Localization.Get("Hint_Moving"), limit: 60);
        Game.Run(150, frame: 0.1f);
        Assert.Contains(SaveManager.GetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData())!.tipsSaveData,
            static t => t is { tipId: "move", shownTimes: 0 });
        Assert.NotEqual("move", GameplayTipsManager.Instance!.Current?.tipId);
    }

    [Fact]
    public void Nobody_is_told_that_houses_can_be_moved_who_has_moved_one()
    {
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        Game.Run(5);
        Building("mushroom.building").EnterBuildingMode(true);
        Game.Run(0.5f);
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        Game.Run(5);
        Restart();
        Game.Run(160, frame: 0.1f);
        Assert.NotEqual("move", GameplayTipsManager.Instance!.Current?.tipId);
    }
}
