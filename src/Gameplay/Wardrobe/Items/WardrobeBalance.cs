/*
 * Holds the rows of five price tables, for clothes, pants, accessories, hair colours and hair
 * styles, in dictionaries by id. Register supplies the factory for the asset that Loaded fetches,
 * so it has to run before the first price is read. Items and looks reach their rows through the
 * extension properties on BalanceReferencesData and don't need to know WardrobeBalance.
 */
namespace Fernhallow;

/// <summary>Price and rarity of a piece of clothing or a look that the stores sell.</summary>
public abstract record WardrobeDataDefinition
{
    /// <summary>Position of the entry in its table.</summary>
    public int Index { get; init; }

    /// <summary>Name of the rarity. Stores offer rare items less often.</summary>
    public string Rarity { get; init; } = "";
    /// <summary>
    /// Amount in the currency that the field Currency names.
    /// </summary>
    public int BuyPrice { get; init; }
    /// <summary>
    /// Kept as raw text. WardrobePrices.CurrencyOf converts it when a currency is requested, so an
    /// unknown value doesn't stop the table from loading.
    /// </summary>
    public string Currency { get; init; } = "";
}

/// <summary>
/// The row types add no fields. A separate type for each table lets the compiler reject a row from
/// the wrong one.
/// </summary>
public sealed record ClothesDataDefinition : WardrobeDataDefinition;

public sealed record PantsDataDefinition : WardrobeDataDefinition;

public sealed record AccessoriesDataDefinition : WardrobeDataDefinition;

public sealed record HairColorsDataDefinition : WardrobeDataDefinition;

public sealed record HairStylesDataDefinition : WardrobeDataDefinition;

public sealed class ClothesData(Dictionary<string, ClothesDataDefinition> data) : KeyedTable<string, ClothesDataDefinition>(data);

public sealed class PantsData(Dictionary<string, PantsDataDefinition> data) : KeyedTable<string, PantsDataDefinition>(data);

public sealed class AccessoriesData(Dictionary<string, AccessoriesDataDefinition> data)
    : KeyedTable<string, AccessoriesDataDefinition>(data);

public sealed class HairColorsData(Dictionary<string, HairColorsDataDefinition> data)
    : KeyedTable<string, HairColorsDataDefinition>(data);

public sealed class HairStylesData(Dictionary<string, HairStylesDataDefinition> data)
    : KeyedTable<string, HairStylesDataDefinition>(data);

/// <summary>Tables with the prices and rarities of all clothes and looks.</summary>
internal sealed class WardrobeBalance : DataAsset
{
    private const string Path = "WardrobeBalance";

    internal static WardrobeBalance Loaded => Resources.Load<WardrobeBalance>(Path)!;

    /// <summary>
    /// These initialisers run when the object is created, so an exception in one table prevents the
    /// creation of all five.
    /// </summary>
    internal ClothesData Clothes { get; } = new(Read<ClothesDataDefinition>("clothes"));
    internal PantsData Pants { get; } = new(Read<PantsDataDefinition>("pants"));
    internal AccessoriesData Accessories { get; } = new(Read<AccessoriesDataDefinition>("accessories"));
    internal HairColorsData HairColors { get; } = new(Read<HairColorsDataDefinition>("hair-colors"));
    internal HairStylesData HairStyles { get; } = new(Read<HairStylesDataDefinition>("hair-styles"));

    internal static void Register() => Resources.Register(Path, static () => new WardrobeBalance());

    /// <summary>
    /// Ids must be unique within a table, because ToDictionary throws on a repeated key. The
    /// comparison is ordinal, so "Hat" and "hat" are two different ids.
    /// </summary>
    private static Dictionary<string, T> Read<T>(string table) where T : WardrobeDataDefinition, new() =>
        TableFile.Read(table).ToDictionary(static r => r.Text("id"), static r => new T
        {
            Index = r.Int("index"), Rarity = r.Text("rarity"), BuyPrice = r.Int("buyPrice"), Currency = r.Text("currency"),
        }, StringComparer.Ordinal);
}

/// <summary>Adds the tables of the wardrobe to <see cref="BalanceReferencesData"/>.</summary>
public static class WardrobeBalanceExtensions
{
    /// <summary>
    /// The receiver is ignored: every instance gives the same tables, those of
    /// WardrobeBalance.Loaded.
    /// </summary>
    extension(BalanceReferencesData _)
    {
        public ClothesData ClothesData => WardrobeBalance.Loaded.Clothes;

        public PantsData PantsData => WardrobeBalance.Loaded.Pants;

        public AccessoriesData AccessoriesData => WardrobeBalance.Loaded.Accessories;

        public HairColorsData HairColorsData => WardrobeBalance.Loaded.HairColors;

        public HairStylesData HairStylesData => WardrobeBalance.Loaded.HairStyles;
    }
}
