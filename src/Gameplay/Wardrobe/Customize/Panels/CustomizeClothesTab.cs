/*
 * Fills a container with pooled buttons for one category and keeps the worn piece marked. Enabling
 * the tab builds or refreshes the buttons, then sets the mark. A press reaches OnClothesSelected
 * through the ChoiceList, and the mark moves only if CharCustomizeController puts the piece on.
 * Closing the window returns the buttons to the pool, so the next enabling builds them anew.
 */
namespace Fernhallow;

/// <summary>Tab of the wardrobe with all clothes of one category that the player owns.</summary>
public sealed class CustomizeClothesTab : Component
{
    private readonly ChoiceList<AvatarClothesButton> _ClothesButtons;

    /// <summary>
    /// A field initialiser can't refer to an instance method, so the list is created here.
    /// </summary>
    public CustomizeClothesTab() => _ClothesButtons = new(OnClothesSelected);

    public static event Action<StoreClotheItemData>? OnNewClothesSelected;

    public ClothesCategoryType ClothesTabCategory { get; init; }
    public required SceneObject _ClothesContainer { get; init; }

    public IReadOnlyList<AvatarClothesButton> ClothesButtons => _ClothesButtons.Buttons;

    private static ClothesInventoryController Inventory => ClothesInventoryController.Instance;

    public void InitClothesButtons()
    {
        if (_ClothesButtons.Buttons.Count > 0)
        {
            // Existing buttons follow their amounts themselves, but which of them are visible, and
            // their icons, depend on the selected figure.
            foreach (var button in _ClothesButtons.Buttons)
            {
                button.EnableOutline(false);
                button.SetClothesAvailability();
            }
            return;
        }
        // The first button isn't taken from the inventory; its amount of -1 hides the count and
        // keeps it enabled.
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
        // Buttons hidden for the selected figure are skipped, even if their ID matches.
        _ClothesButtons.Mark(b => b.Owner.Active && b.ClothesData.ClothesID == worn);
        if (_ClothesButtons.Chosen != null) return;
        var usual = ClothesStruct.Instance.CharacterClothes.FirstOrDefault(t => t.Category == ClothesTabCategory)?.DefaultID;
        // A figure that wears nothing of this category shows its default clothes, so the button of these clothes is marked.
        _ClothesButtons.Mark(b => b.ClothesData.ClothesID == usual);
    }

    public void OnClothesSelected(AvatarClothesButton button)
    {
        // Pressing the marked button doesn't put the piece on again, and a refused piece leaves
        // the mark where it was.
        if (button != _ClothesButtons.Chosen && CharCustomizeController.Instance.PutOn(button.ClothesData)) _ClothesButtons.Mark(button);
    }

    /// <summary>
    /// Only this class can raise its event, so other classes have to go through this method.
    /// </summary>
    internal static void RaiseSelected(StoreClotheItemData item) => OnNewClothesSelected.Raise(item);

    public void DespawnClothesButtons() => _ClothesButtons.Return(PoolKeys.CharClothesButton);

    protected override void OnCreated() =>
        Listen(() => CharCustomatizationUI.OnWindowClose += DespawnClothesButtons,
            () => CharCustomatizationUI.OnWindowClose -= DespawnClothesButtons);

    protected override void OnEnabled()
    {
        // The buttons must exist and have their visibility set before the worn one can be found.
        InitClothesButtons();
        SetSelectedClothes();
    }
}
