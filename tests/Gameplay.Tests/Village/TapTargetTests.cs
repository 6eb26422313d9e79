namespace Fernhallow.Tests;

/// <summary>A tap beside a thing, on what belongs to it, is meant for the thing.</summary>
public sealed class TapTargetTests : VillageGame
{
    public TapTargetTests() => Game.Run(3); // until the leaves of the beginning are gone

    [Fact]
    public void The_word_below_a_round_button_presses_it()
    {
        TapWord(InGameUIController.Instance.BuildingStoreButton!.Owner);
        Assert.Equal(WindowIDs.BUILDING_STORE_WINDOW_ID, Menu.MenuSystem.CurrentWindow?.ID);
        foreach (var window in (string[])[WindowIDs.SETTINGS_WINDOW_ID, WindowIDs.CONSTELLATIONS_WINDOW_ID])
        {
            TapWord(Show<MenuUI>(WindowIDs.MENU_WINDOW_ID).Entries.First(e => e.Window == window).Cell);
            Assert.Equal(window, Menu.MenuSystem.CurrentWindow?.ID);
        }
    }

    [Fact]
    public void So_does_the_badge_that_hangs_out_of_it()
    {
        var store = InGameUIController.Instance.BuildingStoreButton!;
        store.SetNewNotification(true);
        store._BouncingEffect.DeactivateBounciness();
        Game.Run(0.5f);
        var badge = store._NewBuildingNotification.Transform;
        Tap(badge.ToScreen(badge.Bounds.Center + 0.3f * badge.Bounds.Size));
        Assert.Equal(WindowIDs.BUILDING_STORE_WINDOW_ID, Menu.MenuSystem.CurrentWindow?.ID);
    }

    [Fact]
    public void No_goods_are_in_nobodys_way() => Assert.Empty(EventSystem.HitsAt(new Vector2(Screen.Width / 2, 144)));

    [Fact]
    public void Goods_that_have_only_just_come_wobble_and_are_sold_by_the_next_tap()
    {
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.RunUntil(static () => Scenes.Find<ResourceBarObjectUI>() != null);
        Game.Run(0.15f);
        var (card, place) = (Scenes.Find<ResourceBarObjectUI>()!, Scenes.Find<ResourceBarObjectUI>()!.Owner.Transform);
        Tap(place.ToScreen(place.Bounds.Center));
        Assert.True(!card.Clicked && place.Angle != 0);
        Game.Run(0.4f);
        Assert.Equal(0, place.Angle, 0.01f);
        Tap(place.ToScreen(place.Bounds.Center));
        Assert.True(card.Clicked);
    }

    [Fact]
    public void The_clock_over_a_building_belongs_to_it()
    {
        const string site = "clothes.store.site";
        PlaceBuilding(site);
        var (clock, body) = (Building(site).Owner.Part("Signs/Countdown"), Building(site).Owner.Get<BuildingView>()!.Body);
        Assert.Equal(0, body.Transform.Angle);
        Tap(clock.Transform.ToScreen(clock.Transform.Bounds.Center));
        Assert.NotEqual(0, body.Transform.Angle);
    }

    [Fact]
    public void A_clock_leaves_the_houses_around_its_own_free()
    {
        PlaceBuilding(BuildingIds.GemMine, new Vector3Int(0, -3));
        PlaceBuilding(BuildingIds.NoticeBoard, new Vector3Int(1, -3)); // behind it, to the right
        Game.Run(1);
        Game.SaveScreenshot("clock");
        var (clock, board) = (Building(BuildingIds.GemMine).Owner.Part("Signs/Countdown"), Building(BuildingIds.NoticeBoard));
        Assert.True(clock.ActiveInScene);
        var box = clock.Transform.Bounds.Transform(clock.Transform.LocalToWorld);
        var points = Enumerable.Range(0, 20).Select(i => new Vector2(box.Min.X + (i + 0.5f) / 20 * box.Width, box.Center.Y));
        Assert.InRange(points.Count(p => board.Owner.Get<BuildingView>()!.StandingSprites.Any(s => s.IsOpaqueAt(p))), 0, 2); // its edge
    }

    [Fact]
    public void A_building_that_stands_already_answers_in_the_store()
    {
        PlaceBuilding("lumberjack.building");
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        store.TaskBuldingsStoreTab.MoveScrollToBuilding(BuildingDataOf("lumberjack.building")); // it stands at the end
        Game.Run(1);
        var card = store.BuyButtons.First(static b => b.buttonState == BuildingBuyButtonState.BoughtMaxTimes).Owner.Transform;
        Tap(card.ToScreen(card.Bounds.Center));
        Assert.NotEqual(0, card.Angle);
    }

    [Fact]
    public void Closed_land_points_to_its_price()
    {
        var sign = Scenes.FindAll<AreaSign>().First(static s => s.Owner.Transform.Scale == Vector2.One);
        CameraController.instance.SetStaticPosition(sign.Owner.Position);
        Game.Run(0.2f);
        var land =
            sign.Area.MyAreaGridTiles.MinBy(t => Vector2.Distance(t.CenterWorldPosition, sign.Owner.Position + new Vector2(1.5f, 0)))!;
        Tap(Camera.Main!.ToScreen(land.CenterWorldPosition));
        Assert.NotEqual(0, sign.Owner.Transform.Angle);
        Assert.Null(Menu.MenuSystem.CurrentWindow);
    }

    [Fact]
    public void Before_the_camera_things_answer_but_nothing_opens()
    {
        PlaceBuilding(BuildingIds.ClothesStore);
        Game.Run(1);
        Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID);
        var store = Building(BuildingIds.ClothesStore).Owner;
        CameraController.instance.SetStaticPosition(store.Position);
        Game.Run(1);
        Tap(Camera.Main!.ToScreen(store.Position + new Vector2(0, 0.3f)));
        Assert.NotEqual(0, store.Get<BuildingView>()!.Body.Transform.Angle);
        Game.Run(1);
        Assert.Equal(WindowIDs.SCREENSHOT_WINDOW_ID, Menu.MenuSystem.CurrentWindow?.ID);
    }

    private void TapWord(SceneObject button)
    {
        var word = button.GetBelow<Label>().First(static l => l.Owner.Name == "Caption").Owner.Transform;
        Tap(word.ToScreen(word.Bounds.Center));
    }

    private void Tap(Vector2 at)
    {
        Game.Tap(at);
        Game.Run(0.1f);
    }
}
