using System.Reflection;

namespace Fernhallow;

/// <summary>The authored content beside the program: pictures, texts, tables and data assets.</summary>
public static class GameContent
{
    /// <summary>Beginnings of the names of pages that most players see for a few minutes a day, if at all.</summary>
    private static readonly string[] _rarelyUsedPages =
        ["wardrobe", "reveal", "daily", "moment", "stars", "sky", "photo", "film", "cinema", "oak", "post", "sister"];

    private static AtlasSource? _sprites;

    public static string Folder { get; } = Path.Combine(App.Folder, "content");

    internal static string SoundsFolder { get; } = Path.Combine(Folder, "sounds");

    /// <summary>Makes pictures and data assets known by path. May be called again; the pictures are listed once a process.</summary>
    /// <param name="types">Where the types of the assets are found.</param>
    internal static void Register(Assembly[] types)
    {
        ListSprites();
        JsonAssets.Register(Path.Combine(Folder, "data"), types);
    }

    /// <summary>Loads pages of pictures on other threads, by the beginning of their names.</summary>
    public static void Preload(params ReadOnlySpan<string> pages) => ListSprites().Prepare(pages);

    /// <summary>Does on other threads what the first scene would take long for: the list of sounds, and the first data assets.</summary>
    public static void PreloadData()
    {
        AudioDatabase.Preload(SoundsFolder);
        Task.Run(static () =>
        {
            try
            {
                JsonAssets.Prepare(typeof(BasicSetupData), typeof(InventoryDatabase), typeof(InventoryData), typeof(InventoryItemData));
            }
            catch (Exception fault)
            {
                Log.Failure(nameof(GameContent), fault); // or it would be told later, by whoever needs the first asset
            }
        });
    }

    private static AtlasSource ListSprites()
    {
        if (_sprites != null) return _sprites;
        Resources.AddSource(_sprites = new AtlasSource(Path.Combine(Folder, "art")));
        _sprites.MarkEvictable(_rarelyUsedPages);
        _sprites.MarkShortLived("splash", "opening");
        _sprites.AllowHalfSize("world", "buildings", "ui");
        return _sprites;
    }
}
