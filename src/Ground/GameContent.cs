using System.Reflection;

namespace Fernhallow;

/// <summary>The authored content beside the program: pictures, texts, tables and data assets.</summary>
public static class GameContent
{
    /// <summary>Beginnings of the names of pages that most players see for a few minutes a day, if at all.</summary>
    private static readonly string[] _seldom =
        ["wardrobe", "reveal", "daily", "moment", "stars", "sky", "photo", "film", "cinema", "oak", "post", "sister"];

    private static AtlasSource? _pictures;

    public static string Folder { get; } = Path.Combine(App.Folder, "content");

    internal static string Sounds { get; } = Path.Combine(Folder, "sounds");

    /// <summary>Makes pictures and data assets known by path. May be called again; the pictures are listed once a process.</summary>
    /// <param name="types">Where the types of the assets are found.</param>
    internal static void Register(Assembly[] types)
    {
        ListPictures();
        JsonAssets.Register(Path.Combine(Folder, "data"), types);
    }

    /// <summary>Loads pages of pictures on other threads, by the beginning of their names.</summary>
    public static void Prepare(params ReadOnlySpan<string> pages) => ListPictures().Prepare(pages);

    /// <summary>Does on other threads what the first scene would take long for: the list of sounds, and the first data assets.</summary>
    public static void PrepareData()
    {
        AudioDatabase.Prepare(Sounds);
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

    private static AtlasSource ListPictures()
    {
        if (_pictures != null) return _pictures;
        Resources.AddSource(_pictures = new AtlasSource(Path.Combine(Folder, "art")));
        _pictures.KeepSeldom(_seldom);
        _pictures.KeepBriefly("splash", "opening");
        _pictures.MayHalve("world", "buildings", "ui");
        return _pictures;
    }
}
