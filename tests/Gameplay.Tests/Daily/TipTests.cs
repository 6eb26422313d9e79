/*
 * Tests when the village shows a tip and when it holds one back. The save of these tests marks all
 * tips as shown, so a test that waits for a tip first stores empty tip data and restarts the game.
 * Some tests ask CanShowGameplayTip directly, while others let the time of a session pass and look
 * at the window. The long runs use frames of 0.1 seconds.
 */
namespace Fernhallow.Tests;

public sealed class TipTests() : SettledVillage(3)
{
    [Fact]
    public void A_tip_waits_until_a_new_neighbour_has_introduced_itself()
    {
        PlaceBuilding("honey.building");
        var house = Building("honey.building");
        Game.RunUntil(house.CanUnlockCharacter);
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        // The session gets old during the story state, which holds tips back. A tip could
        // therefore come as soon as the state ends, just when the neighbour arrives.
        using (GameStates.Enter(GameState.Story, Menu)) Game.Run(140, frame: 0.1f);
        Building("honey.building").BuildingUIController!._CharacterToGiveIcon!.Button().Click();
        Game.Run(20);
        var arrival = (CharacterBFD_UI)Menu.GetWindowByID(WindowIDs.CHARACTER_BFD_WINDOW_ID)!;
        // Closing the arrival window leads to the dialogue. The tip must not slip in between the
        // two.
        arrival.OnTapExit();
        Game.RunUntil(static () => GameStates.Is(GameState.Story));
        Assert.False(GameplayTipsManager.Instance!.ShowedTip);
    }

    [Fact]
    public void The_tip_about_upgrades_is_not_shown_after_the_first_upgrade()
    {
        Game.Run(20);
        // The copy needs no buildings and no waiting time, so the upgrade is what changes the
        // result from true to false. The manager's own tip keeps its limits.
        var tip = GameplayTipsManager.Instance!.GetTipDataByID("upgrade")! with { minBuildings = 0, minSessionSeconds = 0 };
        Assert.True(GameplayTipsManager.CanShowGameplayTip(tip));
        var resources = ResourcesManager.Instance!;
        resources.UpgradeResource(resources.SavedData.ResourceUpgradeList[0].ResourceID);
        Assert.False(GameplayTipsManager.CanShowGameplayTip(tip));
    }

    [Fact]
    public void The_tip_about_waiting_times_appears_after_the_first_harvest_with_a_long_wait()
    {
        var tip = GameplayTipsManager.Instance!.GetTipDataByID("tree")! with { minSessionSeconds = 0 };
        Assert.Equal("tree", GameplayTipsManager.Instance.gameplayTips[0].tipId);
        PlaceBuilding("carrots.specialbuilding");
        var farm = Building("carrots.specialbuilding").Owner.Get<SpecialBuildingHarvestable>()!;
        Game.Run(3);
        farm.Claim(); // sows carrots
        Game.Run(3);
        // Claim was called once, but it has only sown the carrots. The tip needs a harvest.
        Assert.False(GameplayTipsManager.CanShowGameplayTip(tip));
        Game.Clock.Advance(TimeSpan.FromMinutes(2));
        Game.RunUntil(() => farm.CurrentState == HarvBuildingState.ReadyToClaim);
        farm.Claim();
        // The result may take some frames to change after the harvest, so the test waits for it.
        Game.RunUntil(() => GameplayTipsManager.CanShowGameplayTip(tip));
    }

    [Fact]
    public void Only_one_tip_is_shown_in_a_session_and_never_during_a_dialogue()
    {
        Game.Run(150, frame: 0.1f);
        Assert.False(Menu.IsShowingAnyWindow()); // no tip is shown, because all tips are marked as shown in the save of these tests
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        var window = (GameplayTipUI)Menu.GetWindowByID(WindowIDs.GAMEPLAY_TIP_WINDOW_ID)!;
        using (GameStates.Enter(GameState.Story, window)) Game.Run(140, frame: 0.1f);
        Assert.False(Menu.IsShowingAnyWindow()); // the dialogue is still open
        // The dialogue has ended and the session is old enough by now, so the tip must appear
        // within 16 seconds.
        Game.Run(16);
        Assert.True(Menu.IsWindowShowing(window.ID));
        Assert.Equal(Localization.Get("Tip_Move"), window.MessageText.Text);
        Assert.True(window.Owl.Screen.Owner.ActiveInScene); // the owl must also appear when there was no dialogue before
        Game.SaveScreenshot("tip"); // the first screenshot draws the speaker's image, the second one shows it
        Game.Run(0.1f);
        Game.SaveScreenshot("tip");
        Menu.GoBack();
        // Another minute passes after the tip was closed, and no second one may follow.
        Game.Run(60);
        Assert.False(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void A_tip_opens_in_a_pause_between_taps_and_ignores_a_late_tap_on_its_button()
    {
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        var window = (GameplayTipUI)Menu.GetWindowByID(WindowIDs.GAMEPLAY_TIP_WINDOW_ID)!;
        for (var i = 0; i < 290; i++) // taps quickly, with a pause now and then
        {
            Game.Tap(new Vector2(960, 1060));
            // After nineteen short waits of 0.45 seconds comes one of 4 seconds. One round of
            // twenty taps takes 12.55 seconds, so all 290 taps take about three minutes.
            Game.Run(i % 20 == 19 ? 4 : 0.45f);
            if (Menu.IsWindowShowing(window.ID)) break;
            // The last round, with i at 289, fails here if the tip still hasn't opened.
            Assert.InRange(i, 0, 288);
        }
        // The time since the last tap is longer than the 0.45 seconds between quick taps, so the
        // tip must have opened in a long pause.
        Assert.True(Time.RealSeconds - Touches.LastTime > 0.8f);
        Menu.GoBack();
        Game.Run(5);
        Menu.ShowWindow(window, hideOtherWindows: true); // opens the tip without waiting for a pause
        Game.Run(0.75f);
        var thanks = window.Owner.GetBelow<Button>().Last();
        var place = thanks.Owner.Transform.ToScreen(thanks.Owner.Transform.Bounds.Center);
        // This tap comes 0.75 seconds after the tip was opened and must not close it. The next one
        // comes at about 1.45 seconds and must close it.
        Game.Tap(place);
        Assert.True(Menu.IsWindowShowing(window.ID));
        Game.Run(0.1f);
        Assert.NotEqual(0, thanks.Owner.Transform.Angle); // the button wiggles, as it ignores taps in the first moment
        Game.Run(0.6f);
        Game.Tap(place);
        Assert.False(Menu.IsWindowShowing(window.ID));
    }

    [Fact]
    public void After_a_new_area_opens_the_hint_about_moving_houses_is_shown_instead_of_the_tip()
    {
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        GridAreas_StateController.Instance.UnlockArea("Area_04", showTransition: false, null);
        var hint = Scenes.The<PassingHint>()!.Board;
        Game.RunUntil(() => hint.textDialogue.Text == Localization.Get("Hint_Moving"), limit: 60);
        Game.Run(150, frame: 0.1f);
        // The tip must be in the saved list with no showing counted, so the hint has not used it
        // up.
        Assert.Contains(SaveManager.GetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData())!.tipsSaveData,
            static t => t is { tipId: "move", shownTimes: 0 });
        Assert.NotEqual("move", GameplayTipsManager.Instance!.Current?.tipId);
    }

    [Fact]
    public void The_tip_about_moving_houses_is_not_shown_after_a_move()
    {
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Restart();
        Game.Run(5);
        // The house is picked up and confirmed without choosing another place, and this already
        // counts as a move.
        Building("mushroom.building").EnterBuildingMode(true);
        Game.Run(0.5f);
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        Game.Run(5);
        // The tip must stay away in a new session too, so the move has to be remembered in the
        // save.
        Restart();
        Game.Run(160, frame: 0.1f);
        // The check also passes if there is no current tip at all.
        Assert.NotEqual("move", GameplayTipsManager.Instance!.Current?.tipId);
    }
}
