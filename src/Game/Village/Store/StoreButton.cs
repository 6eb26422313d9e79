namespace Fernhallow.Village;

/// <summary>The way into the building store, in the corner of the screen.</summary>
internal static class StoreButton
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        var badge = Ui.Badge("!").Hidden();
        var jelly = new BouncingJelly
        {
            bounceHeight = 9,
            bounceDuration = 0.5f,
            SquashScale = new Vector2(1.02f, 0.97f),
            StretchScale = new Vector2(0.98f, 1.04f),
        };
        hud.BuildingStoreButton = new BuildingStoreButton { _NewBuildingNotification = badge, _BouncingEffect = jelly };
        hud.StoreButton = new UITutorialButton { buttonTutorialState = ButtonTutorialState.SetActive, NeededTutorialKey = TutorialKeys.CleanVado };
        return Ui.RoundButton("icon-store", Ui.Key("Hud_Store"), hud.BuildingStoreButton.OnClick, RectLayout.At(1, 0, 0, 0, -34, 39))
            .Holding(badge)
            .With(hud.BuildingStoreButton, jelly, hud.StoreButton);
    }
}
