namespace Fernhallow;

/// <summary>Lets the player hear what happens in the village, and what the own hand does there.</summary>
public sealed class VillageSounds : Component
{
    /// <summary>Who plays for the first time begins in the wardrobe, at once.</summary>
    protected override void OnCreated()
    {
        Listen(static () => CharCustomatizationUI.OnWindowOpen += PlaySoftly,
            static () => CharCustomatizationUI.OnWindowOpen -= PlaySoftly);
        Listen(static () => CharCustomatizationUI.OnWindowClose += ComeBack,
            static () => CharCustomatizationUI.OnWindowClose -= ComeBack);
    }

    protected override void OnStarted()
    {
        Listen(() => BuildingObject.OnBuildingIsPlacingGlobal += OnHeld, () => BuildingObject.OnBuildingIsPlacingGlobal -= OnHeld);
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnPlaced, () => BuildingObject.OnBuildingPlacedGlobal -= OnPlaced);
        Listen(PlaceableObjects_Builder.Instance, b => b.OnCancelPlacing += OnCancelled, b => b.OnCancelPlacing -= OnCancelled);
        Listen(() => ResourcesManager.OnResourceUpdate += OnResource, () => ResourcesManager.OnResourceUpdate -= OnResource);
        Listen(() => ScreenshotUI.OnScreenshotTaken += OnPictureTaken, () => ScreenshotUI.OnScreenshotTaken -= OnPictureTaken);
    }

    private static void OnHeld(BuildingObject building, PlacingObjectState state)
    {
        if (state == PlacingObjectState.Confirming) Zelt.AudioManager?.PlaySoundOneShotByName("Pick_SFX_Gameplay");
    }

    private static void OnPlaced(BuildingObject building, PlacingType type)
    {
        if (type == PlacingType.ByMoving) Zelt.AudioManager?.PlaySoundOneShotByName("Place_SFX_Gameplay");
        else if (type == PlacingType.ByPlacingFirstTime) Zelt.AudioManager?.PlaySoundOneShotByName("Buy_SFX_UI");
    }

    private static void OnCancelled() => Zelt.AudioManager?.PlaySoundOneShotByName("Cancel_SFX_Gameplay");

    /// <summary>Only the last level deserves a flourish; the others have their own small sound.</summary>
    private static void OnResource(string id)
    {
        if (ResourcesManager.Instance is { } resources && resources.IsAtLastLevel(id))
            Zelt.AudioManager?.PlaySoundOneShotByName("LevelUp_SFX_UI");
    }

    private static void OnPictureTaken() => Zelt.AudioManager?.PlaySoundOneShotByName("Shutter_SFX_UI");

    private static void PlaySoftly() => DayNightController.PlayRoomMusic("Windows", "Music_Tiptoe");

    /// <summary>Who only opens what was bought is back before the mirror in a moment.</summary>
    private static void ComeBack()
    {
        var menu = MenuController.Instance;
        if (menu.GetWindowByID(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) is not { } mirror || !menu.MenuSystem.IsQueuedWindow(mirror))
            DayNightController.LeaveRoom();
    }
}
