/*
 * Binds one store product to an image, a price label and a buy button. Setup chooses between the
 * for-sale and the sold look and connects the button only for the first. A click runs OnBuy, which
 * has the model pay, then the controller record the sale, then the label show it as sold.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Shows a product of a store with its sprite, its price and a button.</summary>
public class NItemStoreController : NItemStoreControllerBase
{
    public required Image itemImage { get; init; }
    public required Label price { get; init; }
    public required Button buyButton { get; init; }

    public override void Setup(NStoreItemBase? data, NStoreControllerBase store)
    {
        base.Setup(data, store);
        // Setup can run again on the same row; without this, one click would call OnBuy twice.
        buyButton.Clicked -= OnBuy;
        var isForSale = data is { InventoryItem: not null } and not { SerializedData.tierUnlocked: true };
        itemImage.Owner.Active = isForSale && data!.InventoryItem!.Icon != null;
        if (!isForSale)
        {
            ShowSold();
            return;
        }
        price.Text = data!.Cost.ToString(CultureInfo.InvariantCulture);
        itemImage.Sprite = data.InventoryItem!.Icon;
        buyButton.Clicked += OnBuy;
    }

    public virtual void OnBuy()
    {
        if (Model is null or { SerializedData.tierUnlocked: true } || controller == null || !Model.OnBuy(controller, 1)) return;
        Model = controller.OnBuyItem(Model);
        ShowSold();
    }

    private void ShowSold() => price.Text = Localization.Get("Store_Sold");
}
