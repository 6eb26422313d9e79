/*
 * Turns three tables into look objects and finds them by id. Register adds Read as a source of
 * AssetReferencesData, which Find and All query. It also registers the default look, whose factory
 * reads the tables again for their start marks and fetches the matching objects through Find. The
 * default look therefore refers to the catalogue's own objects, and can be built only when these
 * are indexed.
 */
namespace Fernhallow;

/// <summary>Reads the tables of looks: hair styles, hair colours and skin colours of the player's figure.</summary>
internal static class LookCatalogue
{
    private const string DefaultPath = "AvatarLooks/" + nameof(AvatarDefaultLook);

    internal static AvatarDefaultLook Default => Resources.Load<AvatarDefaultLook>(DefaultPath)!;

    /// <summary>Returns null if the id is not known any more.</summary>
    internal static T? Find<T>(string id) where T : AvatarLookData =>
        AssetReferencesData.Instance!.IndexedAssetsById.GetValueOrDefault(id) as T;

    internal static IReadOnlyList<T> All<T>() where T : AvatarLookData => AssetReferencesData.Instance!.GetAssetReferencesByType<T>();

    internal static void Register()
    {
        AssetReferencesData.Sources.Add(Read);
        // Each table needs at least one row marked "worn", or the index [0] throws. With the rows
        // a "owned", b "worn" and c "worn", the figure wears b, and the inventory gets a, b and c.
        Resources.Register(DefaultPath, static () => new AvatarDefaultLook
        {
            DefaultHairStyle = Marked<AvatarHairStyleData>("hair-styles", "worn")[0],
            DefaultHairColor = Marked<AvatarHairColorData>("hair-colors", "worn")[0],
            DefaultSkinColor = Marked<AvatarSkinColorData>("skin-colors", "worn")[0],
            DefaultHairStylesInInventory = Marked<AvatarHairStyleData>("hair-styles", "worn", "owned"),
            DefaultHairColorsInInventory = Marked<AvatarHairColorData>("hair-colors", "worn", "owned"),
        });
    }

    /// <summary>
    /// Only the exact text "TRUE" makes a look premium; "true" or an empty cell doesn't. An empty
    /// "shine" becomes clear, and an empty "lineTone" becomes white.
    /// </summary>
    private static CategoryAssetReferences[] Read() =>
    [
        Category("HairStyle", "hair-styles", static r => new AvatarHairStyleData
        {
            ID = r.Text("id"),
            Drawing = r.Text("drawing"),
            Rarity = RarityOf(r),
            IsPremium = r.Text("premium") == "TRUE",
        }),
        Category("HairColor", "hair-colors", static r => new AvatarHairColorData
        {
            ID = r.Text("id"),
            hairColor = r.Hex("hairColor"),
            Shine = r.Text("shine").Length > 0 ? r.Hex("shine") : Color.Clear,
            Rarity = RarityOf(r),
            IsPremium = r.Text("premium") == "TRUE",
        }),
        Category("SkinColor", "skin-colors", static r => new AvatarSkinColorData
        {
            ID = r.Text("id"),
            skinTone = r.Hex("skinTone"),
            blushTone = r.Hex("blushTone"),
            mouthTone = r.Hex("mouthTone"),
            tongueTone = r.Hex("tongueTone"),
            noseTone = r.Hex("noseTone"),
            LineTone = r.Text("lineTone").Length > 0 ? r.Hex("lineTone") : Color.White,
        }),
    ];

    private static CategoryAssetReferences Category(string name, string table, Func<TableRow, AssetReference> make)
    {
        // Creates the objects at once. With a lazy query, the loop below would name other objects
        // than those returned.
        List<AssetReference> looks = [.. TableFile.Read(table).Select(make)];
        foreach (var look in looks) look.Name = look.ID;
        return new(name, looks);
    }

    /// <summary>Returns the looks with one of these marks in the column "start". A new player has them from the beginning.</summary>
    private static T[] Marked<T>(string table, params string[] marks) where T : AvatarLookData =>
        [.. TableFile.Read(table).Where(r => marks.Contains(r.Text("start"))).Select(static r => Find<T>(r.Text("id"))!)];

    /// <summary>
    /// The cell holds the name of a rarity: "Rare" loads the asset "Rarities/Rare".
    /// </summary>
    private static ItemRarity RarityOf(TableRow row) => ItemRarity.Of(row.Text("rarity"));
}
