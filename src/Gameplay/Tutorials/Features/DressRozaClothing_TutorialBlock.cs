namespace Fernhallow;

/// <summary>Tutorial step in which the player gives the first neighbour new clothes.</summary>
public sealed class DressRozaClothing_TutorialBlock : TutorialStep
{
    private readonly List<Subscription> _subscriptions = [];
    private readonly SceneObject _hand = PointingHand.At(RectLayout.Center(76, 76, 34, -34));
    private Routine? _guidance;
    private bool _wasOpen;

    /// <summary>Darkens the wardrobe except for the list of clothes, and blocks taps elsewhere.</summary>
    public required SceneObject _ClothesTutorialInputBlocker { get; init; }

    public required DialoguesTutorial Board { get; init; }

    /// <summary>
    /// Whether this step follows directly after the opening of the box. The window of the box then leads to the wardrobe.
    /// </summary>
    public bool IsContinuosStep { get; set; }

    /// <summary>Whether a hand points at the menu, which contains the wardrobe.</summary>
    internal bool ShowsWay => _hand.Active;

    private static SuitcaseBFDUI? _suitcaseBfdui => Get<SuitcaseBFDUI>(WindowIDs.SUITCASE_BFD_WINDOW_ID);

    private static CharCustomatizationUI? _inventoryClothesUi => Get<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);

    public override void OnTrigger()
    {
        base.OnTrigger();
        GetWindows();
        _subscriptions.Add(Listen(() => CharCustomatizationUI.OnWindowOpen += OnWindowOpen,
            () => CharCustomatizationUI.OnWindowOpen -= OnWindowOpen));
        _subscriptions.Add(Listen(() => CharCustomatizationUI.OnWindowClose += OnWindowClose,
            () => CharCustomatizationUI.OnWindowClose -= OnWindowClose));
        _guidance = Run(Init());
    }

    public override void OnFinish()
    {
        base.OnFinish();
        foreach (var listening in _subscriptions) listening.Dispose();
        _ClothesTutorialInputBlocker.Active = _hand.Active = false;
        Owner.Active = false;
    }

    public void GetWindows()
    {
        Hud.tutorialstoreButton!.Interactable(false);
        if (_inventoryClothesUi == null) Log.Error("InventoryClothesUI is null");
        if (_suitcaseBfdui is not { } reveal)
        {
            Log.Error("SuitcaseBFDUI is null");
            return;
        }
        _subscriptions.Add(
            Listen(() => SuitcaseCinematic.OnRevealItem += OnRevealItem, () => SuitcaseCinematic.OnRevealItem -= OnRevealItem));
        _subscriptions.Add(
            Listen(reveal, r => r.OnStartHideAnimation += OnBDFWindowClosed, r => r.OnStartHideAnimation -= OnBDFWindowClosed));
    }

    public static void FocusCameraToCharacter()
    {
        if (Neighbour is not { } neighbour)
        {
            Log.Error("CharacterTutorialRequest is null");
            return;
        }
        CameraController.SetStaticPosition(PositionOf(neighbour));
        CameraController.SetStaticZoom(CloseUpZoom);
    }

    public void FinishedTutorialStep() => ContinueWith(TutorialKeys.CatDialogue);

    private static T? Get<T>(string window) where T : MenuWindow => MenuController.Instance.menuWindows.Find(w => w.ID == window) as T;

    private static void OnRevealItem() => _suitcaseBfdui!.EnableHandTutorial(_suitcaseBfdui.IsTutorialPiece);

    private static void OnBDFWindowClosed() => _suitcaseBfdui!.EnableHandTutorial(false);

    private static CustomizeClothesTab Tops(CharCustomatizationUI wardrobe) =>
        wardrobe.Owner.GetBelow<CustomizeClothesTab>(includeInactive: true)
            .First(static t => t.ClothesTabCategory == ClothesCategoryType.Body_Clothes2);

    private void OnWindowOpen()
    {
        _wasOpen = true;
        _hand.Active = false;
        _ClothesTutorialInputBlocker.Get<Spotlight>()!.Target = Tops(_inventoryClothesUi!).Owner;
        _ClothesTutorialInputBlocker.Active = true;
    }

    private void OnWindowClose() => _ClothesTutorialInputBlocker.Active = false;

    /// <summary>Shows the way back to the wardrobe after the player has closed it.</summary>
    private void PointAtMenu()
    {
        if (_hand.Active) return;
        var menu = Hud.MenuButton!;
        if (_hand.Parent == null) menu.Owner.Children.Add(_hand);
        menu.Interactable(true);
        _hand.Active = true;
    }

    /// <summary>Opens the wardrobe, for example after a restart, and points at the clothes until the player has chosen some.</summary>
    private IEnumerator<Wait> Init()
    {
        yield return Wait.Seconds(1);
        _subscriptions.Add(Listen(() => CustomizeClothesTab.OnNewClothesSelected += OnNewClothesSelected,
            () => CustomizeClothesTab.OnNewClothesSelected -= OnNewClothesSelected));
        while (true)
        {
            if (IsPlayerFree && _wasOpen) PointAtMenu();
            else if (IsPlayerFree)
            {
                Log.Info("ClothingInventoryWindow is not showing".SetColor("#576FF7"));
                MenuController.Instance.ShowWindow(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, hideOtherWindows: true);
            }
            yield return Wait.Seconds(1);
            if (_inventoryClothesUi is { IsCanvasActive: true } wardrobe && !PointAtClothes(wardrobe)) CloseWardrobe();
        }
    }

    /// <summary>Points at the new piece of clothing. If the neighbour already wears it, points at another piece of clothing.</summary>
    /// <returns>False if there is no other piece to choose.</returns>
    private static bool PointAtClothes(CharCustomatizationUI wardrobe)
    {
        var tops = Tops(wardrobe);
        var worn = CharCustomizeController.Instance.FindWorn(tops.ClothesTabCategory);
        var choices = tops.ClothesButtons.Where(b => b.Owner.Active && b.Owner.Button().Interactable
            && b.ClothesData.ClothesID != worn).ToArray();
        if (choices.Length == 0) return false;
        var pointed = choices.FirstOrDefault(static b => b._TutorialHand.Active) ?? choices[0];
        PointAt(pointed, tops);
        return true;
    }

    private static void PointAt(AvatarClothesButton? pointed, CustomizeClothesTab tops)
    {
        foreach (var button in tops.ClothesButtons) button._TutorialHand.Active = button == pointed;
    }

    private void OnNewClothesSelected(StoreClotheItemData item)
    {
        // The wardrobe is closed, so the player didn't choose these clothes. The neighbour got them as a gift.
        if (_inventoryClothesUi is not { IsCanvasActive: true }) return;
        _guidance?.Stop(); // otherwise the hand would go back to the clothes that the player has already chosen
        PointAt(null, Tops(_inventoryClothesUi!));
        if (Neighbour is { } neighbour) Board.SetDialogueTutorial("Hint_Dressed", arguments: neighbour.ForestCharacter.DisplayName);
        RunAfter(0.7f, CloseWardrobe);
    }

    private void CloseWardrobe()
    {
        // The player has quickly chosen two pieces of clothing, and the first one has already finished the step.
        if (!Block.Triggered) return;
        if (MenuController.Instance.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID))
            MenuController.Instance.HideWindow(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        _ClothesTutorialInputBlocker.Active = false;
        Neighbour?.StopInSight(); // moves the neighbour out from behind the great tree, which might hide the new clothes
        FocusCameraToCharacter();
        Neighbour?.AnimatorController?.GreetInPassing();
        FinishedTutorialStep();
        // The hint says how to open the wardrobe again, because many players would have liked to stay there.
        PassingHint.ShowOnce("KnowsWardrobe", "Hint_Wardrobe");
    }
}
