/*
 * Puts together the store button with its badge, its highlight and its bounce, and leaves its
 * controllers on the HUD for other code to reach. Badge and highlight start hidden and are handed
 * to the BuildingStoreButton. That controller must exist before the round button is made, because
 * its OnClick becomes the button's action.
 */
namespace Fernhallow.Village;

/// <summary>The way into the building store, in the corner of the screen.</summary>
internal static class StoreButton
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        var badge = Ui.Badge("!").Hidden();
        // At 144 by 152 the ring is 16 larger each way than the area of 128 by 136 below, so it
        // reaches 8 past each edge.
        var ring = Ui.Picture("ui-round-button", RectLayout.Center(144, 152));
        ring.Get<Image>()!.Effects = new Effects { { Effects.Flash, 1 } }; // its white shape, which looks out all around
        var light = Ui.Area("Highlight", RectLayout.Center(250, 250), Ui.Picture("fx-glow", RectLayout.Fill()), ring).Hidden();
        var jelly = new BouncingJelly
        {
            bounceHeight = 9,
            bounceDuration = 0.5f,
            SquashScale = new Vector2(1.02f, 0.97f),
            StretchScale = new Vector2(0.98f, 1.04f),
        };
        hud.BuildingStoreButton = new BuildingStoreButton
        {
            _NewBuildingNotification = badge,
            _OutlineImage = light,
            _BouncingEffect = jelly,
        };
        hud.StoreButton = new UITutorialButton
        {
            buttonTutorialState = ButtonTutorialState.SetActive,
            NeededTutorialKey = TutorialKeys.CleanVado,
        };
        var guided = new ClickButtonBuildingsTutorial { Ends = static s => s.isStoreMask };
        var button = Ui.RoundButton("icon-store", Ui.Key("Hud_Store"), hud.BuildingStoreButton.OnClick, RectLayout.Center(0, 0))
            .Holding(badge)
            .With(hud.BuildingStoreButton, hud.StoreButton, guided);
        button.Button().Clicked += guided.OnClickedBuildingTutorial;
        // The bounce sits on the whole area, so that highlight and button move together.
        return Ui.Area("Store", RectLayout.At(1, 0, 128, 136, -34, 39), light, button).With(jelly);
    }
}
