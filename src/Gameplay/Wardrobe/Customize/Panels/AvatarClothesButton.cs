namespace Fernhallow;

/// <summary>Button for a piece of clothing in the wardrobe, with the number of copies.</summary>
public sealed class AvatarClothesButton : ChoiceButton<AvatarClothesButton>
{
    private Button _Button = null!; // set in OnCreated
    private StoreClotheItemData? _ClothesData;

    public event Action<AvatarClothesButton>? OnClothesSelected { add => Pressed += value; remove => Pressed -= value; }

    public required Label _QuantityText { get; init; }
    public required SceneObject _QuantityContainer { get; init; }
    public required Image _ClothesImage { get; init; }
    public required SceneObject _TutorialHand { get; init; }
    public string _TutorialClothesID { get; init; } = "";

    public StoreClotheItemData ClothesData => _ClothesData!;

    public void SetData(StoreClotheItemData item, int amount)
    {
        _ClothesData = item;
        EnableOutline(false);
        _QuantityContainer.Active = amount >= 0;
        SetAmount(amount);
        SetClothesAvailability();
    }

    /// <summary>
    /// Shows or hides the outline, which marks the clothes that the figure wears. Their button isn't greyed out, even if no other copy is
    /// left.
    /// </summary>
    public override void EnableOutline(bool enable)
    {
        base.EnableOutline(enable);
        _Button.DisabledTint = enable ? Color.White : Ui.DisabledTint;
    }

    /// <param name="amount">Number of copies that are left. A negative number means unlimited.</param>
    public void SetAmount(int amount)
    {
        _QuantityText.Text = amount.ToInvariant();
        _Button.Interactable = amount != 0;
    }

    /// <summary>Hides the button if the selected figure can't wear the piece of clothing.</summary>
    public void SetClothesAvailability()
    {
        // the icon may have changed, because each neighbour has its own icon for the clothes in which it arrived
        _ClothesImage.Sprite = ClothesData.Icon;
        if (CharCustomizeController.Instance.IsAvatarSelected) OnAvatarTabSelected();
        else OnCharacterTabSelected();
        _TutorialHand.Active = FeatureTutorials.IsClothingTutorialActive && ClothesData.ClothesID == _TutorialClothesID;
    }

    public void OnAvatarTabSelected() => Owner.Active = ClothesData.Availabilty != ClothesAvailabilty.OnlyAnimals;

    public void OnCharacterTabSelected() =>
        Owner.Active = ClothesData.Availabilty != ClothesAvailabilty.OnlyAvatar && _ClothesImage.Sprite != null;

    public void SelectClothes() => Press();

    protected override void OnCreated()
    {
        base.OnCreated();
        _Button = Require<Button>();
        _Button.DisabledReason = () => CharCustomizeController.DescribeWearer(ClothesData);
        Listen(() => ClothesInventoryController.OnClothesUpdated += OnClothesUpdated,
            () => ClothesInventoryController.OnClothesUpdated -= OnClothesUpdated);
    }

    private void OnClothesUpdated(string clothesID, int amount)
    {
        if (clothesID == _ClothesData?.ClothesID) SetAmount(amount);
    }
}
