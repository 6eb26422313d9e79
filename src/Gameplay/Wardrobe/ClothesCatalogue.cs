/*
 * Registers the rarities, the clothes database and the clothing types as resources, each behind a
 * factory. The factory of the database, Read, turns the rows of four tables into store items and
 * drops any row whose id has been used before. It then picks the default clothes from the finished
 * list, so the list has to be built first.
 */
namespace Fernhallow;

/// <summary>
/// Reads the tables of clothes. Every player has an unlimited number of all free clothes from the start. Gifts are an exception: the player
/// only gets them in dialogues.
/// </summary>
internal static class ClothesCatalogue
{
    /// <summary>
    /// The four probabilities add up to 1, so raising one means lowering another to keep that sum.
    /// </summary>
    private static readonly (Rarity Rarity, float Probability)[] _rarities =
        [(Rarity.Common, 0.5f), (Rarity.Rare, 0.3f), (Rarity.Epic, 0.14f), (Rarity.Legendary, 0.06f)];

    internal static void Register()
    {
        foreach (var (rarity, probability) in _rarities)
        {
            Resources.Register("Rarities/" + rarity, () =>
                new ItemRarity { Name = rarity.ToString(), RarityType = rarity, Probability = probability });
        }
        Resources.Register(ClothesInventoryDatabase.Path, Read);
        Resources.Register(ClothesStruct.Path, static () => new ClothesStruct(
        [
            With(ClothesCategoryType.Body_Clothes2, "leaf", ClothesCategoryType.L_Arm_Clothes1, ClothesCategoryType.R_Arm_Clothes1),
            With(ClothesCategoryType.Pants_Clothes1, "patch", ClothesCategoryType.L_Leg_Clothes1, ClothesCategoryType.R_Leg_Clothes1),
            new ClothesType(ClothesCategoryType.Head_Accesory1, "none", OwnClotheItemData.OwnID),
            new ClothesType(ClothesCategoryType.Eyes1, "round", OwnClotheItemData.OwnID),
        ]));
    }

    private static ClothesInventoryDatabase Read()
    {
        // Shared by all four tables through Pieces, which fills it while the rows are read. The
        // tables are read in the order below, so the earlier one keeps an id that appears twice.
        // The comparison is exact: "hat" and "Hat" would be two ids.
        var ids = new HashSet<string>(StringComparer.Ordinal);
        List<StoreClotheItemData> all =
        [
            .. Pieces("clothes").Select(static r =>
                new StoreShirtItemData { ClothesID = r.Text("id"), Drawing = r.Text("drawing"), Rarity = RarityOf(r) }),
            .. Pieces("pants").Select(static r =>
                new StorePantItemData { ClothesID = r.Text("id"), Drawing = r.Text("drawing"), Rarity = RarityOf(r) }),
            .. Pieces("accessories").Select(static r =>
                new StoreAccessoryItemData { ClothesID = r.Text("id"), Drawing = r.Text("drawing"), Rarity = RarityOf(r) }),
            .. Pieces("eyes").Select(static r => new StoreEyeItemData
            {
                ClothesID = r.Text("id"), Drawing = r.Text("drawing"),
                Rarity = ItemRarity.Of(nameof(Rarity.Common)), Availabilty = ClothesAvailabilty.OnlyAvatar,
            }),
        ];
        // Reads the tables directly, because Pieces would now reject every row as a duplicate.
        // Only the exact text "TRUE" marks a present.
        var presents = ((string[])["clothes", "pants", "accessories"]).SelectMany(TableFile.Read)
            .Where(static r => r.Text("present") == "TRUE").Select(static r => r.Text("id")).ToHashSet();
        return new ClothesInventoryDatabase(all,
            [.. all.Where(c => c.Price == 0 && c.ClothesCategory != ClothesCategoryType.Eyes1 && !presents.Contains(c.ClothesID))
                .Select(static c => new DefaultClothesData(c, -1))]);

        // The save contains only the id of a piece of clothing, and not its table. So an id must be unique in all tables.
        IEnumerable<TableRow> Pieces(string table) => TableFile.Read(table).Where(row =>
        {
            // Add returns false for an id that is already in the set. That row is logged and left
            // out, and reading goes on with the next one.
            if (ids.Add(row.Text("id"))) return true;
            Log.Error($"{row.SourceLocation}: another piece is called \"{row.Text("id")}\" too.");
            return false;
        });
    }

    /// <summary>
    /// Gives the main category and its limbs the same usual id. For example, Body_Clothes2 with
    /// "leaf" gets two dependent types, L_Arm_Clothes1 and R_Arm_Clothes1, both with "leaf" too.
    /// </summary>
    private static ClothesType With(ClothesCategoryType category, string usual, params ClothesCategoryType[] limbs) =>
        new(category, usual, OwnClotheItemData.OwnID)
        {
            DependentClothes = [.. limbs.Select(l => new ClothesType(l, usual, OwnClotheItemData.OwnID))],
        };

    private static ItemRarity RarityOf(TableRow row) => ItemRarity.Of(row.Text("rarity"));
}
