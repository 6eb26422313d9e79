/*
 * Checks the editing of several products at once, and the daily choice of products in the store.
 * The game starts at noon on a fixed day, so the day only changes when a test advances the clock.
 * The constructor registers both setups and the start scene before the store test starts the loop.
 */
namespace Fernhallow.Tests;

public sealed class TradingTests : IDisposable
{
    private readonly HeadlessGame _game = new("2026-05-01 12:00");

    public TradingTests()
    {
        GameSetup.Register();
        UnusedSetup.Register();
        Scenes.SetStartScene(StoreGallery.Name);
    }

    private static CurrencyData Money => CurrencyManager.Data;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_change_to_several_selected_products_applies_to_each_of_them()
    {
        var pie = NStoreObject.GetProduct(1)!;
        ProductObject[] both = [
            new() { itemGUID = pie.itemGUID, nameKey = "Pie", isRenewable = true }, new() { nameKey = "Tart", isRenewable = true }];
        var edited = new MultipleProductObjects(both);
        Assert.Equal((true, true, pie.inventoryType!.ID), (edited.hasError, edited.multiple_inventory, edited.inventory));
        // The names differ, so nameKey is null and its "multiple" flag is set. Both products are
        // renewable, so that value is given and its flag is not set.
        Assert.Equal((null, true, true, false, true),
            (edited.nameKey, edited.multiple_nameKey, edited.isRenewable, edited.multiple_isRenewable,
            edited.multiple_sellAmmount));
        edited.ApplyNameKeyChanges("Cake");
        edited.ApplyAvailableChanges(false);
        Assert.Equal(("Cake", false), (edited.nameKey, edited.multiple_nameKey));
        Assert.All(both, static p => Assert.Equal(("Cake", false), (p.nameKey, p.available)));
    }

    [Fact]
    public void A_store_keeps_its_products_until_the_next_day()
    {
        Loop.Start();
        _game.Run(1);
        var storeController = Scenes.Find<NStoreController>()!;
        var (first, productCount) = (ProductsOf(storeController), storeController.store.numberOfShowedItems);
        Assert.Equal((productCount, false), (first.Distinct().Count(), storeController.IsStoreSoldOut()));
        // The 7 coins that remain after the purchases show that each product was paid for exactly
        // once.
        Money.Coins = first.Sum(static id => NStoreObject.GetProduct(id)!.costAmmount) + 7;
        foreach (var row in Scenes.FindAll<NItemStoreController>()) row.buyButton.Click();
        Assert.True(storeController.IsStoreSoldOut());
        Assert.Equal(7, Money.Coins);

        _game.Restart();
        _game.Run(1);
        storeController = Scenes.Find<NStoreController>()!;
        Assert.Equal((true, true), (first.SequenceEqual(ProductsOf(storeController)), storeController.IsStoreSoldOut()));
        _game.Clock.Advance(TimeSpan.FromDays(1));
        _game.Restart();
        _game.Run(1);
        // Products of the day before must not return, even if there are too few others: with six
        // places and four others, only four are shown.
        var others = storeController.store.itemIds.Except(first);
        Assert.Equal((Math.Min(productCount, others.Count()), 0),
            (ProductsOf(Scenes.Find<NStoreController>()!).Count, ProductsOf(Scenes.Find<NStoreController>()!).Intersect(first).Count()));

        // The order of the rows is kept, as SequenceEqual also compares the order after the
        // restart.
        static List<int> ProductsOf(NStoreController storeController) =>
        [.. storeController.ItemsOnStore.OfType<NStoreItemBase>().Select(static i => i.Index)];
    }
}
