namespace Fernhallow;

/// <summary>Takes the colours of what was tapped in a store: gems, a single piece, or all else.</summary>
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
