/*
 * Creates the store button's components, stores two of them in the HUD and returns the framed
 * button. BuildingStoreButton must be set first, because its click handler and its frame are used
 * further down.
 */
namespace Fernhallow;

/// <summary>Builds the button in the corner of the screen that opens the building store.</summary>
internal static class StoreButton
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        hud.BuildingStoreButton = new BuildingStoreButton();
        hud.StoreButton = new UITutorialButton
        {
            buttonTutorialState = ButtonTutorialState.SetActive,
            NeededTutorialKey = TutorialKeys.CleanVado,
        };
        var guided = new ClickButtonBuildingsTutorial { EndsStep = static s => s.isStoreMask };
        var button = Ui.RoundButton("icon-store", Ui.Key("Hud_Store"), hud.BuildingStoreButton.OnClick, RectLayout.Center(0, 0))
            .With(hud.BuildingStoreButton, hud.StoreButton, guided);
        // The tutorial component gets the same clicks as a second handler.
        button.Button().Clicked += guided.OnClickedBuildingTutorial;
        return hud.BuildingStoreButton.Frame("Store", RectLayout.At(1, 0, 128, 136, -34, 39), button);
    }
}
