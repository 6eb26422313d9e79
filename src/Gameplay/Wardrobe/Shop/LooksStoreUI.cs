namespace Fernhallow;

/// <summary>
/// Style store, which is a panel of the wardrobe. The wardrobe itself shows and hides it, so <see cref="MenuController"/> doesn't list it
/// among its windows.
/// </summary>
public sealed class LooksStoreUI : MenuWindow
{
    private const float ShowSeconds = 0.3f;
    private const float HideSeconds = 0.1f;

    private Subscription? _items;
    private Subscription? _timers;
    private bool _isReturning;

    /// <summary>Subscribes to the window's events before its cards do. So the offers are set when the cards update themselves.</summary>
    public LooksStoreUI()
    {
        OnStartShowAnimation += Begin;
        OnStartHideAnimation += End;
    }

    public required IReadOnlyList<LookStoreItemContainer> _HairColorContainers { get; init; }
    public required IReadOnlyList<LookStoreItemContainer> _HairStyleContainers { get; init; }
    public required IReadOnlyList<StoreClotheItemContainer> _AccesoriesContainers { get; init; }
    public required LooksStoreData _LooksStoreData { get; init; }
    public required Label _timerText { get; init; }

    public required Button _refreshButton { get; init; }
    public required SceneObject _rainbowRefreshButtonOutline { get; init; }

    public bool IsShown { get; private set; }

    /// <summary>
    /// Whether the player has opened the store from its building in the village. Closing it then also closes the wardrobe.
    /// </summary>
    public bool IsOpenedFromVillage { get; private set; }

    private static LooksStoreController Store => LooksStoreController.Instance;

    public void Show(bool isVisit = false)
    {
        IsOpenedFromVillage = isVisit;
        if (!IsShown) Show(ShowSeconds, UITransitionType.ScaleChange, 0);
    }

    public void Hide()
    {
        if (IsShown) Hide(HideSeconds, UITransitionType.ScaleChange);
    }

    /// <summary>Called before another window hides the wardrobe for a short time, for example during a purchase.</summary>
    /// <param name="comesBack">Whether the store opens again afterwards. False if the player wants to put on the new item.</param>
    public void Leave(bool comesBack) => _isReturning = comesBack && IsShown;

    /// <summary>
    /// Shows the store. The transition "Default" is replaced by scaling, because only <see cref="MenuController"/> knows which transition
    /// is the default one.
    /// </summary>
    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        IsShown = true;
        Tweens.Kill(TargetRectTransform); // Stops a previous animation, which would otherwise continue at the same time.
        base.Show(animationTime, Known(animationType), showDelay, OnComplete);
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        IsShown = false;
        Tweens.Kill(TargetRectTransform);
        base.Hide(animationTime, Known(animationType), OnComplete);
    }

    public void OnLooksStoreItemsUpdated(LooksStoreSaveData data)
    {
        if (data.Key == _LooksStoreData.Id)
        {
            var (owned, all) = (LooksInventoryController.Instance, _LooksStoreData);
            var colors = data.hairColorsIDs.Select(owned.GetHairColorByID).OfType<AvatarLookData>().ToArray();
            var styles = data.hairStylesIDs.Select(owned.GetHairStyleByID).OfType<AvatarLookData>().ToArray();
            // If the player owns all looks of one kind, the store offers more of the other kind instead.
            var missingColors = all.AllHairColors.Where(c => !owned.IsHairColorInInventory(c.ID)).ToArray<AvatarLookData>();
            var missingStyles = all.AllHairStyles.Where(s => !owned.IsHairStyleInInventory(s.ID)).ToArray<AvatarLookData>();
            Fill(_HairColorContainers, missingColors.Length > 0 ? colors : [.. missingStyles.Except(styles), .. colors]);
            Fill(_HairStyleContainers, missingStyles.Length > 0 ? styles : [.. missingColors.Except(colors), .. styles]);
            foreach (var (slot, id) in _AccesoriesContainers.Zip(data.accesoriesIDs))
            {
                if (ClothesInventoryController.Instance.GetClothesByID(id) is { } item) slot.SetData(item);
            }
        }
        _refreshButton.Interactable = _rainbowRefreshButtonOutline.Active = data.remainingRefreshAds > 0;
    }

    public void OnLooksStoreTimerUpdated(LooksStoreSaveData data)
    {
        if (data.Key == _LooksStoreData.Id) _timerText.Text = Offers.TimeLeft(data.timerEndDateTime);
    }

    public void OnClickRefreshButton()
    {
        if (!Offers.IsBlockedByTutorial()) Store.OnClickRefreshLooksStore(_LooksStoreData, noCost: false);
    }

    protected override void OnStarted()
    {
        _refreshButton.Clicked += OnClickRefreshButton;
        if (Owner.Parent?.GetAbove<MenuWindow>() is { } wardrobe) wardrobe.OnFinishShowAnimation += ComeBack;
    }

    private static UITransitionType Known(UITransitionType type) =>
        type == UITransitionType.Default ? UITransitionType.ScaleChange : type;

    private static void Fill(IReadOnlyList<LookStoreItemContainer> slots, IEnumerable<AvatarLookData> looks)
    {
        foreach (var (slot, look) in slots.Zip(looks)) slot.SetData(look);
    }

    private void ComeBack()
    {
        if (_isReturning) Show(IsOpenedFromVillage);
        _isReturning = false;
    }

    private void Begin()
    {
        End();
        Keys.AddBackHandler(MenuController.BackKeyPriority + 2, OnBack);
        Store.InitLooksStoreTimerFirstTime();
        OnLooksStoreItemsUpdated(Store.TempLooksStoreSaveData);
        OnLooksStoreTimerUpdated(Store.TempLooksStoreSaveData);
        _items = Listen(Store, s => s.OnLooksStoreItemsUpdated += OnLooksStoreItemsUpdated,
            s => s.OnLooksStoreItemsUpdated -= OnLooksStoreItemsUpdated);
        _timers = Listen(Store, s => s.OnStoreTimersUpdated += OnLooksStoreTimerUpdated,
            s => s.OnStoreTimersUpdated -= OnLooksStoreTimerUpdated);
    }

    private void End()
    {
        Keys.RemoveBackHandler(OnBack);
        _items?.Dispose();
        _timers?.Dispose();
    }

    /// <summary>Closes the store when the player presses the back key, as the close button does.</summary>
    private bool OnBack()
    {
        if (IsOpenedFromVillage || MenuController.Instance.MenuSystem.CurrentWindow is not CharCustomatizationUI) return false;
        Hide();
        return true;
    }
}
