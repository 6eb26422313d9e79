/*
 * Fills a container with pooled buttons for one clothes category and keeps the outline on the
 * piece that the target wears. Enabling the tab builds or refreshes the buttons and then marks the
 * worn one. A press goes through Swap, which moves copies between wardrobe and target and raises
 * OnNewClothesSelected; the outline moves only after Swap has returned true. Closing the
 * customization window gives the buttons back to the pool.
 */
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

/// <summary>All owned clothes of one category. Put on, a copy leaves the wardrobe, and the one worn before comes back.</summary>
public sealed class CustomizeClothesTab : Component
{
    private readonly ChoiceList<AvatarClothesButton> _ClothesButtons;

    public CustomizeClothesTab() => _ClothesButtons = new(OnClothesSelected);

    public static event Action<StoreClotheItemData>? OnNewClothesSelected;

    public ClothesCategoryType ClothesTabCategory { get; init; }
    public required SceneObject _ClothesContainer { get; init; }

    public IReadOnlyList<AvatarClothesButton> ClothesButtons => _ClothesButtons.Buttons;

    private static ClothesInventoryController Inventory => ClothesInventoryController.Instance;

    /// <summary>Lets the target change into something else, if it can.</summary>
    /// <returns>False when nothing has changed.</returns>
    public static bool Swap(StoreClotheItemData item)
    {
        var target = CharCustomizeController.Instance;
        var worn = target.FindWorn(item.ClothesCategory);
        // Both refusals come before any count changes, so a false return leaves wardrobe and
        // target as they were.
        if (worn == item.ClothesID || !target.CanWear(item)) return false;
        if (worn != null) Inventory.RemoveClothesToCharacter(worn);
        Inventory.RemoveClothesFromInventory(item.ClothesID, 1);
        OnNewClothesSelected.Raise(item);
        return true;
    }

    public void InitClothesButtons()
    {
        // With buttons already there, taking more would show each piece twice, so only outline and
        // availability are renewed.
        if (_ClothesButtons.Buttons.Count > 0)
        {
            foreach (var button in _ClothesButtons.Buttons)
            {
                button.EnableOutline(false);
                button.SetClothesAvailability();
            }
            return;
        }
        // The first button holds an entry that isn't from the inventory, and its amount is -1
        // instead of a count of copies.
        _ClothesButtons.Take(PoolKeys.CharClothesButton, _ClothesContainer).SetData(new OwnClotheItemData(ClothesTabCategory), -1);
        foreach (var item in Inventory.GetClothesInInventoryByCategory(ClothesTabCategory))
        {
            _ClothesButtons.Take(PoolKeys.CharClothesButton, _ClothesContainer)
                .SetData(item, Inventory.GetInventoryAmountByID(item.ClothesID));
        }
    }

    public void SetSelectedClothes()
    {
        var worn = CharCustomizeController.Instance.FindWorn(ClothesTabCategory);
        // An inactive button is no match even if its piece is the worn one; the category's default
        // is tried next, without asking whether its button is active.
        _ClothesButtons.Mark(b => b.Owner.Active && b.ClothesData.ClothesID == worn);
        if (_ClothesButtons.Chosen != null) return;
        var usual = ClothesStruct.Instance.CharacterClothes.FirstOrDefault(t => t.Category == ClothesTabCategory)?.DefaultID;
        _ClothesButtons.Mark(b => b.ClothesData.ClothesID == usual); // as the figure shows it, too
    }

    public void OnClothesSelected(AvatarClothesButton button)
    {
        // The chosen button is ruled out first, so pressing it again never reaches Swap.
        if (button != _ClothesButtons.Chosen && Swap(button.ClothesData)) _ClothesButtons.Mark(button);
    }

    public void DespawnClothesButtons() => _ClothesButtons.Return(PoolKeys.CharClothesButton);

    protected override void OnCreated() =>
        Listen(() => CharCustomatizationUI.OnWindowClose += DespawnClothesButtons,
            () => CharCustomatizationUI.OnWindowClose -= DespawnClothesButtons);

    protected override void OnEnabled()
    {
        InitClothesButtons();
        SetSelectedClothes();
    }
}
