/*
 * Checks where taps land in the village and on its controls. A typical test brings up a button,
 * sign or building, turns a point of its bounds into a screen point, taps there and looks for the
 * effect. That effect is either the ID of the current window or a transform angle other than zero,
 * as tapped objects wiggle. A wiggle is short, so the private Tap runs only 0.1 seconds before the
 * caller asserts. Two tests tap nothing and query hits or opaque sprites instead.
 */
namespace Fernhallow.Tests;

/// <summary>Tests that taps also reach a control or object on the parts that belong to it, such as its caption or its badge.</summary>
public sealed class TapTargetTests : VillageGame
{
    public TapTargetTests() => Game.Run(3); // waits for the end of the leaf transition

    [Fact]
    public void A_tap_on_the_caption_of_a_round_button_presses_the_button()
    {
        TapCaption(InGameUIController.Instance.BuildingStoreButton!.Owner);
        Assert.Equal(WindowIDs.BUILDING_STORE_WINDOW_ID, Menu.MenuSystem.CurrentWindow?.ID);
        // The menu is shown again in each pass, because the tap of the pass before has made
        // another window current.
        foreach (var window in (string[])[WindowIDs.SETTINGS_WINDOW_ID, WindowIDs.CONSTELLATIONS_WINDOW_ID])
        {
            TapCaption(Show<MenuUI>(WindowIDs.MENU_WINDOW_ID).Entries.First(e => e.Window == window).Cell);
            Assert.Equal(window, Menu.MenuSystem.CurrentWindow?.ID);
        }
    }

    [Fact]
    public void A_tap_on_the_badge_of_a_round_button_presses_the_button()
    {
        var store = InGameUIController.Instance.BuildingStoreButton!;
        store.SetNewNotification(true);
        // The bounce is stopped and half a second passes before the bounds are read, so that the
        // point isn't taken from a moving badge.
        store._BouncingEffect.DeactivateBounciness();
        Game.Run(0.5f);
        var badge = store._NewBuildingNotification.Transform;
        // The point lies at 80% of the badge's width and height, well off its centre: on a badge
        // 40 wide it is 20 + 12 = 32 from the edge.
        Tap(badge.ToScreen(badge.Bounds.Center + 0.3f * badge.Bounds.Size));
        Assert.Equal(WindowIDs.BUILDING_STORE_WINDOW_ID, Menu.MenuSystem.CurrentWindow?.ID);
    }

    [Fact]
    public void The_empty_bar_for_goods_takes_no_taps() => Assert.Empty(EventSystem.HitsAt(new Vector2(Screen.Width / 2, 144)));

    [Fact]
    public void Goods_that_have_just_arrived_only_wiggle_and_the_next_tap_sells_them()
    {
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.RunUntil(static () => Scenes.Find<ResourceBarObjectUI>() != null);
        // The first tap comes this soon after the card has appeared, so it may only turn the card.
        // The wiggle must have ended after a further half second, and then the same tap sells.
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
    public void A_tap_on_the_countdown_of_a_building_reaches_the_building()
    {
        const string site = "clothes.store.site";
        PlaceBuilding(site);
        var (clock, body) = (Building(site).Owner.Part("Signs/Countdown"), Building(site).Owner.Get<BuildingView>()!.Body);
        // The angle must be zero beforehand, or the last assertion would prove nothing about the
        // tap.
        Assert.Equal(0, body.Transform.Angle);
        Tap(clock.Transform.ToScreen(clock.Transform.Bounds.Center));
        Assert.NotEqual(0, body.Transform.Angle);
    }

    [Fact]
    public void The_countdown_of_a_building_does_not_cover_other_buildings()
    {
        PlaceBuilding(BuildingIds.GemMine, new Vector3Int(0, -3));
        PlaceBuilding(BuildingIds.NoticeBoard, new Vector3Int(1, -3)); // the notice board stands behind the mine, to the right
        Game.Run(1);
        Game.SaveScreenshot("clock");
        var (clock, board) = (Building(BuildingIds.GemMine).Owner.Part("Signs/Countdown"), Building(BuildingIds.NoticeBoard));
        Assert.True(clock.ActiveInScene);
        var bounds = clock.Transform.Bounds.Transform(clock.Transform.LocalToWorld);
        // Takes the middles of 20 equal slices along the countdown's centre line. With a width of
        // 2 they run from 0.05 to 1.95, so the two permitted hits are a tenth of the width.
        var points = Enumerable.Range(0, 20).Select(i => new Vector2(bounds.Min.X + (i + 0.5f) / 20 * bounds.Width, bounds.Center.Y));
        // the countdown may cover at most the edge of the notice board
        Assert.InRange(points.Count(p => board.Owner.Get<BuildingView>()!.StandingSprites.Any(s => s.IsOpaqueAt(p))), 0, 2);
    }

    [Fact]
    public void The_card_of_a_building_that_is_sold_out_wiggles_after_a_tap()
    {
        PlaceBuilding("lumberjack.building");
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        store.TaskBuldingsStoreTab.MoveScrollToBuilding(BuildingDataOf("lumberjack.building")); // the card is at the end of the list
        Game.Run(1);
        // First throws if no card is in this state, so this also checks that a single lumberjack
        // building uses up the limit.
        var card = store.BuyButtons.First(static b => b.buttonState == BuildingBuyButtonState.BoughtMaxTimes).Owner.Transform;
        Tap(card.ToScreen(card.Bounds.Center));
        Assert.NotEqual(0, card.Angle);
    }

    [Fact]
    public void A_tap_on_locked_land_shakes_the_sign_with_its_price()
    {
        var sign = Scenes.FindAll<AreaSign>().First(static s => s.Owner.Transform.Scale == Vector2.One);
        CameraController.instance.SetStaticPosition(sign.Owner.Position);
        Game.Run(0.2f);
        // Picks the tile nearest to a point 1.5 units right of the sign, so that the tap aims at
        // the land and not at the sign.
        var land =
            sign.Area.MyAreaGridTiles.MinBy(t => Vector2.Distance(t.CenterWorldPosition, sign.Owner.Position + new Vector2(1.5f, 0)))!;
        Tap(Camera.Main!.ToScreen(land.CenterWorldPosition));
        Assert.NotEqual(0, sign.Owner.Transform.Angle);
        Assert.Null(Menu.MenuSystem.CurrentWindow);
    }

    [Fact]
    public void In_photo_mode_buildings_move_after_a_tap_but_open_no_window()
    {
        PlaceBuilding(BuildingIds.ClothesStore);
        Game.Run(1);
        Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID);
        var store = Building(BuildingIds.ClothesStore).Owner;
        CameraController.instance.SetStaticPosition(store.Position);
        Game.Run(1);
        Tap(Camera.Main!.ToScreen(store.Position + new Vector2(0, 0.3f)));
        Assert.NotEqual(0, store.Get<BuildingView>()!.Body.Transform.Angle);
        // Waits another second, so that a window that opens late would also be noticed.
        Game.Run(1);
        Assert.Equal(WindowIDs.SCREENSHOT_WINDOW_ID, Menu.MenuSystem.CurrentWindow?.ID);
    }

    private void TapCaption(SceneObject button)
    {
        // Uses the bounds of the caption, not of the button, as the button's own centre would
        // prove nothing about the caption.
        var caption = button.GetBelow<Label>().First(static l => l.Owner.Name == "Caption").Owner.Transform;
        Tap(caption.ToScreen(caption.Bounds.Center));
    }

    private void Tap(Vector2 at)
    {
        Game.Tap(at);
        Game.Run(0.1f);
    }
}
