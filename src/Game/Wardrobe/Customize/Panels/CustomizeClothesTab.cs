using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

/// <summary>All owned clothes of one category. Put on, a copy leaves the wardrobe, and the one worn before comes back.</summary>
public sealed class CustomizeClothesTab : Component
{
    private static readonly ResetAtRestart _reset = new(static () => OnNewClothesSelected = null);

    private readonly List<AvatarClothesButton> _ClothesButtons = [];
    private AvatarClothesButton? _CurrentClothesSelected;

    public static event Action<StoreClotheItemData>? OnNewClothesSelected;

    public ClothesCategoryType ClothesTabCategory { get; init; }
    public required SceneObject _ClothesContainer { get; init; }

    public IReadOnlyList<AvatarClothesButton> ClothesButtons => _ClothesButtons;

    private static ClothesInventoryController Inventory => ClothesInventoryController.Instance;

    /// <summary>Lets the target change into something else, if it can.</summary>
    /// <returns>False when nothing has changed.</returns>
    public static bool Swap(StoreClotheItemData item)
    {
        var target = CharCustomizeController.Instance;
        var worn = target.FindWorn(item.ClothesCategory);
        if (worn == item.ClothesID || !target.CanWear(item)) return false;
        if (worn != null) Inventory.AddClothesToInventory(worn, 1, NewClothes: false);
        Inventory.RemoveClothesFromInventory(item.ClothesID, 1);
        OnNewClothesSelected.Raise(item);
        return true;
    }

    public void InitClothesButtons()
    {
        if (_ClothesButtons.Count > 0)
        {
            foreach (var button in _ClothesButtons)
            {
                button.EnableOutline(false);
                button.SetClothesAvailability();
            }
            return;
        }
        foreach (var item in Inventory.GetClothesInInventoryByCategory(ClothesTabCategory))
        {
            var button = PooledButtons.Take<AvatarClothesButton>(PoolKeys.CharClothesButton, _ClothesContainer);
            _ClothesButtons.Add(button);
            button.SetData(item, Inventory.GetInventoryAmountByID(item.ClothesID));
            button.OnClothesSelected += OnClothesSelected;
        }
    }

    public void SetSelectedClothes()
    {
        var worn = CharCustomizeController.Instance.FindWorn(ClothesTabCategory);
        ChoiceButton.Mark(ref _CurrentClothesSelected, _ClothesButtons.Find(b => b.ClothesData.ClothesID == worn));
    }

    public void OnClothesSelected(AvatarClothesButton button)
    {
        if (button != _CurrentClothesSelected && Swap(button.ClothesData)) ChoiceButton.Mark(ref _CurrentClothesSelected, button);
    }

    public void DespawnClothesButtons()
    {
        foreach (var button in _ClothesButtons)
        {
            button.OnClothesSelected -= OnClothesSelected;
            PooledButtons.Return(PoolKeys.CharClothesButton, button);
        }
        _ClothesButtons.Clear();
        _CurrentClothesSelected = null;
    }

    protected override void OnCreated() =>
        Listen(() => CharCustomatizationUI.OnWindowClose += DespawnClothesButtons,
            () => CharCustomatizationUI.OnWindowClose -= DespawnClothesButtons);

    protected override void OnEnabled()
    {
        InitClothesButtons();
        SetSelectedClothes();
    }
}
