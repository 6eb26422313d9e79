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
    public void Products_that_are_edited_together_become_alike()
    {
        var pie = NStoreObject.GetProduct(1)!;
        ProductObject[] both = [
            new() { itemGUID = pie.itemGUID, nameKey = "Pie", isRenewable = true }, new() { nameKey = "Tart", isRenewable = true }];
        var edited = new MultipleProductObjects(both);
        Assert.Equal((true, true, pie.inventoryType!.ID), (edited.hasError, edited.multiple_inventory, edited.inventory));
        Assert.Equal((null, true, true, false, true),
            (edited.nameKey, edited.multiple_nameKey, edited.isRenewable, edited.multiple_isRenewable,
            edited.multiple_sellAmmount));
        edited.ApplyNameKeyChanges("Cake");
        edited.ApplyAvailableChanges(false);
        Assert.Equal(("Cake", false), (edited.nameKey, edited.multiple_nameKey));
        Assert.All(both, static p => Assert.Equal(("Cake", false), (p.nameKey, p.available)));
    }

    [Fact]
    public void The_shelves_stay_as_they_are_until_new_goods_are_due()
    {
        Loop.Start();
        _game.Run(1);
        var shelves = Scenes.Find<NStoreController>()!;
        var (first, places) = (Things(shelves), shelves.store.numberOfShowedItems);
        Assert.Equal((places, false), (first.Distinct().Count(), shelves.IsStoreSoldOut()));
        Money.Coins = first.Sum(static id => NStoreObject.GetProduct(id)!.costAmmount) + 7;
        foreach (var row in Scenes.FindAll<NItemStoreController>()) row.buyButton.Click();
        Assert.True(shelves.IsStoreSoldOut());
        Assert.Equal(7, Money.Coins);

        _game.Restart();
        _game.Run(1);
        shelves = Scenes.Find<NStoreController>()!;
        Assert.Equal((true, true), (first.SequenceEqual(Things(shelves)), shelves.IsStoreSoldOut()));
        _game.Clock.Advance(TimeSpan.FromDays(1));
        _game.Restart();
        _game.Run(1);
        var others = shelves.store.itemIds.Except(first);
        Assert.Equal((Math.Min(places, others.Count()), 0),
            (Things(Scenes.Find<NStoreController>()!).Count, Things(Scenes.Find<NStoreController>()!).Intersect(first).Count()));

        static List<int> Things(NStoreController shelves) => [.. shelves.ItemsOnStore.OfType<NStoreItemBase>().Select(static i => i.Index)];
    }
}
