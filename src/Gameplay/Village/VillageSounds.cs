namespace Fernhallow;

/// <summary>Plays the sounds for events in the village and for the player's actions there.</summary>
public sealed class VillageSounds : Component
{
    /// <summary>
    /// Subscribes to the wardrobe's events as soon as the object is created, because a new player begins in the wardrobe.
    /// </summary>
    protected override void OnCreated()
    {
        Listen(static () => CharCustomatizationUI.OnWindowOpen += EnterWardrobe,
            static () => CharCustomatizationUI.OnWindowOpen -= EnterWardrobe);
        Listen(static () => CharCustomatizationUI.OnWindowClose += LeaveWardrobe,
            static () => CharCustomatizationUI.OnWindowClose -= LeaveWardrobe);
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

    /// <summary>Plays a special sound when goods reach their highest level. The other levels have no special sound.</summary>
    private static void OnResource(string id)
    {
        if (ResourcesManager.Instance is { } resources && resources.IsAtLastLevel(id))
            Zelt.AudioManager?.PlaySoundOneShotByName("LevelUp_SFX_UI");
    }

    private static void OnPictureTaken() => Zelt.AudioManager?.PlaySoundOneShotByName("Shutter_SFX_UI");

    private static void EnterWardrobe() => DayNightController.PlayRoomMusic("Music_Tiptoe");

    /// <summary>
    /// Ends the music of the wardrobe. The music goes on if the wardrobe will open again by itself, for example after the player has closed
    /// a store.
    /// </summary>
    private static void LeaveWardrobe()
    {
        var menu = MenuController.Instance;
        if (menu.GetWindowByID(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) is not { } mirror || !menu.MenuSystem.IsQueuedWindow(mirror))
            DayNightController.LeaveRoom();
    }
}
