/*
 * Shows the village button that opens the clothes store window, and a badge on it while box claims
 * remain. Compose builds the button and its badge hidden; OnStarted then subscribes to what can
 * change them. Show decides on the button from the tutorial and the placed buildings, and
 * ShowClaims decides on the badge from the store's count, so the two are updated independently.
 */
using Fernhallow.Tutorials;
using Fernhallow.Village;

namespace Fernhallow.Wardrobe;

/// <summary>
/// The way into the clothes store, over the village: there as soon as the store stands and has explained itself. Its badge tells that a box
/// can be opened for a film.
/// </summary>
public sealed class ClothesStoreButton : Component
{
    private const string Building = "clothes.store";

    public required SceneObject Button { get; init; }
    public required SceneObject _NewBuildingNotification { get; init; }

    private static StoreClothesController Store => StoreClothesController.Instance;

    internal static SceneObject Compose(InGameUIController hud)
    {
        var badge = Ui.Badge("!").Hidden();
        var button = Ui.RoundButton("icon-clothes", Ui.Key("Hud_Clothes"), Open, RectLayout.Center(0, 0)).Holding(badge);
        hud.ClothesStoreButton = new UITutorialButton { button = button.Button() }; // lessons lock it; whether it is seen is told here
        return Ui.Area("Clothes", RectLayout.At(1, 0, 128, 136, -200, 39), button.Hidden())
            .With(new ClothesStoreButton { Button = button, _NewBuildingNotification = badge }, hud.ClothesStoreButton);
    }

    protected override void OnStarted()
    {
        Listen(MainSceneController.Instance, t => t.OnAddedPlacedBuilding += OnAddedPlacedBuilding,
            t => t.OnAddedPlacedBuilding -= OnAddedPlacedBuilding);
        // There may be no tutorial controller in the scene, hence OrNull.
        Listen(ClothingTutorialController.Instance.OrNull(), t => t.OnTutorialFinishedEvent += OnTutorialFinished,
            t => t.OnTutorialFinishedEvent -= OnTutorialFinished);
        MainSceneController.WhenReady(this, Show);
        // The count is read after the store has loaded. It is shown once by hand, so that the
        // badge doesn't have to wait for the next change.
        Store.Loaded.WhenDone(this, () =>
        {
            Listen(Store, s => s.OnUpdateClotheBoxRemainingClaims += ShowClaims, s => s.OnUpdateClotheBoxRemainingClaims -= ShowClaims);
            ShowClaims(Store.TotalRemainingClaims);
        });
    }

    private static void Open() => MenuController.Instance.ShowWindow(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, hideOtherWindows: true);

    private void OnAddedPlacedBuilding(BuildingObject building, PlacingType placingType) => Show();

    private void OnTutorialFinished(bool hasFinished) => Show();

    /// <summary>
    /// Both conditions are checked anew on each event, so it doesn't matter whether the building or
    /// the end of the lesson comes first. Without a scene controller the comparison with true fails
    /// and the button stays hidden.
    /// </summary>
    private void Show() => Button.Active = FeatureTutorials.IsClothingTutorialFinished
        && MainSceneController.Instance?.GetPlacedBuildingById(Building, out _) == true;

    private void ShowClaims(int claims) => _NewBuildingNotification.Active = claims > 0;
}
