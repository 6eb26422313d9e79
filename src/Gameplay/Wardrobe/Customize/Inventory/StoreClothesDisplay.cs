/*
 * Shows one item with its number of copies and reports clicks on it through a static event that
 * all displays share. SetClothesData must come first, since until then clicks and inventory
 * changes have no effect. Afterwards the inventory's OnClothesUpdated keeps the number current.
 */
namespace Fernhallow;

/// <summary>Button for a piece of clothing in <see cref="InventoryClothesUI"/>.</summary>
public sealed class StoreClothesDisplay : Component
{
    /// <summary>
    /// Only exactly -1 means unlimited here; another negative number would be shown as a count.
    /// </summary>
    internal const int Unlimited = -1;

    private StoreClotheItemData? _StoreClothesData;

    public static event Action<StoreClotheItemData>? OnClotheItemDisplayClick;

    public required Button _ClothesButton { get; init; }
    public required Label _RemainingClothesText { get; init; }

    /// <summary>Symbol that is visible if the number of copies is unlimited.</summary>
    public required SceneObject _NoClothesCross { get; init; }

    /// <summary>Object that is visible if the number of copies is limited.</summary>
    public required SceneObject _ClothesObject { get; init; }
    public required SceneObject _AmountObject { get; init; }
    public required Image _IconImage { get; init; }

    public StoreClotheItemData? StoreClothesData => _StoreClothesData;

    public void SetClothesData(StoreClotheItemData item, int amount)
    {
        _StoreClothesData = item;
        // An item without an icon leaves the present sprite in place.
        if (item.Icon is { } icon) _IconImage.Sprite = icon;
        SetAmountText(amount);
    }

    /// <summary>
    /// For example, 3 shows the number, 0 shows it on a disabled button, and -1 shows the symbol
    /// instead and stays clickable.
    /// </summary>
    public void SetAmountText(int amount)
    {
        _RemainingClothesText.Text = amount.ToInvariant();
        _NoClothesCross.Active = amount == Unlimited;
        _ClothesObject.Active = _AmountObject.Active = amount != Unlimited;
        _ClothesButton.Interactable = amount != 0;
    }

    public void OnClick()
    {
        if (_StoreClothesData != null) OnClotheItemDisplayClick.Raise(_StoreClothesData);
    }

    protected override void OnCreated()
    {
        _ClothesButton.Clicked += OnClick;
        // The reason is worked out when it is asked for, so it fits the item shown at that moment.
        _ClothesButton.DisabledReason = () => _StoreClothesData is { } item ? CharCustomizeController.DescribeWearer(item) : "";
    }

    protected override void OnEnabled() => Listen(() => ClothesInventoryController.OnClothesUpdated += OnClothesInventoryUpdate,
        () => ClothesInventoryController.OnClothesUpdated -= OnClothesInventoryUpdate);

    private void OnClothesInventoryUpdate(string clothesID, int amount)
    {
        if (clothesID == _StoreClothesData?.ClothesID) SetAmountText(amount);
    }
}
