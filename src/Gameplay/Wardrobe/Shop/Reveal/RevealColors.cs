namespace Fernhallow;

/// <summary>
/// Base class for components that get their colours from the offer that the player has tapped. There are three sets of colours: for boxes
/// that cost gems, for other boxes, and for single items.
/// </summary>
public abstract class RevealColors : Component
{
    public void OnLookSelected(AvatarLookData look) => ApplyGift();

    public void OnClothesItemSelected(StoreClotheItemData item) => ApplyGift();

    public void OnClothesBoxSelected(ClotheBoxData box) => Apply(box.CurrencyType);

    public void OnLooksBoxSelected(LooksBoxData box) => Apply(box.CurrencyType);

    public void OnSelectedClotheToBuy(StoreClotheItemData item) => Apply(item.CurrencyType);

    private protected abstract void ApplyBasic();

    private protected abstract void ApplyPremium();

    private protected abstract void ApplyGift();

    protected override void OnCreated()
    {
        Listen(() => StoreClotheBoxContainerUI.OnSuitcaseSelectedToBuy += OnClothesBoxSelected,
            () => StoreClotheBoxContainerUI.OnSuitcaseSelectedToBuy -= OnClothesBoxSelected);
        Listen(() => StoreClotheItemContainer.OnSelectedClotheToBuy += OnClothesItemSelected,
            () => StoreClotheItemContainer.OnSelectedClotheToBuy -= OnClothesItemSelected);
        Listen(() => LookStoreItemContainer.OnSelectedLookToBuy += OnLookSelected,
            () => LookStoreItemContainer.OnSelectedLookToBuy -= OnLookSelected);
        Listen(() => VadoTreeBuilding.OnSelectedClotheToGive += OnClothesItemSelected,
            () => VadoTreeBuilding.OnSelectedClotheToGive -= OnClothesItemSelected);
        Listen(() => StoreLooksBoxContainerUI.OnSuitcaseSelectedToBuy += OnLooksBoxSelected,
            () => StoreLooksBoxContainerUI.OnSuitcaseSelectedToBuy -= OnLooksBoxSelected);
    }

    private void Apply(CurrencyType currency)
    {
        if (currency == CurrencyType.Gems) ApplyPremium();
        else ApplyBasic();
    }
}
