using System.Reflection;

namespace Fernhallow;

/// <summary>The authored content that is installed beside the program: sprites, texts, tables and data assets.</summary>
public static class GameContent
{
    /// <summary>
    /// Name prefixes of the texture atlases that may be unloaded, because most players see them for a few minutes a day at most.
    /// </summary>
    private static readonly string[] _rarelyUsedPages =
        ["wardrobe", "reveal", "daily", "moment", "stars", "sky", "photo", "film", "cinema", "oak", "post", "sister"];

    private static AtlasSource? _sprites;

    public static string Folder { get; } = Path.Combine(App.Folder, "content");

    internal static string SoundsFolder { get; } = Path.Combine(Folder, "sounds");

    /// <summary>Registers sprites and data assets by path. May be called several times; the sprites are listed once per process.</summary>
    /// <param name="types">Assemblies that define the types of the assets.</param>
    internal static void Register(Assembly[] types)
    {
        ListSprites();
        JsonAssets.Register(Path.Combine(Folder, "data"), types);
    }

    /// <summary>Loads all texture atlases whose names begin with one of these prefixes, on other threads.</summary>
    public static void Preload(params ReadOnlySpan<string> pages) => ListSprites().Prepare(pages);

    /// <summary>
    /// Prepares the list of sounds and the first data assets on other threads. Otherwise the first scene would have to wait for them.
    /// </summary>
    public static void PreloadData()
    {
        AudioDatabase.Preload(SoundsFolder);
        Task.Run(static () =>
        {
            try
            {
                JsonAssets.Prepare(typeof(BasicSetupData), typeof(InventoryDatabase), typeof(InventoryData), typeof(InventoryItemData));
            }
            catch (Exception exception)
            {
                Log.Failure(nameof(GameContent), exception); // logged here, or the error would appear only where the first asset is needed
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
        _sprites.MarkDrawnWhole("world");
        return _sprites;
    }
}
