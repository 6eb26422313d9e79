/*
 * Makes the avatar's looks from table files and hands them out by type and ID. Register has to run
 * before a look is asked for: it stores a factory for each look type under the folder and the
 * type's name, and All builds the same path from its type argument. Find and the default look both
 * go through All.
 */
namespace Fernhallow.Wardrobe;

/// <summary>All looks by their ids.</summary>
internal static class LookCatalogue
{
    private const string Folder = "AvatarLooks/";

    internal static AvatarDefaultLook Default => Resources.Load<AvatarDefaultLook>(Folder + nameof(AvatarDefaultLook))!;

    /// <summary>Null for an id that is no longer known.</summary>
    internal static T? Find<T>(string id) where T : AvatarLookData => All<T>().FirstOrDefault(l => l.ID == id);

    /// <summary>
    /// T has to be a registered type itself: AvatarHairStyleData leads to
    /// "AvatarLooks/AvatarHairStyleData", while nothing is registered here for the base class
    /// AvatarLookData.
    /// </summary>
    internal static IReadOnlyList<T> All<T>() where T : AvatarLookData => Resources.Load<Looks<T>>(Folder + typeof(T).Name)!.All;

    internal static void Register()
    {
        Register("hair-styles", static r =>
            new AvatarHairStyleData { LookId = r.Text("id"), Drawing = r.Text("drawing"), NameKey = r.Text("nameKey"),
            Rarity = RarityOf(r) });
        Register("hair-colors", static r =>
            new AvatarHairColorData { LookId = r.Text("id"), hairColor = Color.Hex(r.Text("hairColor")), NameKey = r.Text("nameKey"),
            Rarity = RarityOf(r) });
        // Rows for skin are read without a rarity, unlike those for hair.
        Register("skin-colors", static r => new AvatarSkinColorData
        {
            LookId = r.Text("id"),
            NameKey = r.Text("nameKey"),
            skinTone = Color.Hex(r.Text("skinTone")),
            blushTone = Color.Hex(r.Text("blushTone")),
            mouthTone = Color.Hex(r.Text("mouthTone")),
            tongueTone = Color.Hex(r.Text("tongueTone")),
            noseTone = Color.Hex(r.Text("noseTone")),
        });
        // The three lists are loaded when this factory is called, not while it is being
        // registered.
        Resources.Register(Folder + nameof(AvatarDefaultLook),
            static () => new AvatarDefaultLook(All<AvatarHairStyleData>(), All<AvatarHairColorData>(), All<AvatarSkinColorData>()));
    }

    private static ItemRarity RarityOf(TableRow row) => ItemRarity.Of(row.Text("rarity"));

    private static void Register<T>(string table, Func<TableRow, T> make) where T : AvatarLookData =>
        Resources.Register(Folder + typeof(T).Name, () => new Looks<T>([.. TableFile.Read(table).Select(make)]));

    /// <summary>
    /// Wraps a list, so that a whole table can be loaded as one asset.
    /// </summary>
    private sealed class Looks<T>(IReadOnlyList<T> all) : DataAsset
    {
        internal IReadOnlyList<T> All => all;
    }
}
