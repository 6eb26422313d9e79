namespace Fernhallow;

/// <summary>Window of the wardrobe. A new player creates a figure in it before the village appears.</summary>
public sealed class CharCustomatizationUI : MenuWindow
{
    private const float IdleSeconds = 3;

    public static event Action? OnWindowOpen;
    public static event Action? OnWindowClose;
    public static event Action? OnTutorialLayoutActive;

    public required SceneObject MainLayout { get; init; }
    public required SceneObject TutorialLayout { get; init; }
    public required CharCustomizeTab MainLayoutCharCustomizeTab { get; init; }
    public required CharacterRenderController MainLayoutCharRenderController { get; init; }

    /// <summary>Button that closes the window. It is hidden until the player has created a figure.</summary>
    public required SceneObject CloseButton { get; init; }

    /// <summary>Button that opens the style store. It is visible when the store has been built.</summary>
    public required SceneObject ToLooksStore { get; init; }
    public required LooksStoreUI LooksStore { get; init; }

    /// <summary>Group that contains everything in the window.</summary>
    public Group? Content { get; set; }

    public void HandleOnStartShowWindow()
    {
        var isKnown = AvatarManager.Instance.HasFinishedFirstPlayerProfile;
        (MainLayout.Active, TutorialLayout.Active, CloseButton.Active) = (isKnown, !isKnown, isKnown);
        ToLooksStore.Active = MainSceneController.Instance.OrNull()?.GetPlacedBuildingById(BuildingIds.StyleStore, out _) == true;
        if (isKnown) GameContent.Preload("stars"); // the profiles of the neighbours show their star signs
        else OnTutorialLayoutActive.Raise();
        OnWindowOpen.Raise();
    }

    public void HandleOnCompleteHideWindow()
    {
        OnWindowClose.Raise();
        StopPreviews(); // the tab has started to render the previews, which aren't needed until the window opens
    }

    /// <summary>Opens the clothes store. The wardrobe opens again when the store and the boxes from it have been closed.</summary>
    public void OpenClothesStore()
    {
        var menu = MenuController.Instance;
        menu.AddWindowAtQueueStart(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        menu.ShowWindow(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, hideOtherWindows: true);
    }

    public void SwitchLooksStore()
    {
        if (LooksStore.IsShown) LooksStore.Hide();
        else LooksStore.Show();
    }

    /// <summary>Opens the window with all clothes, on top of this window.</summary>
    public void OpenInventory() =>
        MenuController.Instance.ShowWindow(WindowIDs.CLOTHES_INVENTORY_WINDOW_ID, hideOtherWindows: false);

    /// <summary>Closes the style store if the player has opened it from the wardrobe. Otherwise it closes the whole window.</summary>
    public void Leave()
    {
        if (LooksStore is { IsShown: true, IsOpenedFromVillage: false }) LooksStore.Hide();
        else MenuController.Instance.GoBack();
    }

    // Loads the drawings when the menu opens, because the player may open the wardrobe next.
    protected override void OnStarted()
    {
        Listen(MenuController.Instance.OrNull()?.menuWindows.Find(static w => w.ID == WindowIDs.MENU_WINDOW_ID),
            static menu => menu.OnStartShowAnimation += LoadDrawings, static menu => menu.OnStartShowAnimation -= LoadDrawings);
        MainSceneController.WhenReady(this, () => Run(PreparePreviews()));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        MainLayoutCharCustomizeTab.Init();
        MainLayoutCharRenderController.Init();
        OnStartShowAnimation += HandleOnStartShowWindow;
        OnStartHideAnimation += LooksStore.Hide;
        OnFinishHideAnimation += HandleOnCompleteHideWindow;
        LooksStore.OnStartShowAnimation += MainLayoutCharCustomizeTab.SelectAvatar;
        // The tabs are disabled while the style store covers them. Otherwise the ears of the figures on the tabs would stick out above the
        // store.
        var targets = MainLayoutCharCustomizeTab._CharacterButtonsContainer;
        LooksStore.OnFinishShowAnimation += () => targets.Active = false;
        LooksStore.OnStartHideAnimation += () => targets.Active = true;
        Listen(() => InventoryClothesUI.OnClothesInventoryOpen += HideContent, () =>
            InventoryClothesUI.OnClothesInventoryOpen -= HideContent);
        Listen(() => InventoryClothesUI.OnClothesInventoryClose += ShowContent,
            () => InventoryClothesUI.OnClothesInventoryClose -= ShowContent);
    }

    private static void LoadDrawings() => GameContent.Preload("wardrobe");

    private static void StopPreviews()
    {
        AvatarVisualizerController.Instance.OrNull()?.StopRendering();
        CharacterVisualizerController.Instance.OrNull()?.StopRendering();
    }

    /// <summary>Fills the wardrobe once while the player is looking at the village, so that it opens without a delay later.</summary>
    private IEnumerator<Wait> PreparePreviews()
    {
        yield return Wait.Seconds(IdleSeconds);
        if (IsCanvasActive || !AvatarManager.Instance.HasFinishedFirstPlayerProfile) yield break;
        if (FeatureTutorials.IsClothingTutorialActive) yield break;
        MainLayoutCharCustomizeTab.CreateTabs();
        yield return Wait.Frame;
        if (IsCanvasActive) yield break;
        MainLayoutCharCustomizeTab.OnWindowClose();
        StopPreviews();
    }

    /// <summary>Hides the content, because the window with all clothes has the same position.</summary>
    private void HideContent() => Content?.FadeTo(0, 0.15f).Unscaled();

    private void ShowContent()
    {
        Content?.FadeTo(1, 0.1f).Unscaled();
        if (IsCanvasActive) MainLayoutCharCustomizeTab.SelectAgain();
    }
}
