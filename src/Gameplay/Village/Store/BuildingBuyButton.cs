namespace Fernhallow;

/// <summary>
/// Card in the building store. It shows a building for sale, or as the last card a message that more buildings will come.
/// </summary>
public sealed class BuildingBuyButton : Component, IClicked
{
    /// <summary>Angle by which a card shakes, large enough to be noticed.</summary>
    private const float CardShakeDegrees = 5;
    private const float LockShakeDegrees = 24;

    private BuildingData? _buildingData;

    public BuildingBuyButtonState buttonState { get; private set; }

    public CurrencyData CurrencyData { get => field ??= CurrencyManager.Instance.CurrencyData; set; } = null!;

    /// <summary>Outline that marks a building which the player can afford.</summary>
    public required SceneObject _NewOutline { get; init; }
    public required Label _BuildingName { get; init; }
    public required Image _BuildingIcon { get; init; }
    public required Button _BuyButton { get; init; }
    public required SceneObject _BlockedObject { get; init; }
    public required SceneObject _ActiveBuyButton { get; init; }
    public required SceneObject _CheckMarkObject { get; init; }
    public required Label _ActivePriceText { get; init; }

    public required SceneObject Lock { get; init; }

    /// <summary>Names the building that the player needs first.</summary>
    public required Label NeededText { get; init; }

    /// <summary>Shows what the building gives and how often. The player should know that before buying it.</summary>
    public required (SceneObject Row, Label Amount, Image Goods, Label Pause) Yield { get; init; }

    /// <summary>Background of the price. It shows <see cref="Affordable"/> or <see cref="Unaffordable"/>.</summary>
    public required Image PricePlate { get; init; }
    public required (Sprite Plate, TextStyle PriceStyle) Affordable { get; init; }
    public required (Sprite Plate, TextStyle PriceStyle) Unaffordable { get; init; }

    public required SceneObject _CommingSoonObject { get; init; }

    /// <summary>Texts of the last card: more buildings will come, or the village is complete.</summary>
    public required (SceneObject More, SceneObject Complete) FinalMessages { get; init; }
    public required SceneObject freeButton { get; init; }

    public BuildingData? BuildingData => _buildingData;

    public void SetBuildingData(BuildingData? buildingData) => _buildingData = buildingData;

    /// <summary>Shows the name and image of the building, and hides all other parts until <see cref="SetButtonState"/> is called.</summary>
    public void Init()
    {
        var hasBuilding = _buildingData != null;
        foreach (var part in (ReadOnlySpan<SceneObject>)
            [_NewOutline, _BlockedObject, _ActiveBuyButton, _CheckMarkObject, freeButton, Yield.Row]) part.Active = false;
        _CommingSoonObject.Active = !hasBuilding;
        _BuildingName.Owner.Active = _BuildingIcon.Owner.Active = hasBuilding;
        buttonState = BuildingBuyButtonState.None;
        if (_buildingData == null) return;
        _BuildingIcon.Sprite = _buildingData.BuyIcon;
    }

    public void SetButtonState(IReadOnlyList<BuildingObject> placedBuildings)
    {
        if (_buildingData is not { } building)
        {
            FinalMessages.Complete.Active = Owner.GetAbove<BuildingStoreUI>() is { IsSoldOut: true }
                && GridAreas_StateController.Instance.GetNextAreaToUnlock() == null;
            FinalMessages.More.Active = !FinalMessages.Complete.Active;
            return;
        }
        _BuildingName.Text = Localization.Get(building.BuildingName); // the language may have changed since the card was created
        _ActivePriceText.Text = Numbers.Format(building.Price);
        buttonState = IsSoldOut(placedBuildings) ? BuildingBuyButtonState.BoughtMaxTimes
            : building.NeededBuilding is { } needed && !placedBuildings.Any(b => b.MySaveData.DataId == needed.ID)
            ? BuildingBuyButtonState.Blocked
            : BuildingBuyButtonState.Buyable;
        _CheckMarkObject.Active = buttonState == BuildingBuyButtonState.BoughtMaxTimes;
        _BlockedObject.Active = buttonState == BuildingBuyButtonState.Blocked;
        if (_BlockedObject.Active)
            NeededText.Text = Localization.GetFormat("Store_Needs", Localization.Get(building.NeededBuilding!.BuildingName));
        _ActiveBuyButton.Active = buttonState == BuildingBuyButtonState.Buyable;
        _BuyButton.Interactable = _ActiveBuyButton.Active && Owner.Get<UITutorialButton>() is not { IsClosed: true };
        ShowYield(building as SpecialBuildingData);
        var canPay = CurrencyData.HasEnoughCoins(building.Price);
        _NewOutline.Active = _ActiveBuyButton.Active && canPay;
        (PricePlate.Sprite, _ActivePriceText.Style) = canPay ? Affordable : Unaffordable;
    }

    /// <summary>Whether the village has as many of these buildings as are allowed.</summary>
    internal bool IsSoldOut(IReadOnlyList<BuildingObject> placedBuildings)
    {
        var placed = placedBuildings.Count(b => b.MySaveData.DataId == _buildingData?.ID);
        return placed >= 1 && placed >= _buildingData?.TimesCanBeBought;
    }

    public void EnableButtonInteractable(bool enable) => _BuyButton.Interactable = enable;

    public void EnableFreeButton(bool enable) => (freeButton.Active, _ActiveBuyButton.Active) = (enable, !enable);

    public void UnableButtonToTutorial() =>
        Owner.Get<UITutorialButton>()?.SetTutorialStep(TutorialKeys.BuyRestingBuilding, ButtonTutorialState.Interactable);

    /// <summary>Lets the player choose a place for the building. The player pays when confirming the place.</summary>
    public void TryBuyBuilding()
    {
        var builder = PlaceableObjects_Builder.Instance;
        if (_buildingData is not { } building || builder.IsBuildingMode) return; // the player is already placing a building
        var guide = BuildingsTutorialsSnuvel.Instance.OrNull();
        if (guide?.CurrentTutorial is { } tutorial && tutorial.idBuilding != building.ID) return;
        var menu = MenuController.Instance;
        // The free plots are checked before the price. Otherwise the player might exchange gems for coins that can't be spent.
        if (builder.GetAvailableCoordsForContent(building.Size, building.ContentMask) is not { } free)
        {
            Log.Info("No available coords");
            var (isFull, isAllOpen) = (BuildingStoreButton.HasNoPlot, GridAreas_StateController.Instance.GetNextAreaToUnlock() == null);
            Refuse(Localization.Get((isFull, isAllOpen) switch
            {
                (true, true) => "Store_NoPair",
                (true, false) => "Store_Full",
                (false, true) => "Store_NoRow",
                (false, false) => "Store_NoRoom",
            }), isFull ? null : building.Size);
            return;
        }
        if (!CurrencyData.HasEnoughCoins(building.Price))
        {
            Shortage.OpenExchange(CurrencyType.Coins, building.Price);
            menu.AddWindowToQueue(WindowIDs.BUILDING_STORE_WINDOW_ID);
            return;
        }
        // If the player has tapped before the tutorial pointed at the button, the skipped steps are finished here.
        while (guide?.CurrentStep is { isPlacedAStep: false }) guide.OnClickButton();
        builder.Begin(building, CoordOfTutorial() ?? Dice.Pick(PlotsInSight.SortBySight(free, building)), building.Price);
        menu.GoBack();
    }

    void IClicked.OnClicked(Pointer pointer)
    {
        if (buttonState == BuildingBuyButtonState.Blocked)
        {
            Refuse(NeededText.Text);
            Lock.Shake(LockShakeDegrees);
        }
        // shakes the card of a building that is already built or not available yet
        else if (buttonState != BuildingBuyButtonState.Buyable) Owner.Shake(CardShakeDegrees);
    }

    protected override void OnCreated() => _BuyButton.Clicked += TryBuyBuilding;

    private void Refuse(string reason, Vector2Int? plots = null)
    {
        Owner.GetAbove<BuildingStoreUI>()?.Refuse(reason, plots);
        Owner.ShakeHead(CardShakeDegrees);
    }

    private void ShowYield(SpecialBuildingData? building)
    {
        Yield.Row.Active = _ActiveBuyButton.Active && building is { Timer: > 0 };
        if (!Yield.Row.Active) return;
        Yield.Amount.Text = Numbers.Format(building!.Reward);
        Yield.Goods.Sprite = Sprites.Get(building.GivesGems ? "icon-gem" : "icon-coin");
        Yield.Pause.Text = building.Timer < 60 ? Localization.GetFormat("Store_InMinutes", building.Timer)
            : Localization.GetFormat("Store_InHours", building.Timer / 60);
    }

    /// <summary>Returns the cell on which the main tutorial places the building, or null if the tutorial prescribes no cell.</summary>
    private static Vector3Int? CoordOfTutorial()
    {
        if (!GameStates.Is(GameState.MainTutorial)) return null;
        Vector3Int? coord = TutorialManager.Finished(TutorialKeys.BuyTaskBuilding) ? null : new Vector3Int(3, 0);
        return !TutorialManager.Trigger(TutorialKeys.BuyRestingBuilding)
            && TutorialManager.Finished(TutorialKeys.ForestDialog) ? new Vector3Int(0, 3) : coord;
    }
}
