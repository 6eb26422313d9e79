namespace Fernhallow;

/// <summary>
/// Button over the village that opens the clothes store. It is visible when the store has been built and its tutorial has ended. A
/// notification appears when the player can open a box by watching an ad.
/// </summary>
public sealed class ClothesStoreButton : NoticeButton
{
    public required SceneObject Button { get; init; }

    private static StoreClothesController Store => StoreClothesController.Instance;

    internal static SceneObject Compose(InGameUIController hud)
    {
        var button = Ui.RoundButton("icon-clothes", Ui.Key("Hud_Clothes"), Open, RectLayout.Center(0, 0)).Hidden();
        // Tutorials only enable and disable the button. This class decides whether the button is visible.
        hud.ClothesStoreButton = new UITutorialButton { button = button.Button() };
        var storeButton = new ClothesStoreButton { Button = button };
        return storeButton.Frame("Clothes", RectLayout.At(1, 0, 128, 136, -200, 39), button).With(storeButton, hud.ClothesStoreButton);
    }

    protected override void OnStarted()
    {
        Listen(MainSceneController.Instance, t => t.OnAddedPlacedBuilding += OnAddedPlacedBuilding,
            t => t.OnAddedPlacedBuilding -= OnAddedPlacedBuilding);
        Listen(ClothingTutorialController.Instance.OrNull(), t => t.OnTutorialFinishedEvent += OnTutorialFinished,
            t => t.OnTutorialFinishedEvent -= OnTutorialFinished);
        MainSceneController.WhenReady(this, Show);
        Store.Loaded.Subscribe(this, () =>
        {
            Listen(Store, s => s.OnUpdateClotheBoxRemainingClaims += ShowClaims, s => s.OnUpdateClotheBoxRemainingClaims -= ShowClaims);
            ShowClaims(Store.TotalRemainingClaims);
        });
    }

    private static void Open() => MenuController.Instance.ShowWindow(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, hideOtherWindows: true);

    private void OnAddedPlacedBuilding(BuildingObject building, PlacingType placingType) => Show();

    private void OnTutorialFinished(bool hasFinished) => Show();

    private void Show()
    {
        Button.Active = FeatureTutorials.IsClothingTutorialFinished
            && MainSceneController.Instance?.GetPlacedBuildingById(BuildingIds.ClothesStore, out _) == true;
        ShowClaims(Store.TotalRemainingClaims);
    }

    private void ShowClaims(int claims) => SetNewNotification(Button.Active && claims > 0);
}
