/*
 * Keeps the offers, the remaining time and the refresh button of the clothes store current while
 * its window is open. Opening the window draws the saved state once and then subscribes to the two
 * events of the store; closing it ends both subscriptions. Cards and timer accept only data whose
 * key matches this store. A tap on the refresh button goes to the store controller, and the cards
 * change when the items event arrives. EnableObjectsTutorial works apart from this and switches
 * the spotlight and the free button.
 */
namespace Fernhallow;

/// <summary>Window of the clothes store, with the current offers, the time until their renewal, and the boxes.</summary>
public sealed class StoreSuitcaseUI : MenuWindow
{
    private const float TutorialDelay = 0.7f;
    private const float TutorialShade = 0.62f;

    /// <summary>
    /// Both subscriptions are made anew at each opening, so the old ones have to be disposed before
    /// these fields are overwritten.
    /// </summary>
    private Subscription? _items;
    private Subscription? _timers;

    /// <summary>Subscribes to the window's events before its cards do. So the offers are set when the cards update themselves.</summary>
    public StoreSuitcaseUI()
    {
        // Handlers run in the order in which they were added, and ShopPieces.Open can attach the
        // cards only after this constructor has returned.
        OnStartShowAnimation += HandleOnStartShowAnimation;
        OnStartHideAnimation += HandleOnStartHideAnimation;
    }

    public required IReadOnlyList<StoreClotheItemContainer> _storeClotheItemContainer { get; init; }
    public required ClotheStoreData _clotheStoreData { get; init; }
    public required ClothesInventoryDatabase _clothesInventoryDatabase { get; init; }
    public required Label _timerText { get; init; }
    public required Button _refreshButton { get; init; }
    public required SceneObject _rainbowRefreshButtonOutline { get; init; }

    /// <summary>Spotlight on the free box during the tutorial.</summary>
    public required UnmaskUIController tutorialMask { get; init; }
    public required SceneObject buttonFree { get; init; }

    private static StoreClothesController Store => StoreClothesController.Instance;

    public void HandleOnStartShowAnimation()
    {
        // Ends subscriptions left from an earlier opening. Otherwise two openings without a close
        // between them would handle each change twice.
        HandleOnStartHideAnimation();
        // Comes before the saved data is read, so that anything it sets there is already part of
        // the first drawing.
        Store.InitClotheStoreTimerFirstTime();
        // The events report only later changes, so the present state has to be drawn by direct
        // calls.
        OnClothesStoreItemsUpdated(Store.TempClothesStoreSaveData);
        OnClothesStoreTimerUpdated(Store.TempClothesStoreSaveData);
        _items = Listen(Store, s => s.OnClothesStoreItemsUpdated += OnClothesStoreItemsUpdated,
            s => s.OnClothesStoreItemsUpdated -= OnClothesStoreItemsUpdated);
        _timers = Listen(Store, s => s.OnStoreTimersUpdated += OnClothesStoreTimerUpdated,
            s => s.OnStoreTimersUpdated -= OnClothesStoreTimerUpdated);
    }

    public void HandleOnStartHideAnimation()
    {
        // The fields are not set to null, so closing and reopening disposes the same subscription
        // twice. Subscription has to allow that.
        _items?.Dispose();
        _timers?.Dispose();
    }

    /// <summary>Shows the saved offers on the cards. Offers without a free card are left out.</summary>
    public void OnClothesStoreItemsUpdated(ClothesStoreSaveData data)
    {
        if (data.Key == _clotheStoreData.Id)
        {
            // Zip stops at the shorter list. With six cards and eight ids the last two ids are
            // dropped; with four ids the last two cards keep what they showed before.
            foreach (var (slot, id) in _storeClotheItemContainer.Zip(data.clothesIDs))
            {
                // An id that the database does not know is skipped, and its card keeps its earlier
                // content.
                if (_clothesInventoryDatabase.GetClothesDataByID(id) is { } item) slot.SetData(item);
            }
        }
        // One test drives both, so the rainbow disappears at the moment the button is disabled, at
        // 0 remaining ads.
        _refreshButton.Interactable = _rainbowRefreshButtonOutline.Active = data.remainingRefreshAds > 0;
    }

    public void OnClothesStoreTimerUpdated(ClothesStoreSaveData data)
    {
        if (data.Key == _clotheStoreData.Id) _timerText.Text = Offers.TimeLeft(data.timerEndDateTime);
    }

    public void OnClickRefreshButton()
    {
        if (!Offers.IsBlockedByTutorial()) Store.OnClickRefreshClothesStore(_clotheStoreData, noCost: false);
    }

    public void EnableObjectsTutorial(bool enable)
    {
        if (enable)
        {
            (tutorialMask.ShowingAlpha, tutorialMask.ShowDelay, tutorialMask.HiddenAlpha) = (TutorialShade, TutorialDelay, 0);
            // The shade, the delay and the hidden alpha are assigned first, so the mask already
            // finds them when it starts.
            tutorialMask.InitUnmask();
        }
        else
        {
            // Has to precede Disable, so that the mask goes away with a hide time of zero.
            tutorialMask.hideTime = 0;
            tutorialMask.Disable();
        }
        buttonFree.Active = enable;
        Log.Info("EnableObjectsTutorial: ".SetColor("#E416F5") + enable);
    }

    protected override void OnStarted() => _refreshButton.Clicked += OnClickRefreshButton;
}
