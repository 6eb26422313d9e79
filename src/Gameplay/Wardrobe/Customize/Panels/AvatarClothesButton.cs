namespace Fernhallow;

/// <summary>A piece in the wardrobe, with how many copies hang there.</summary>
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

    /// <summary>What is worn looks bright, even when it was the last copy.</summary>
    public override void EnableOutline(bool enable)
    {
        base.EnableOutline(enable);
        _Button.DisabledTint = enable ? Color.White : Ui.DisabledTint;
    }

    /// <param name="amount">Below 0 there is no end of them.</param>
    public void SetAmount(int amount)
    {
        _QuantityText.Text = amount.ToInvariant();
        _Button.Interactable = amount != 0;
    }

    /// <summary>Only what the one before the mirror can wear is seen.</summary>
    public void SetClothesAvailability()
    {
        _ClothesImage.Sprite = ClothesData.Icon; // what somebody came in looks different on everybody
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
