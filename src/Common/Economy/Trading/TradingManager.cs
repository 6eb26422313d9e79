namespace Fernhallow;

/// <summary>Gives access to the catalogue of products and services, and to the stores that sell them.</summary>
public static class TradingManager
{
    private const string Folder = "Stores";

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        (_catalogue, _stores) = (null, null);
        foldoutCost = foldoutSell = false;
    });

    private static TradingObject? _catalogue;
    private static IReadOnlyList<NStoreObject>? _stores;

    public static TradingObject? tradingObject
    {
        get
        {
            if (_catalogue == null) InitializeTrading();
            return _catalogue;
        }
        set => _catalogue = value;
    }

    public static IReadOnlyList<NStoreObject> Stores => _stores ??= Resources.LoadAll<NStoreObject>(Folder);

    public static IEnumerable<string> storeNames => Stores.Select(static s => s.storeName);

    /// <summary>Whether an authoring tool shows the price of an entry in all currencies.</summary>
    public static bool foldoutCost { get; set; }

    /// <summary>Whether an authoring tool shows what the player gets for selling an item, in all currencies.</summary>
    public static bool foldoutSell { get; set; }

    public static void InitializeTrading()
    {
        _catalogue = Resources.Load<TradingObject>(Folder + "/Trading");
        if (_catalogue == null) Log.Error("The trading file don't exist!");
    }

    public static int GetProductIndex(ProductObject product) => tradingObject?.GetProductIndex(product) ?? -1;

    public static int GetServiceIndex(ServiceObject service) => tradingObject?.GetServiceIndex(service) ?? -1;

    public static IReadOnlyList<NCurrency> GetDefaultCurrencies() => tradingObject?.defualtCurrencies ?? [];

    public static NStoreObject? GetStore(int position) => position >= 0 && position < Stores.Count ? Stores[position] : null;

    public static NStoreObject? GetStore(string name) => Stores.FirstOrDefault(s => s.storeName == name);

    public static int GetStoreIndex(string name) => GetStore(name) is { } store ? Stores.ToList().IndexOf(store) : -1;
}
