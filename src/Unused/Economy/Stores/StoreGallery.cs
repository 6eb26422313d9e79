/*
 * Builds a small playable store for developers. Register hands Shop to the scene list, and Shop
 * creates the controller, the window around its shelf, a restock button and the money counters.
 * The controller calls NamedStoreCard.Compose for each product, which builds a card and connects
 * its parts to the row that Setup later fills.
 */
namespace Fernhallow;

/// <summary>Developers' scene with a store, in which products can be bought and replaced with new ones.</summary>
public static class StoreGallery
{
    public const string Name = "Store";

    private const int Purse = 500;

    public static void Register() => Scenes.Register(Name, Gallery.Meadow, Shop);

    private static SceneObject Shop()
    {
        // Coins are added only when the player has none, so reopening the scene doesn't pile them
        // up.
        if (!CurrencyManager.Data.HasEnoughCoins(1)) CurrencyManager.Data.AddCoins(Purse);
        var store = TradingManager.GetStore("Tortoise")!;
        var shelf = Ui.Row(RectLayout.Center(900, 300, 0, 50), 40);
        var shelves = new NStoreController
        {
            store = store, storeName = store.idStore, itemTemplate = NamedStoreCard.Compose,
            itemsHolder = shelf
        };
        // The controller sits on the shelf itself; Fill destroys only the shelf's children, so the
        // controller survives each refill.
        shelf.Components.Add(shelves);
        return Ui.Canvas(Name, 0,
            Ui.Window(Ui.Key("CHARACTER_TORTOISE"), 900, 600, null, shelf,
                Ui.TextButton("New goods", shelves.OnTimeUp, RectLayout.At(0.5f, 0, 300, 92, 0, 34))),
            MoneyCounters.Compose("StoreCoins", "StoreGems", RectLayout.At(0, 1, 520, 80, 56, -26), opensStore: false));
    }

    /// <summary>Card of a product that also shows the product's name.</summary>
    private sealed class NamedStoreCard : NItemStoreController
    {
        private Label _name = null!; // set by Compose

        internal static NItemStoreControllerBase Compose()
        {
            var button = Ui.PriceButton("icon-coin", "", null);
            var card = Ui.Card(UiRarity.Common, null, "", button);
            var row = new NamedStoreCard
            {
                itemImage = card.Children[0].Get<Image>()!, price = button.Label(), buyButton = button.Button(),
                _name = card.Part("Name").Get<Label>()!,
            };
            // Fill places row.Owner on the shelf, so the row needs its card before it is returned.
            card.Components.Add(row);
            return row;
        }

        public override void Setup(NStoreItemBase? data, NStoreControllerBase store)
        {
            base.Setup(data, store);
            _name.Text = data == null ? "" : Localization.Get(data.InventoryItem?.NameKey ?? data.Item.nameKey);
        }
    }
}
