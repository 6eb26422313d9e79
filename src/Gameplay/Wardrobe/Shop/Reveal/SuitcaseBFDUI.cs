namespace Fernhallow;

/// <summary>Window that shows an item which the player has bought or won, as it comes out of its box.</summary>
public sealed class SuitcaseBFDUI : MenuWindow
{
    /// <summary>Seconds after which the item is shown, even if the animation of the box hasn't revealed it. No box needs so long.</summary>
    private const float TimeoutSeconds = 2.5f;

    private StoreClotheItemData? _SelectedClothes;
    private AvatarHairColorData? _SelectedHairColor;
    private AvatarHairStyleData? _SelectedHairStyle;
    private Routine? _waiting;
    private int _copies = 1;

    public static event Action? OnSuitcaseBFDOpen;
    public static event Action? OnCloseWindow;

    /// <summary>Rarity whose colours are shown behind the item. It depends on the offer that the player has tapped last.</summary>
    public Rarity _SelectedRarity { get; set; }

    public required SceneObject _AssignButton { get; init; }
    public required SceneObject _ExitButton { get; init; }
    public required BasicItemDisplay _ItemDisplay { get; init; }
    public required SceneObject _ParticleObject { get; init; }
    public required SceneObject handTutorial { get; init; }

    /// <summary>Title of the window. Like the buttons, it is hidden until the item appears.</summary>
    public required SceneObject Title { get; init; }

    /// <summary>Stars that show the rarity of the item. The background can't show it, because it has the colours of the box.</summary>
    public required SceneObject Stars { get; init; }

    /// <summary>Number of copies, if the player gets several, for example from a doubled gift.</summary>
    public required Label Copies { get; init; }

    /// <summary>
    /// Whether the item is meant for the first neighbour during the tutorial. The window then leads only to the wardrobe.
    /// </summary>
    internal bool IsTutorialPiece =>
        FeatureTutorials.IsClothingTutorialActive && _SelectedClothes?.ClothesID == WardrobeStores.TutorialGift;

    private IEnumerable<SceneObject> Prize => [Title, _AssignButton, _ExitButton, _ParticleObject, _ItemDisplay.Owner];

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        OpenNext();
    }

    /// <summary>Closes the box and plays the animation again, because another item follows.</summary>
    public void OpenNext()
    {
        foreach (var one in Prize) one.Active = false;
        OnSuitcaseBFDOpen.Raise();
        _waiting?.Stop();
        _waiting = Run(ShowAnyway());
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        _waiting?.Stop();
        base.Hide(animationTime, animationType, OnComplete);
        OnCloseWindow.Raise();
    }

    public void OnSuitcaseShowItem()
    {
        _waiting?.Stop();
        foreach (var one in Prize) one.Active = true;
        _AssignButton.Label().Text = Localization.Get(IsTutorialPiece ? "Wardrobe_Title" : "Reveal_Wear");
        Title.Label().Text = IsTutorialPiece
            && CharactersManager.Instance?.GetCharacterRequestByID(TutorialStep.FirstNeighbour) is { } neighbour
            ? Localization.GetFormat("Reveal_Theirs", neighbour.ForestCharacter.DisplayName) : Localization.Get("Reveal_Yours");
        if (_SelectedClothes != null) _ItemDisplay.SetupAsClothe(_SelectedClothes, showBackground: true, _SelectedRarity);
        var own = (_SelectedClothes?.Rarity ?? _SelectedHairColor?.Rarity ?? _SelectedHairStyle?.Rarity)?.RarityType ?? Rarity.None;
        var color = _SelectedRarity == Rarity.None ? own : _SelectedRarity;
        if (_SelectedHairColor is { } hair) _ItemDisplay.SetupAsHairColor(showBackground: true, hair.hairColor, color);
        if (_SelectedHairStyle is { } style) _ItemDisplay.SetupAsHairStyle(showBackground: true, style, color);
        RarityCard.ShowStars(Stars, own);
        Copies.Text = _copies > 1 ? "x" + Numbers.Format(_copies) : "";
    }

    public void EnableHandTutorial(bool enable) => handTutorial.Active = enable;

    /// <summary>
    /// Puts the item on the player's figure and opens the wardrobe to show it. The wardrobe is locked until its tutorial has ended. Before
    /// that, the window closes and the camera shows the figure in the village.
    /// </summary>
    public void OnClickAssign()
    {
        if (!IsTutorialPiece) PutOn();
        if (!IsTutorialPiece && !FeatureTutorials.IsClothingTutorialFinished)
        {
            MenuController.Instance.GoBack();
            if (!GameStates.Is(GameState.AnyTutorial)) AvatarManager.Instance.ShowNewLook();
            return;
        }
        Scenes.Find<LooksStoreUI>()?.Leave(comesBack: false);
        var menu = MenuController.Instance;
        if (menu.GetWindowByID(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID) is { } store) menu.MenuSystem.Dequeue(store);
        if (menu.GetWindowByID(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) is not { } wardrobe || menu.MenuSystem.IsQueuedWindow(wardrobe))
            menu.GoBack();
        else menu.ShowWindow(wardrobe, hideOtherWindows: true);
    }

    protected override void OnStarted()
    {
        _ParticleObject.Active = false;
        _AssignButton.Button().Clicked += OnClickAssign;
        Listen(() => StoreClotheItemContainer.OnSelectedClotheToBuy += OnPiece,
            () => StoreClotheItemContainer.OnSelectedClotheToBuy -= OnPiece);
        Listen(() => LookStoreItemContainer.OnSelectedLookToBuy += OnLook, () => LookStoreItemContainer.OnSelectedLookToBuy -= OnLook);
        Listen(() => VadoTreeBuilding.OnSelectedClotheToGive += OnGift, () => VadoTreeBuilding.OnSelectedClotheToGive -= OnGift);
        Listen(() => StoreClotheBoxContainerUI.OnSuitcaseSelectedToBuy += OnClotheBox,
            () => StoreClotheBoxContainerUI.OnSuitcaseSelectedToBuy -= OnClotheBox);
        Listen(() => StoreLooksBoxContainerUI.OnSuitcaseSelectedToBuy += OnLooksBox,
            () => StoreLooksBoxContainerUI.OnSuitcaseSelectedToBuy -= OnLooksBox);
        Listen(() => StoreClothesController.OnClothesRewarded += OnStoreClothes,
            () => StoreClothesController.OnClothesRewarded -= OnStoreClothes);
        Listen(() => LooksStoreController.OnAccesoryRewarded += OnClothes, () => LooksStoreController.OnAccesoryRewarded -= OnClothes);
        Listen(() => LooksStoreController.OnHairColorRewarded += OnHairColor,
            () => LooksStoreController.OnHairColorRewarded -= OnHairColor);
        Listen(() => LooksStoreController.OnHairStyleRewarded += OnHairStyle,
            () => LooksStoreController.OnHairStyleRewarded -= OnHairStyle);
        Listen(() => SuitcaseCinematic.OnRevealItem += OnSuitcaseShowItem, () => SuitcaseCinematic.OnRevealItem -= OnSuitcaseShowItem);
    }

    private static Rarity Of(CurrencyType currency) => currency == CurrencyType.Gems ? Rarity.Gems : Rarity.Coins;

    private void PutOn()
    {
        CharCustomizeController.Instance.OnAvatarTabSelected();
        if (_SelectedClothes != null) CharCustomizeController.Instance.PutOn(_SelectedClothes);
        else if (((AvatarLookData?)_SelectedHairColor ?? _SelectedHairStyle) is { } look)
        {
            AvatarManager.Instance.UpdateLook(look);
            Scenes.Find<CharCustomatizationUI>()?.MainLayoutCharCustomizeTab.OpensHair = true;
        }
    }

    private IEnumerator<Wait> ShowAnyway()
    {
        yield return Wait.RealSeconds(TimeoutSeconds);
        OnSuitcaseShowItem();
    }

    private void OnPiece(StoreClotheItemData item) => _SelectedRarity = Rarity.Gift;

    private void OnLook(AvatarLookData look) => _SelectedRarity = Rarity.Gift;

    private void OnClotheBox(ClotheBoxData box) => _SelectedRarity = Of(box.CurrencyType);

    private void OnLooksBox(LooksBoxData box) => _SelectedRarity = Of(box.CurrencyType);

    private void OnGift(StoreClotheItemData item)
    {
        _SelectedRarity = Rarity.Gift;
        Select(item, null, null);
    }

    // The list is empty if the box had nothing left to give. The window then keeps the item that it has shown before.
    private void OnClothes(List<StoreClotheItemData> items)
    {
        if (items is [var first, ..]) Select(first, null, null);
    }

    private void OnStoreClothes(List<StoreClotheItemData> items)
    {
        OnClothes(items);
        _copies = StoreClothesController.Instance._ClothesAmount;
    }

    private void OnHairColor(List<AvatarHairColorData> colors)
    {
        if (colors is [var first, ..]) Select(null, first, null);
    }

    private void OnHairStyle(List<AvatarHairStyleData> styles)
    {
        if (styles is [var first, ..]) Select(null, null, first);
    }

    private void Select(StoreClotheItemData? clothes, AvatarHairColorData? color, AvatarHairStyleData? style) =>
        (_SelectedClothes, _SelectedHairColor, _SelectedHairStyle, _copies) = (clothes, color, style, 1);
}
