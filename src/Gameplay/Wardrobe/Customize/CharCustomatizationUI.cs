namespace Fernhallow;

/// <summary>The wardrobe. As long as nobody knows who the player is, it asks for that instead.</summary>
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

    /// <summary>Nobody leaves before he is somebody.</summary>
    public required SceneObject CloseButton { get; init; }

    /// <summary>The way to the style store, which the neighbours wish for until its house stands.</summary>
    public required SceneObject ToLooksStore { get; init; }
    public required LooksStoreUI LooksStore { get; init; }

    /// <summary>Everything in it.</summary>
    public Group? Content { get; set; }

    public void HandleOnStartShowWindow()
    {
        var isKnown = AvatarManager.Instance.HasFinishedFirstPlayerProfile;
        (MainLayout.Active, TutorialLayout.Active, CloseButton.Active) = (isKnown, !isKnown, isKnown);
        ToLooksStore.Active = MainSceneController.Instance.OrNull()?.GetPlacedBuildingById(BuildingIds.StyleStore, out _) == true;
        if (isKnown) GameContent.Preload("stars"); // the neighbours' signs
        else OnTutorialLayoutActive.Raise();
        OnWindowOpen.Raise();
    }

    public void HandleOnCompleteHideWindow()
    {
        OnWindowClose.Raise();
        SwitchMirrorOff(); // the last tab that was chosen has switched it on again
    }

    /// <summary>The wardrobe waits until the store, and what comes out of its boxes, is closed; the menu waits behind it.</summary>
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

    /// <summary>Everything that hangs in the wardrobe, over this window.</summary>
    public void OpenInventory() =>
        MenuController.Instance.ShowWindow(WindowIDs.CLOTHES_INVENTORY_WINDOW_ID, hideOtherWindows: false);

    /// <summary>The cross closes the style store first, unless the player came for that alone.</summary>
    public void Leave()
    {
        if (LooksStore is { IsShown: true, IsOpenedFromVillage: false }) LooksStore.Hide();
        else MenuController.Instance.GoBack();
    }

    // Whoever opens the menu may come here next, and the drawings need a moment.
    protected override void OnStarted()
    {
        Listen(MenuController.Instance.OrNull()?.menuWindows.Find(static w => w.ID == WindowIDs.MENU_WINDOW_ID),
            static menu => menu.OnStartShowAnimation += LoadDrawings, static menu => menu.OnStartShowAnimation -= LoadDrawings);
        MainSceneController.WhenReady(this, () => Run(GetReady()));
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
        // Ears would stick out behind the store.
        var targets = MainLayoutCharCustomizeTab._CharacterButtonsContainer;
        LooksStore.OnFinishShowAnimation += () => targets.Active = false;
        LooksStore.OnStartHideAnimation += () => targets.Active = true;
        Listen(() => InventoryClothesUI.OnClothesInventoryOpen += StepBack, () => InventoryClothesUI.OnClothesInventoryOpen -= StepBack);
        Listen(() => InventoryClothesUI.OnClothesInventoryClose += ComeBack,
            () => InventoryClothesUI.OnClothesInventoryClose -= ComeBack);
    }

    private static void LoadDrawings() => GameContent.Preload("wardrobe");

    private static void SwitchMirrorOff()
    {
        AvatarVisualizerController.Instance.OrNull()?.StopRendering();
        CharacterVisualizerController.Instance.OrNull()?.StopRendering();
    }

    /// <summary>Rehearses while the player looks at the village: then the wardrobe opens at once.</summary>
    private IEnumerator<Wait> GetReady()
    {
        yield return Wait.Seconds(IdleSeconds);
        if (IsCanvasActive || !AvatarManager.Instance.HasFinishedFirstPlayerProfile) yield break;
        if (FeatureTutorials.IsClothingTutorialActive) yield break;
        MainLayoutCharCustomizeTab.Rehearse();
        yield return Wait.Frame;
        if (IsCanvasActive) yield break;
        MainLayoutCharCustomizeTab.OnWindowClose();
        SwitchMirrorOff();
    }

    /// <summary>The other window lies where this one does.</summary>
    private void StepBack() => Content?.FadeTo(0, 0.15f).Unscaled();

    private void ComeBack()
    {
        Content?.FadeTo(1, 0.1f).Unscaled();
        if (IsCanvasActive) MainLayoutCharCustomizeTab.SelectAgain();
    }
}
