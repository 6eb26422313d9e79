/*
 * Shows the wardrobe's clothes as pooled buttons, one page at a time, and passes taps on to
 * CharCustomizeController, which holds the selected figure and changes its clothes. The window
 * keeps only the page, the buttons and the counters for analytics. Static events from the tabs,
 * the visualizer, the name window and the buttons drive the updates of the name, the arrows and
 * the neighbour's own clothes. The counters start again on each opening and are sent when the
 * window begins to hide.
 */
namespace Fernhallow;

/// <summary>Window with all clothes of the player on several pages, and a figure that tries them on.</summary>
public sealed class InventoryClothesUI : MenuWindow
{
    private const float BurstSeconds = 1.2f;

    /// <summary>
    /// Buttons of the current page, on loan from the pool. SetClothesButtons has to return them
    /// before it clears the list.
    /// </summary>
    private readonly List<StoreClothesDisplay> _SpawnedButtons = [];
    /// <summary>
    /// Holds each id once, while countInteractions counts every change. Two changes for one
    /// neighbour and one for another give 2 characters and 3 interactions.
    /// </summary>
    private readonly List<string> editedCharacters = [];
    /// <summary>
    /// Pages are counted from 1, as in the text that the player sees.
    /// </summary>
    private int _CurrentPageIndex = 1;
    private int _MaxPages = 1;
    private int countInteractions;
    private bool _IsTutorialActive;
    /// <summary>
    /// True while EndParticle is waiting, so that ShowParticle doesn't start a second timer.
    /// </summary>
    private bool _isShowingParticle;

    public static event Action? OnClothesInventoryOpen;

    /// <summary>Raised when the window closes. The figures may wear other clothes than before.</summary>
    public static event Action? OnClothesInventoryClose;
    public static event Action? OnNextCharacterPressed;
    public static event Action? OnPreviousCharacterPressed;

    public required Label _CharacterName { get; init; }
    public required SceneObject _ButtonSpawnPosition { get; init; }
    public required ClothesInventoryDatabase _ClothesDatabase { get; init; }
    public required Label _PaginationText { get; init; }

    /// <summary>Buttons that turn the pages. They are hidden if there is only one page.</summary>
    public required IReadOnlyList<Button> PageArrows { get; init; }
    public int _MaxItemsInPage { get; init; } = 9;
    public required SceneObject handTutorial { get; init; }
    public required Button rightButton { get; init; }
    public required Button leftButton { get; init; }
    public required SceneObject particleInventory { get; init; }

    public required CharacterRenderController Mirror { get; init; }

    /// <summary>
    /// Clothes in which the selected neighbour arrived, by category. They are not part of the wardrobe. So they are shown beside the
    /// neighbour while it wears other clothes.
    /// </summary>
    public required IReadOnlyDictionary<ClothesCategoryType, StoreClothesDisplay> OwnClothes { get; init; }

    /// <summary>Container for <see cref="OwnClothes"/>, with a title.</summary>
    public required SceneObject OwnPlace { get; init; }

    public IReadOnlyList<StoreClothesDisplay> SpawnedButtons => _SpawnedButtons;

    private static CharCustomizeController Target => CharCustomizeController.Instance;

    private static CharacterVisualizerController Visualizer => CharacterVisualizerController.Instance!;

    private static ClothesInventoryController Inventory => ClothesInventoryController.Instance;

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        OnClothesInventoryOpen.Raise();
        // The page is reset before SetTotalPages, which writes the current page into the text.
        _CurrentPageIndex = 1;
        SetTotalPages();
        SetClothesButtons(1);
    }

    public void NextClothesPage() => Turn(1);

    public void PreviousClothesPage() => Turn(-1);

    public void SetTotalPages()
    {
        // Divides and rounds up. With 9 items per page, 9 items give 8 / 9 + 1 = 1 page and 10
        // give 9 / 9 + 1 = 2. An empty wardrobe gives -1 / 9 + 1 = 1, because integer division
        // drops the fraction, so there is at least one page.
        _MaxPages = (Inventory.GetClothesInInventory() - 1) / _MaxItemsInPage + 1;
        _PaginationText.Text = $"{_CurrentPageIndex.ToInvariant()} / {_MaxPages.ToInvariant()}";
        foreach (var arrow in PageArrows) arrow.Owner.Active = _MaxPages > 1;
    }

    /// <summary>
    /// With 9 items per page, page 2 skips 9 lines and takes the next 9. The last page may be
    /// shorter.
    /// </summary>
    public IEnumerable<ClothesInventoryData> GetItemsByPage(int page) =>
        Inventory.SavedData.Inventory.Skip((page - 1) * _MaxItemsInPage).Take(_MaxItemsInPage);

    public void SetClothesButtons(int page)
    {
        foreach (var display in _SpawnedButtons) PooledButtons.Return(PoolKeys.StoreClothesButton, display);
        _SpawnedButtons.Clear();
        foreach (var line in GetItemsByPage(page))
        {
            // A saved id that the database doesn't know gets no button. The page is then shorter,
            // as no line moves up from the next page.
            if (_ClothesDatabase.GetClothesDataByID(line.ClothesID) is not { } item) continue;
            var display = PooledButtons.Take<StoreClothesDisplay>(PoolKeys.StoreClothesButton, _ButtonSpawnPosition);
            display.SetClothesData(item, Inventory.GetInventoryAmountByID(line.ClothesID));
            _SpawnedButtons.Add(display);
        }
    }

    /// <summary>
    /// Also runs after a neighbour has been renamed, so the new name appears at once.
    /// </summary>
    public void OnCharacterSelect(ForestCharacter visitor)
    {
        _CharacterName.Text = visitor.DisplayName;
        ShowOwnClothes();
        // A neighbour needs at least one other to switch to. If there is no CharactersManager, the
        // comparison with null is false and the arrows are hidden.
        EnableNextCharacterButtons(CharactersManager.Instance?.CharactersInScene.Count > 1);
    }

    public void ChangeCharactersName()
    {
        if (FeatureTutorials.IsClothingTutorialActive) return;
        if (Target.IsAvatarSelected) NameChangeUI.Open()?.SetAsAvatar();
        else NameChangeUI.Open()?.SetCharacter(Target.ForestCharacter);
    }

    public void NextCharacterButton()
    {
        if (FeatureTutorials.IsClothingTutorialActive) return;
        OnNextCharacterPressed.Raise();
        // From the player's figure there is no neighbour to step on from, so both arrows make the
        // same call here.
        if (Target.IsAvatarSelected) Visualizer.GetCharacters();
        else Visualizer.OnNextCharacterPressed();
    }

    public void PreviousCharacterButton()
    {
        if (FeatureTutorials.IsClothingTutorialActive) return;
        OnPreviousCharacterPressed.Raise();
        if (Target.IsAvatarSelected) Visualizer.GetCharacters();
        else Visualizer.OnPreviousCharacterPressed();
    }

    /// <summary>Counts for analytics how often the player changes clothes, and for how many neighbours.</summary>
    public void OnSelectedCharacterClothe(StoreClotheItemData? newClothesData, string characterID)
    {
        if (newClothesData == null) return;
        if (!editedCharacters.Contains(characterID)) editedCharacters.Add(characterID);
        countInteractions++;
        ShowParticle(true);
    }

    /// <summary>
    /// A call during a burst plays the emitter again but starts no new timer, so the object is
    /// switched off when the first timer ends.
    /// </summary>
    public void ShowParticle(bool show)
    {
        particleInventory.Active = show;
        if (!show) return;
        particleInventory.Get<ParticleEmitter>()?.Play();
        if (!_isShowingParticle) Run(EndParticle());
    }

    public void EnableHandTutorial(bool enable) => handTutorial.Active = enable;

    /// <summary>
    /// Sets the flag and returns the new value, so a call changes the state and is not a mere
    /// query.
    /// </summary>
    public bool IsTutorialActive(bool active) => _IsTutorialActive = active;

    public void EnableNextCharacterButtons(bool enable) => rightButton.Owner.Active = leftButton.Owner.Active = enable;

    public void OnTutorialFinished(bool hasFinished)
    {
        _IsTutorialActive = false;
        EnableNextCharacterButtons(true);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Mirror.Init();
        OnStartShowAnimation += HandleOnStartShow;
        OnStartHideAnimation += HandleOnStartHide;
        // These events are static and would keep this window's handlers after it is gone. So each
        // one is given to Listen together with the code that unsubscribes.
        Listen(() => CharacterVisualizerController.OnCharacterSelect += OnCharacterSelect,
            () => CharacterVisualizerController.OnCharacterSelect -= OnCharacterSelect);
        Listen(() => AvatarTabSelect.OnAvatarTabSelected += ShowAvatar, () => AvatarTabSelect.OnAvatarTabSelected -= ShowAvatar);
        Listen(() => NameChangeUI.OnConfirmNameChange += OnCharacterSelect, () => NameChangeUI.OnConfirmNameChange -= OnCharacterSelect);
        Listen(() => NameChangeUI.OnAvatarConfirmName += ShowName, () => NameChangeUI.OnAvatarConfirmName -= ShowName);
        Listen(() => CharacterVisualizerController.OnSelectedCharacterClothe += OnSelectedCharacterClothe,
            () => CharacterVisualizerController.OnSelectedCharacterClothe -= OnSelectedCharacterClothe);
        Listen(() => StoreClothesDisplay.OnClotheItemDisplayClick += OnDisplay,
            () => StoreClothesDisplay.OnClotheItemDisplayClick -= OnDisplay);
    }

    protected override void OnStarted() => Listen(ClothingTutorialController.Instance.OrNull(),
        t => t.OnTutorialFinishedEvent += OnTutorialFinished, t => t.OnTutorialFinishedEvent -= OnTutorialFinished);

    /// <summary>
    /// Both branches select the current figure again, so that the name, the arrows and the own
    /// clothes are brought up to date for this opening.
    /// </summary>
    private void HandleOnStartShow()
    {
        editedCharacters.Clear();
        countInteractions = 0;
        if (Target.IsAvatarSelected) Target.Show(null);
        else Visualizer.GetCharacters();
    }

    /// <summary>Shows the name of the player's figure. The arrows switch from here to the neighbours.</summary>
    private void ShowAvatar()
    {
        ShowName(AvatarManager.Instance.SavedData.Name);
        ShowOwnClothes();
        // One neighbour is enough here, because the player's figure isn't in this list.
        // OnCharacterSelect needs more than one.
        EnableNextCharacterButtons(CharactersManager.Instance?.CharactersInScene.Count > 0);
    }

    private void HandleOnStartHide()
    {
        var (people, times) = (editedCharacters.Count, countInteractions);
        Log.Info($"SendFinishClothingEditAnalytic, countCharacters: {people}, countInteractions: {times}".SetColor("#5EC753"));
        ZVAnalyticsAdapter.SendEvent("FinishClothingEdit",
            new Dictionary<string, object> { ["count_characters"] = people, ["count_interactions"] = times });
        // CharCustomatizationUI answers this event by fading its content in again.
        OnClothesInventoryClose.Raise();
    }

    /// <summary>Dresses the selected figure in the piece of clothing that the player has tapped.</summary>
    private void OnDisplay(StoreClotheItemData item)
    {
        // Clothes that only the player's figure can wear switch the selection to it. This has to
        // come before PutOn, which would refuse them for a neighbour.
        if (item.Availabilty == ClothesAvailabilty.OnlyAvatar && !Target.IsAvatarSelected) Target.Show(null);
        // Shakes the button if the figure already wears this piece of clothing or can't wear it.
        if (!Target.PutOn(item)) _SpawnedButtons.Find(d => d.StoreClothesData == item)?.Owner.ShakeHead(6);
        else if (!Target.IsAvatarSelected) Visualizer.OnClothesDisplayClick(item);
        // The change may have taken off the neighbour's own clothes or put them back on, so the
        // display beside it is updated.
        ShowOwnClothes();
    }

    private void ShowOwnClothes()
    {
        foreach (var (category, display) in OwnClothes)
        {
            var own = new OwnClotheItemData(category);
            // True only if a neighbour wears something else in this category. If FindWorn returns
            // null, the pattern fails and nothing is shown.
            var isOff = !Target.IsAvatarSelected && Target.FindWorn(category) is { } worn && worn != own.ClothesID;
            display.Owner.Active = isOff && own.Icon != null;
            if (display.Owner.Active) display.SetClothesData(own, StoreClothesDisplay.Unlimited);
        }
        // The title disappears together with the last visible piece.
        OwnPlace.Active = OwnClothes.Values.Any(static d => d.Owner.Active);
    }

    private void ShowName(string name) => _CharacterName.Text = AvatarManager.Shown(name);

    private void Turn(int by)
    {
        if (_MaxPages == 1) return;
        // Wraps around at both ends. With 3 pages, going back from page 1 gives (0 - 1 + 3) % 3 +
        // 1 = 3, and going on from page 3 gives (2 + 1 + 3) % 3 + 1 = 1. Adding _MaxPages keeps
        // the left side from being negative, since % would keep the minus sign.
        _CurrentPageIndex = (_CurrentPageIndex - 1 + by + _MaxPages) % _MaxPages + 1;
        SetClothesButtons(_CurrentPageIndex);
        // Runs after the index has changed, because it also writes the page number.
        SetTotalPages();
    }

    private IEnumerator<Wait> EndParticle()
    {
        _isShowingParticle = true;
        yield return Wait.Seconds(BurstSeconds);
        // With false, ShowParticle returns before it could start another timer, so this doesn't
        // repeat itself.
        ShowParticle(false);
        _isShowingParticle = false;
    }
}
