/*
 * Checks the inventory, the store of the tortoise and the modifiers that decide about prices,
 * availability and conditions. The game's clock starts on Friday, 1 May 2026 at noon, and dates
 * and time ranges are calculated from there. Amounts and coins live in the save, so some tests
 * restart the game or write to the save directly to see what is read back. Each test starts a new
 * game with the registered content.
 */
namespace Fernhallow.Tests;

public sealed class TradingTests : IDisposable
{
    private readonly HeadlessGame _game = new("2026-05-01 12:00");

    public TradingTests() => GameSetup.Register(Gallery.Name);

    /// <summary>
    /// Looked up on every use rather than kept in a field, so a test gets the current store.
    /// </summary>
    private static NStoreObject Tortoise => TradingManager.GetStore("Tortoise")!;
    private static CurrencyData Money => CurrencyManager.Data;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_amount_of_an_item_has_limits_and_the_date_of_the_first_item_is_kept()
    {
        var pie = InventoryDatabase.GetItemByName("WarmPie")!;
        Assert.Equal((0, false, "TortoiseGoods"), (pie.GetAmount(), pie.IsUnlocked(), pie.ParentInventory!.DataName));
        // The limit of this item is 1, so 5 is cut down to 1. After SetTopAmount lifts the limit,
        // 500 is accepted, and a negative amount becomes 0.
        pie.SetAmount(5);
        Assert.Equal((1, "05/01/2026 12:00:00"), (pie.GetAmount(), pie.GetFirstUnlockDate()));
        _game.Clock.Advance(TimeSpan.FromDays(1));
        pie.SetTopAmount(0, isUnlimited: true);
        pie.SetAmount(500);
        // The item is fetched again by its ID, so the amount and date must come from the save. The
        // date is still that of the first day, although the amount changed a day later.
        _game.Restart();
        pie = InventoryDatabase.GetItemByID(pie.ID)!;
        Assert.Equal((500, "05/01/2026 12:00:00"), (pie.GetAmount(), pie.GetFirstUnlockDate()));
        pie.SetAmount(-3);
        Assert.Equal(0, pie.GetAmount());

        // An amount that is no number is logged and read as 0. The date is kept as plain text, so
        // "yesterday" passes through unchanged.
        SaveManager.SetPersistentVariable(pie.StoredJsonSmVariableID, """{"amount":"many","firstUnlockDate":"yesterday"}""");
        _game.Expect("The saved values of WarmPie can't be read");
        pie.InitializeStoredData();
        Assert.Equal((0, "yesterday"), (pie.GetAmount(), pie.GetFirstUnlockDate()));
    }

    [Fact]
    public void The_save_declares_the_variable_of_every_item()
    {
        Assert.NotEmpty(InventoryDatabase.GetAllItems());
        foreach (var item in InventoryDatabase.GetAllItems())
        {
            // Stays null when the item has no older variable to report. Collection, name, type and
            // default value must agree with what the save declares under the same id.
            VariableRev? older = null;
            var wanted = item.GetStoredDataSMVariableForReview(ref older);
            var declared = SaveManager.GetPersistentVariableBase(wanted.idVariable)!.GetVariableRev();
            Assert.Equal((wanted.collectionName, wanted.variableName, wanted.typeData, wanted.defValueString, null),
                (declared.collectionName, declared.variableName, declared.typeData, declared.defValueString, older));
        }
    }

    [Fact]
    public void A_valid_purchase_takes_the_price_and_adds_the_item_and_an_invalid_purchase_does_nothing()
    {
        var price = NStoreObject.GetProduct(0)!.costAmmount;
        // Enough for the first product with exactly 40 coins left, which the refused purchases
        // after it must not touch.
        Money.Coins = price + 40;
        var shown = 0;
        Money.OnCoinsUpdated += coins => shown = coins;
        Assert.True(Tortoise.buyProduct(0, 1)); // buys the kite string
        Assert.False(Tortoise.buyProduct(2, 1)); // the second voice costs more than 40 coins
        Assert.False(Tortoise.buyProduct(1, 2)); // two pies cost more than 40 coins, too
        Assert.False(Tortoise.buyProduct(1, -1));
        Assert.Equal((40, 40, 1), (Money.Coins, shown, Tortoise.GetUnlockedProducts().Count));
        _game.Expect("The product 9 dont exist in this store (Tortoise)");
        Assert.False(Tortoise.buyProduct(9, 1));
        // The only kite string can be sold once. The second sale finds none left and pays nothing.
        Assert.True(NStoreObject.GetProduct(0)!.SellItem(1));
        Assert.False(NStoreObject.GetProduct(0)!.SellItem(1));
        Assert.Equal((40 + NStoreObject.GetProduct(0)!.sellAmmount, 0), (Money.Coins, Tortoise.GetUnlockedProducts().Count));
    }

    [Fact]
    public void The_price_modifier_of_a_product_has_priority_over_the_modifier_of_its_store()
    {
        static NEconomyModifier Times(float factor, bool available = true) => new() { CostPriceMultiplier = factor, Available = available };
        // Product 0 has a modifier of its own, which adds to the price. The entry of product 1 is
        // empty: it keeps its plain price, the factor 2 isn't applied, and it counts as
        // unavailable.
        var store = new NStoreObject
        {
            itemIds = [0, 1], storeModifier = [Times(1), Times(2, available: false)],
            modifiers = new()
            {
                arrayModifiers = [new() { modifiers = [new() { CostAdditive = true, CostAdditiveAmount = 2.5f }] },
                new()]
            },
        };
        var now = NTimeManager.CurrentTime;
        var price = NStoreObject.GetProduct(0)!.costAmmount + 2; // the modifier adds 2.5 coins, and the price is rounded down
        Assert.Equal((price, true), (store.getPrice(0, now, isItem: true)[0], store.IsAvailable(0, now, isItem: true)));
        Assert.Equal((NStoreObject.GetProduct(1)!.costAmmount, false),
            (store.getPrice(1, now, isItem: true)[0], store.IsAvailable(1, now, isItem: true)));
        Assert.Equal([0], store.GetAvailableProducts(now).Select(static p => p.index));
    }

    /// <summary>
    /// A range may wrap: 22-3 covers 23:30 but not 04:00, and 360-10 covers 3 January. Days of the
    /// year are counted as in a leap year, so 1 March is day 61 in 2026 as well as in 2028, and day
    /// 60 is only 29 February. The last row fails because of its year alone.
    /// </summary>
    [Theory]
    [InlineData("2026-05-01 23:30", true, "22-3")]
    [InlineData("2026-05-01 04:00", false, "22-3")]
    [InlineData("2026-05-06 10:00", true, "9-17 1-5")] // a Wednesday
    [InlineData("2026-05-09 10:00", false, "9-17 1-5")]
    [InlineData("2026-03-01 10:00", true, "0-23 0-6 61-61")]
    [InlineData("2028-03-01 10:00", true, "0-23 0-6 61-61")]
    [InlineData("2028-02-29 10:00", true, "0-23 0-6 60-60")]
    [InlineData("2026-03-01 10:00", false, "0-23 0-6 60-60")]
    [InlineData("2027-01-03 10:00", true, "0-23 0-6 360-10 2025-2027")]
    [InlineData("2028-01-03 10:00", false, "0-23 0-6 360-10 2025-2027")]
    public void A_time_modifier_only_applies_at_its_hours_and_on_its_days_and_dates(string at, bool expected, string windows)
    {
        var time = new NTimeModifier();
        // The position of a range selects its kind: hours, weekdays, days of the year, years.
        // "9-17 1-5" thus means 9 to 17 o'clock from Monday to Friday.
        foreach (var (kind, window) in windows.Split(' ').Index())
        {
            var ends = window.Split('-').Select(int.Parse).ToArray();
            time.AddLapse(new NewGenericTimeInfo((Modifier)kind, ends[0], ends[1]));
        }
        Assert.Equal(expected, time.Evaluate(DateTime.Parse(at, null)));
    }

    [Fact]
    public void A_time_modifier_is_evaluated_again_when_its_first_time_range_ends()
    {
        var time = new NTimeModifier();
        time.AddHours(9, 14);
        time.AddDays(5, 5);
        Assert.True(time.Evaluate(NTimeManager.CurrentTime)); // Friday at noon
        // The last hour is included, so the range ends at 14:59:59, 2:59:59 after noon. The range
        // of days lasts until the end of Friday, so the earlier end counts.
        Assert.Equal(new TimeSpan(2, 59, 59), time.TicksToConclude(NTimeManager.CurrentTime));
        time = new NTimeModifier();
        time.AddHours(12, 3);
        time.AddDays(5, 5);
        Assert.True(time.Evaluate(NTimeManager.CurrentTime));
        // Noon on Friday plus 13 hours is 01:00 on Saturday, which lies within the hours from 12
        // to 3.
        _game.Clock.Advance(TimeSpan.FromHours(13));
        Assert.False(time.Evaluate(NTimeManager.CurrentTime)); // the hour matches, but the day is Saturday
    }

    [Fact]
    public void Conditions_compare_saved_numbers_and_are_false_for_unknown_values()
    {
        Money.Coins = 12;
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!.IdVariable;
        var gems = SaveManager.GetPersistentVariableBase("Currency", "Gems")!.IdVariable;
        // Tests a single condition on the 12 coins in a new modifier, so earlier conditions don't
        // interfere.
        bool Holds(operation how, string value)
        {
            var conditions = new NVarModifier();
            conditions.AddVariable(coins, how, value);
            return conditions.Evaluate();
        }
        // 12 is greater than 9 as a number, though not as text. "12.0" isn't equal to the whole
        // number 12, and "a few" can't be compared, so both are false.
        Assert.Equal([true, false, true, false, false, true], new[]
        {
            Holds(operation.greater, "9"), Holds(operation.less, "9"), Holds(operation.equal, "12"), Holds(operation.equal, "12.0"),
            Holds(operation.greater, "a few"), Holds(operation.different, "13"),
        });
        var both = new NVarModifier();
        // The second value can also be the id of another variable, here the gems, whose saved
        // amount is then compared.
        both.AddVariable(coins, operation.greaterEqual, gems);
        Assert.True(both.Evaluate());
        // All conditions have to hold, and one about an unknown variable is false even for
        // "different".
        both.AddVariable(Guid.Parse("11111111-2222-3333-4444-555555555555"), operation.different, "1");
        Assert.False(both.Evaluate());
    }
}
