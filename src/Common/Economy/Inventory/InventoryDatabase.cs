/*
 * Loads the catalogue asset on first use and answers searches from two indexes, one for items and
 * one for inventories, each built by the first search that needs it. The asset and both indexes
 * are static and shared by all callers. Building the item index also tells each item which
 * inventory it belongs to, so ParentInventory is set only after an item search or a call of
 * IndexAllItems. Searches for a single entry return null if nothing matches, and searches for
 * several return an empty list.
 */
namespace Fernhallow;

/// <summary>Path of the <see cref="InventoryDatabase"/> in the resources.</summary>
public static class InventorySystemPaths
{
    public static ResourcesAssetPath Database { get; } = new("Inventory", "InventoryDatabase", ".asset");
}

/// <summary>Catalogue of all items that the player can own. Items are found by number, id or name.</summary>
public sealed class InventoryDatabase : DataAsset
{
    /// <summary>
    /// The caches are cleared together because the indexes hold objects of the loaded asset. If
    /// only the asset were cleared, searches would still return the old items.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(static () => (_asset, _index, _inventories) = (null, null, null));
    private static InventoryDatabase? _asset;
    private static Index? _index;

    /// <summary>Inventories by number, id and name.</summary>
    private static ILookup<object, InventoryData>? _inventories;

    public required IReadOnlyList<InventoryData> AllInventories { get; init; }

    public static InventoryDatabase? AssetInstance
    {
        get
        {
            var path = InventorySystemPaths.Database;
            // A failed load leaves the field null, so the next access tries again and logs again.
            _asset ??= Resources.Load<InventoryDatabase>(path.AssetPathInResources);
            if (_asset == null) Log.Error($"{path.AssetName} doesn't exist in {path.AssetFullPath}");
            return _asset;
        }
    }

    public static IReadOnlyList<InventoryData> Inventories => AssetInstance?.AllInventories ?? [];

    private static Index Known
    {
        get
        {
            IndexAllItems();
            return _index!;
        }
    }

    /// <summary>Builds the index if there is none yet. All searches call this method themselves.</summary>
    public static void IndexAllItems() => _index ??= new Index(Inventories);

    /// <inheritdoc cref="IndexAllItems"/>
    public static void IndexAllInventories() => _inventories ??= Inventories
        .SelectMany(static i => (object[])[i.ID, i.UniqueGUID, i.DataName], static (inventory, key) => (inventory, key))
        .ToLookup(static i => i.key, static i => i.inventory);

    public static IReadOnlyList<InventoryData> GetAllInventories() => Inventories;

    /// <summary>
    /// Reads the catalogue directly and returns a new list, without building the index or setting
    /// ParentInventory.
    /// </summary>
    public static List<InventoryItemData> GetAllItems() => [.. Inventories.SelectMany(static i => i.Items)];

    public static InventoryData? GetInventoryByID(int id) => FindInventory(id);

    public static InventoryData? GetInventoryByUniqueID(string id) => GetInventoryByUniqueID(NCurrency.Parse(id));

    /// <summary>
    /// Guid.Empty means that there is no id, so it must not match an inventory that lacks one.
    /// </summary>
    public static InventoryData? GetInventoryByUniqueID(Guid id) => id == Guid.Empty ? null : FindInventory(id);

    public static InventoryData? GetInventoryByName(string name) => FindInventory(name);

    public static InventoryItemData? GetItemByID(int id) => Known.ById.GetValueOrDefault(id);

    public static InventoryItemData? GetItemByUniqueID(string uniqueID) => GetItemByUniqueID(NCurrency.Parse(uniqueID));

    public static InventoryItemData? GetItemByUniqueID(Guid uniqueID) => Known.ByGuid.GetValueOrDefault(uniqueID);

    /// <summary>Returns all items with this name. Names are not unique.</summary>
    public static List<InventoryItemData> GetItemsByName(string name) => [.. Known.ByName[name]];

    /// <summary>
    /// Among items of the same name, the first in catalogue order is returned.
    /// </summary>
    public static InventoryItemData? GetItemByName(string name) => Known.ByName[name].FirstOrDefault();

    /// <summary>
    /// Items without a saved variable are all grouped under Guid.Empty. Without this check, an
    /// empty id would return all of them.
    /// </summary>
    public static List<InventoryItemData> GetItemsBySMVariableID(string smVariableID) =>
        NCurrency.Parse(smVariableID) is var id && id == Guid.Empty ? [] : [.. Known.ByVariable[id]];

    public static InventoryItemData? GetItemBySMVariableID(string smVariableID) => GetItemsBySMVariableID(smVariableID).FirstOrDefault();

    /// <summary>
    /// Numbers, ids and names can share one lookup because boxed values of different types are
    /// never equal: the number 7 doesn't find an inventory named "7". An unknown key gives an empty
    /// sequence, hence null.
    /// </summary>
    private static InventoryData? FindInventory(object key)
    {
        IndexAllInventories();
        return _inventories![key].FirstOrDefault();
    }

    /// <summary>
    /// Lookup tables for all items. If two items share a number or an id, the first one counts; the content check reports such duplicates.
    /// </summary>
    private sealed class Index
    {
        internal Index(IReadOnlyList<InventoryData> inventories)
        {
            foreach (var inventory in inventories)
            {
                foreach (var item in inventory.Items)
                {
                    item.ParentInventory = inventory;
                    // The id is entered only if the number was free, so an item with a taken
                    // number is missing from both tables. The lookups below still contain it.
                    if (!ById.TryAdd(item.ID, item) || !ByGuid.TryAdd(item.UniqueGUID, item))
                        Log.Error($"The item {item.DataName} has the same number or id as another item.");
                }
            }
            var all = inventories.SelectMany(static i => i.Items).ToArray();
            // Names must match exactly, including upper and lower case.
            ByName = all.ToLookup(static i => i.DataName, StringComparer.Ordinal);
            ByVariable = all.ToLookup(static i => NCurrency.Parse(i.StoredJsonSmVariableID));
        }

        internal Dictionary<int, InventoryItemData> ById { get; } = [];
        internal Dictionary<Guid, InventoryItemData> ByGuid { get; } = [];
        internal ILookup<string, InventoryItemData> ByName { get; }
        internal ILookup<Guid, InventoryItemData> ByVariable { get; }
    }
}
