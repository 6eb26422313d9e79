namespace Fernhallow;

/// <summary>Tabs of the wardrobe for all figures that can be dressed: the player's figure, and five neighbours at a time.</summary>
public sealed class CharCustomizeTab : Component
{
    private readonly List<CharacterTabSelect> _characterTabs = [];
    private CharactersManager? _CharactersManager;
    private List<List<ForestCharacter>> _ForestCharacterBatch = [];
    private int _CurrentBatchIndex;
    private ClothesCategoryType? _ClothesCategoryType;

    /// <summary>Object that is visible only for some types of tabs.</summary>
    public sealed record ActivatableObject(string name, SceneObject gameObject, Tab.TabType applicableTypes);

    public required AvatarTabSelect _AvatarTabButton { get; init; }
    public required SceneObject _CharacterButtonsContainer { get; init; }
    public int _MaxCharacterButtons { get; init; } = 5;
    public int _StartCharacterSiblingIndex { get; init; } = 3;

    /// <summary>
    /// Empty space in place of the tabs that are missing on the last page. It keeps the arrow at the same position, so that the player can
    /// tap it repeatedly.
    /// </summary>
    public required SceneObject Missing { get; init; }

    public required SceneObject _DirectionButtonsLeft { get; init; }
    public required SceneObject _DirectionButtonsRight { get; init; }
    public required CharCharacteristicsTab charCharacteristicsTab { get; init; }
    public IReadOnlyList<ActivatableObject> globalActivations { get; init; } = [];

    public IReadOnlyList<CharacterTabSelect> CharacterTabs => _characterTabs;

    /// <summary>Whether the next opening of the wardrobe starts with the hair of the player's figure.</summary>
    internal bool OpensHair { get; set; }

    public static List<List<T>> GetSublistsBySize<T>(IReadOnlyList<T> list, int maxSize) =>
        [.. list.Chunk(maxSize).Select(static part => part.ToList())];

    public void Init()
    {
        _AvatarTabButton.button.ClearListeners();
        _AvatarTabButton.button.Clicked += () => OnTabClicked(_AvatarTabButton);
        Listen(() => CharCustomatizationUI.OnWindowClose += OnWindowClose, () => CharCustomatizationUI.OnWindowClose -= OnWindowClose);
        Listen(() => CharCustomatizationUI.OnWindowOpen += OnWindowOpen, () => CharCustomatizationUI.OnWindowOpen -= OnWindowOpen);
        Listen(() => StoreClothesController.OnClothesRewarded += OnClothesRewarded,
            () => StoreClothesController.OnClothesRewarded -= OnClothesRewarded);
        Listen(() => LooksStoreController.OnAccesoryRewarded += OnClothesRewarded,
            () => LooksStoreController.OnAccesoryRewarded -= OnClothesRewarded);
        Listen(() => VadoTreeBuilding.OnSelectedClotheToGive += OnGift, () => VadoTreeBuilding.OnSelectedClotheToGive -= OnGift);
    }

    public void OnWindowOpen()
    {
        var isTutorialActive = FeatureTutorials.IsClothingTutorialActive;
        CreateTabs();
        if (isTutorialActive)
        {
            if (_characterTabs is [var first, ..]) OnTabClicked(first);
            charCharacteristicsTab.InitOnTutorialTab();
        }
        else if (OpensHair)
        {
            charCharacteristicsTab.SelectDefaultTabForType(CharCharacteristicsTab.Hair);
            OpensHair = false;
        }
        else if (_ClothesCategoryType is { } category)
        {
            Log.Info($"ClothesCategoryType: <color=red>{category}</color>");
            if (category == ClothesCategoryType.Head_Accesory1) charCharacteristicsTab.OpenAccesoriesTab();
            else if (category == ClothesCategoryType.Pants_Clothes1) charCharacteristicsTab.OpenBottomClothesTab();
            else if (category == ClothesCategoryType.Body_Clothes2) charCharacteristicsTab.OpenUpperClothesTab();
            _ClothesCategoryType = null;
        }
    }

    /// <summary>
    /// Creates the tabs before the window opens, and selects the player's figure. If another tab was requested, the window still opens with
    /// that tab.
    /// </summary>
    internal void CreateTabs()
    {
        _CurrentBatchIndex = 0;
        ReturnTabs();
        InitCharacterButtons();
        OnTabClicked(_AvatarTabButton);
    }

    /// <summary>Selects the player's figure when the window closes.</summary>
    public void OnWindowClose()
    {
        ReturnTabs();
        if (!GameStates.Is(GameState.MainTutorial)) OnTabClicked(_AvatarTabButton);
    }

    public void OnTabClicked(Tab clicked)
    {
        Log.Info("OnTabClicked, clickedTab: ".SetColor("#5EC753") + clicked.Owner.Name);
        clicked.SendButtonPressedEvent();
        foreach (var tab in _characterTabs) tab.SetState(tab == clicked ? Tab.TabState.Selected : Tab.TabState.Deselected);
        _AvatarTabButton.SetState(_AvatarTabButton == clicked ? Tab.TabState.Selected : Tab.TabState.Deselected);
        foreach (var activation in globalActivations) activation.gameObject.Active = (activation.applicableTypes & clicked.type) != 0;
        // A category of clothes stays selected when the player selects another figure. The profile and hair tabs don't, because not every
        // figure has them.
        var at = charCharacteristicsTab.GetSelectedIndexTab();
        charCharacteristicsTab.SelectDefaultTabForType(at >= CharCharacteristicsTab.UpperClothes ? at
            : clicked.type == Tab.TabType.Avatar ? 0 : 1);
    }

    /// <summary>Shows the tab of the selected figure again, after another window has changed the selection.</summary>
    public void SelectAgain()
    {
        if (_ForestCharacterBatch.FindIndex(static b => b.Exists(IsTarget)) is >= 0 and var at && at != _CurrentBatchIndex)
            Turn(at - _CurrentBatchIndex);
        OnTabClicked(_characterTabs.Find(static t => IsTarget(t.ForestCharacter)) ?? (Tab)_AvatarTabButton);
    }

    /// <summary>Selects the player's figure, for items that no neighbour can wear.</summary>
    public void SelectAvatar()
    {
        if (!CharCustomizeController.Instance.IsAvatarSelected) OnTabClicked(_AvatarTabButton);
    }

    public void RightButtonPressed() => Turn(1);

    public void LeftButtonPressed() => Turn(-1);

    /// <summary>Stores the category of new clothes, so that the wardrobe opens with this category next time.</summary>
    public void OnClothesRewarded(List<StoreClotheItemData> clothes)
    {
        if (!FeatureTutorials.IsClothingTutorialActive && clothes is [var first, ..]) _ClothesCategoryType = first.ClothesCategory;
    }

    private void OnGift(StoreClotheItemData gift) => OnClothesRewarded([gift]);

    private static bool IsTarget(ForestCharacter? visitor) =>
        CharCustomizeController.Instance is { IsAvatarSelected: false, ForestCharacter: var target } && visitor?.ID == target?.ID;

    private void Turn(int by)
    {
        var batches = Math.Max(1, _ForestCharacterBatch.Count);
        _CurrentBatchIndex = (_CurrentBatchIndex + by + batches) % batches;
        ReturnTabs();
        InitCharacterButtons();
    }

    private void InitCharacterButtons()
    {
        _ForestCharacterBatch.Clear();
        _CharactersManager ??= CharactersManager.Instance;
        if (_CharactersManager is not { FinishedLoading: true } manager) return;
        _ForestCharacterBatch = GetSublistsBySize(manager.CurrentCharacters, _MaxCharacterButtons);
        _DirectionButtonsLeft.Active = _DirectionButtonsRight.Active = _ForestCharacterBatch.Count > 1;
        Missing.Active = false;
        if (_CurrentBatchIndex >= _ForestCharacterBatch.Count) return;
        foreach (var (i, visitor) in _ForestCharacterBatch[_CurrentBatchIndex].Index())
        {
            var tab = PooledButtons.Take<CharacterTabSelect>(PoolKeys.CharacterTabSelectButton, _CharacterButtonsContainer);
            tab.Owner.SiblingIndex = i + _StartCharacterSiblingIndex;
            tab.SetData(manager.GetCharacterDataByID(visitor.ID), visitor);
            tab.SetState(IsTarget(visitor) ? Tab.TabState.Selected : Tab.TabState.Deselected);
            _characterTabs.Add(tab);
            tab.button.ClearListeners();
            tab.button.Clicked += () => OnTabClicked(tab);
        }
        var missing = _ForestCharacterBatch.Count > 1 ? _MaxCharacterButtons - _characterTabs.Count : 0;
        if (missing == 0) return;
        var gap = _CharacterButtonsContainer.Get<RowLayout>()!.Spacing;
        Missing.Rect = RectLayout.Center(missing * (_characterTabs[0].Owner.Transform.Size.X + gap) - gap, 1);
        Missing.Active = true;
    }

    private void ReturnTabs()
    {
        foreach (var tab in _characterTabs)
        {
            tab.button.ClearListeners();
            PooledButtons.Return(PoolKeys.CharacterTabSelectButton, tab);
        }
        _characterTabs.Clear();
    }
}
