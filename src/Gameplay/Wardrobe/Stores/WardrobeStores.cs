/*
 * Turns the rows of two tables into the settings objects that the clothes store, the looks store
 * and their boxes work with. Register gives Resources one factory for each settings type, and the
 * internal properties load the results under the same type-based key, so Register has to run
 * before any of them is read. The factories combine table cells with the priced clothes, hair
 * styles and hair colours. The Read helpers at the end turn cells into weights, timers and claim
 * counts.
 */
namespace Fernhallow;

/// <summary>Settings of both stores and their boxes, from the tables "wardrobe-stores" and "wardrobe-boxes".</summary>
internal static class WardrobeStores
{
    /// <summary>
    /// Id of the piece of clothing that the player wins during the tutorial, for the first neighbour. The neighbour arrived in other
    /// clothes.
    /// </summary>
    internal const string TutorialGift = "knit";

    internal static ClotheStoreData ClothesStore => Get<ClotheStoreData>();

    internal static LooksStoreData LooksStore => Get<LooksStoreData>();

    /// <summary>
    /// Ids must be unique in the table, because StoreClothesController builds a dictionary from
    /// this list and a duplicate key throws there.
    /// </summary>
    internal static IReadOnlyList<ClotheBoxData> ClotheBoxes => Get<BoxList<ClotheBoxData>>().All;

    internal static IReadOnlyList<LooksBoxData> LooksBoxes => Get<BoxList<LooksBoxData>>().All;

    private static ClothesInventoryDatabase Clothes => Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!;

    /// <summary>All clothes that have a price. Every player owns the others from the start.</summary>
    private static IReadOnlyList<StoreClotheItemData> ForSale => [.. Clothes.AvailableClothes.Where(static c => c.Price > 0)];

    /// <summary>
    /// Filters ForSale by type, so a priced accessory is in the pool of the clothes store as well
    /// as in that of the looks store.
    /// </summary>
    private static IReadOnlyList<StoreClotheItemData> ForTheHead => [.. ForSale.OfType<StoreAccessoryItemData>()];

    private static IReadOnlyList<AvatarHairStyleData> Styles =>
        [.. LookCatalogue.All<AvatarHairStyleData>().Where(static l => l.Price > 0)];

    private static IReadOnlyList<AvatarHairColorData> Colors =>
        [.. LookCatalogue.All<AvatarHairColorData>().Where(static l => l.Price > 0)];

    internal static void Register()
    {
        // The first offers are looked up among all clothes and not in ForSale, so a price isn't
        // required of them. OfType drops ids that yield null or another kind of item.
        Register(static () =>
        {
            var row = Store("clothes");
            return new ClotheStoreData
            {
                Id = row.Text("id"),
                RefreshCurrencyType = CurrencyType.Ad,
                AllClothes = ForSale,
                DefaultStoreClothes = [.. row.Text("first").Split(' ').Select(Clothes.GetClothesDataByID).OfType<StoreClotheItemData>()],
                ClothesTimingConfig = ReadRenewals<ClothesTimingConfig>(row),
            };
        });
        Register(static () =>
        {
            var row = Store("looks");
            return new LooksStoreData
            {
                Id = row.Text("id"),
                RefreshCurrencyType = CurrencyType.Ad,
                AllHairColors = Colors,
                AllHairStyles = Styles,
                AllAccesories = ForTheHead,
                LooksTimingConfig = ReadRenewals<LooksTimingConfig>(row),
            };
        });
        // Flags count as set only if the cell is exactly "TRUE"; "true" reads as false. A box of
        // rarity Gift gets no tutorial clothes, so even during the tutorial its content is drawn
        // from the pool.
        Register(static () => new BoxList<ClotheBoxData>([.. Boxes("clothes").Select(static row => new ClotheBoxData
        {
            Id = row.Text("id"),
            Price = row.Int("price"),
            CurrencyType = row.EnumValue<CurrencyType>("currency"),
            IconName = row.Text("icon"),
            IsTutorialized = row.Text("isTutorialized") == "TRUE",
            Rarity = row.EnumValue<Rarity>("rarity"),
            Rarities = ReadWeights<ClothesInPoolRarities>(row),
            ClothesTimingConfig = ReadCooldown<ClothesTimingConfig>(row),
            UseIndividualClothesRarity = row.Text("ownRarity") == "TRUE",
            Clothes = ForSale,
            TutorialClothes = row.Text("rarity") == nameof(Rarity.Gift) ? [] : [Clothes.GetClothesDataByID(TutorialGift)!],
        })]));
        // An empty ratio cell counts as 1, so a box with "colors" 2 and the other two empty gets
        // the weights 2, 1 and 1. To give a kind no weight, the cell must say 0.
        Register(static () => new BoxList<LooksBoxData>([.. Boxes("looks").Select(static row => new LooksBoxData
        {
            Id = row.Text("id"),
            Price = row.Int("price"),
            CurrencyType = row.EnumValue<CurrencyType>("currency"),
            IconName = row.Text("icon"),
            IsTutorialized = row.Text("isTutorialized") == "TRUE",
            Rarity = row.EnumValue<Rarity>("rarity"),
            Rarities = ReadWeights<LooksInPoolRarities>(row),
            ClothesTimingConfig = ReadCooldown<LooksTimingConfig>(row),
            UseIndividualLooksRarity = row.Text("ownRarity") == "TRUE",
            HairStyles = Styles,
            HairColors = Colors,
            Accesories = ForTheHead,
            ItemRatios =
            [
                new() { ItemType = LooksBoxItem.HairColor, Probability = ReadOrOne(row, "colors") },
                new() { ItemType = LooksBoxItem.HairStyle, Probability = ReadOrOne(row, "styles") },
                new() { ItemType = LooksBoxItem.Accesory, Probability = ReadOrOne(row, "accessories") },
            ],
        })]));
    }

    /// <summary>
    /// The key contains the full type with its type arguments, which keeps the two box lists apart.
    /// Get must ask for exactly the registered type, not a base class.
    /// </summary>
    private static void Register<T>(Func<T> make) where T : DataAsset => Resources.Register("WardrobeStores/" + typeof(T), make);

    private static T Get<T>() where T : DataAsset => Resources.Load<T>("WardrobeStores/" + typeof(T))!;

    /// <summary>
    /// First throws if no row has this kind, also when the table file is missing and Read returns
    /// no rows.
    /// </summary>
    private static TableRow Store(string kind) => TableFile.Read("wardrobe-stores").First(r => r.Text("kind") == kind);

    /// <summary>
    /// Unlike Store, this yields an empty sequence when nothing matches.
    /// </summary>
    private static IEnumerable<TableRow> Boxes(string kind) => TableFile.Read("wardrobe-boxes").Where(r => r.Text("kind") == kind);

    /// <summary>
    /// The column name is the rarity in lower case, so Rarity.Epic reads "epic". A new rarity needs
    /// an entry here and a column.
    /// </summary>
    private static List<T> ReadWeights<T>(TableRow row) where T : PoolRarity, new() =>
        [.. ((Rarity[])[Rarity.Common, Rarity.Rare, Rarity.Epic, Rarity.Legendary]).Select(r =>
            new T { Rarity = r, Probability = row.Float(r.ToString().ToLowerInvariant()) })];

    /// <summary>Reads the times at which the offers of a store are renewed.</summary>
    private static T ReadRenewals<T>(TableRow row) where T : OfferTiming, new() => new()
    {
        UsesTimer = true,
        DailyTimers = Hours(row, "renewedAt", TimerType.SpecificTime),
        InitialClaimableTimes = row.Int("refreshes"),
        TotalClaimableTimes = row.Int("refreshes"),
    };

    /// <summary>Reads how often a box can be opened, and its cooldowns.</summary>
    private static T ReadCooldown<T>(TableRow row) where T : OfferTiming, new() => new()
    {
        // An empty "rests" cell turns the timer off, even if "firstRests" is filled. "firstRests"
        // is in minutes, "rests" in hours, and the casts below cut off fractions.
        UsesTimer = row.Text("rests").Length > 0,
        TutorialTimers = Minutes(row, "firstRests"),
        DailyTimers = Hours(row, "rests", TimerType.TimeInterval),
        InitialClaimableTimes = (int)ReadOrOne(row, "firstClaims"),
        TotalClaimableTimes = (int)ReadOrOne(row, "claims"),
    };

    /// <summary>Returns the number in this column. Most boxes leave the cell empty, which means 1.</summary>
    private static float ReadOrOne(TableRow row, string column) => row.Text(column).Length > 0 ? row.Float(column) : 1;

    /// <summary>
    /// The type decides what a number means: 8 is eight o'clock for SpecificTime, but a wait of
    /// eight hours for TimeInterval.
    /// </summary>
    private static List<TimerData> Hours(TableRow row, string column, TimerType type) =>
        [.. row.Ints(column).Select(n => new TimerData(n, 0, 0, type))];

    private static List<TimerData> Minutes(TableRow row, string column) =>
        [.. row.Ints(column).Select(static n => new TimerData(0, n, 0, TimerType.TimeInterval))];

    /// <summary>
    /// Wraps the list because Register and Get accept only a DataAsset.
    /// </summary>
    private sealed class BoxList<T>(IReadOnlyList<T> all) : DataAsset
    {
        internal IReadOnlyList<T> All => all;
    }
}
