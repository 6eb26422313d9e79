using System.Globalization;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Sprites of a folder that were packed into texture atlases. The list of sprites is read immediately. The pixels of an atlas page are read
/// when one of its sprites is first drawn.
/// </summary>
public sealed class AtlasSource : IResourceSource
{
    private readonly Dictionary<string, Sprite> _sprites = new(StringComparer.Ordinal);
    private readonly Dictionary<string, List<string>> _folders = new(StringComparer.Ordinal);
    private readonly Dictionary<string, AtlasPage> _pages = [];
    private readonly string _folder;

    public AtlasSource(string folder)
    {
        _folder = folder;
        var list = Path.Combine(folder, "atlas.tsv");
        if (!File.Exists(list))
        {
            Log.Error($"{list} is missing, so the game has no sprites.");
            return;
        }
        foreach (var (line, text) in ContentFile.ReadLines(list).Index())
        {
            try
            {
                var picture = ReadSprite(text.Split('\t'));
                if (_sprites.TryAdd(picture.Name, picture)) Sort(picture.Name);
                else _sprites[picture.Name] = picture;
            }
            catch (Exception exception) when (exception is FormatException or IndexOutOfRangeException)
            {
                Log.Error($"{list}({line + 1}): {exception.Message}");
            }
        }
    }

    /// <summary>
    /// Loads atlas pages on other threads before they are needed. While the game starts, this method waits for files that are locked by
    /// another program, because the game can't be used without them.
    /// </summary>
    /// <param name="pages">Beginnings of the page names.</param>
    public void Prepare(params ReadOnlySpan<string> pages)
    {
        foreach (var beginning in pages)
        {
            foreach (var page in PagesOf(beginning))
            {
                if (!Loop.FrameLock.IsHeldByCurrentThread) ContentFile.WaitUntilUnlocked(Path.Combine(_folder, page.Name));
                page.Prepare();
            }
        }
    }

    /// <summary>
    /// Marks atlas pages that are rarely needed. They are loaded in the background when one of their sprites is drawn, so it appears a
    /// moment later. They are released after some time without use.
    /// </summary>
    /// <param name="pages">Beginnings of the page names.</param>
    public void MarkEvictable(params ReadOnlySpan<string> pages)
    {
        foreach (var beginning in pages)
        {
            foreach (var page in PagesOf(beginning)) page.IsEvictable = true;
        }
    }

    /// <summary>
    /// Marks atlas pages that are needed only for a short time. They are loaded immediately when one of their sprites is drawn, and
    /// released after some time without use.
    /// </summary>
    /// <param name="pages">Beginnings of the page names.</param>
    public void MarkShortLived(params ReadOnlySpan<string> pages)
    {
        foreach (var beginning in pages)
        {
            foreach (var page in PagesOf(beginning)) page.IsShortLived = true;
        }
    }

    /// <summary>Marks atlas pages whose sprites are stored at double size. In a small window, half the size is enough.</summary>
    /// <param name="pages">Beginnings of the page names.</param>
    public void AllowHalfSize(params ReadOnlySpan<string> pages)
    {
        foreach (var picture in _sprites.Values)
        {
            if (picture is not { Page: { } page, BakeScale: >= 2 }) continue;
            foreach (var beginning in pages) page.IsHighResolution |= page.Name.StartsWith(beginning, StringComparison.Ordinal);
        }
    }

    /// <summary>Marks atlas pages with tiles. Many of these are drawn together, so the page must not be compressed.</summary>
    /// <param name="pages">Beginnings of the page names.</param>
    public void MarkDrawnWhole(params ReadOnlySpan<string> pages)
    {
        foreach (var beginning in pages)
        {
            foreach (var page in PagesOf(beginning)) page.IsDrawnWhole = true;
        }
    }

    public object? Load(string path, Type type) => type == typeof(Sprite) ? _sprites.GetValueOrDefault(path) : null;

    public IEnumerable<string> List(string folder, Type type) =>
        type != typeof(Sprite) ? [] : folder.Length == 0 ? _sprites.Keys : _folders.GetValueOrDefault(folder) ?? [];

    /// <summary>
    /// Adds a sprite to the list of each folder that contains it. With these lists, <see cref="List(string, Type)"/> needn't search all
    /// sprites. It is called hundreds of times while a scene is created.
    /// </summary>
    private void Sort(string name)
    {
        for (var end = name.IndexOf('/'); end >= 0; end = name.IndexOf('/', end + 1))
        {
            var folder = name[..end];
            if (!_folders.TryGetValue(folder, out var names)) _folders[folder] = names = [];
            names.Add(name);
        }
    }

    private Sprite ReadSprite(string[] cells)
    {
        var region = Numbers(cells[10]);
        return new Sprite
        {
            Name = cells[0],
            GroupIndex = int.Parse(cells[1], CultureInfo.InvariantCulture),
            Size = Point(cells[2]),
            Pivot = Point(cells[3]),
            PixelsPerUnit = float.Parse(cells[4], CultureInfo.InvariantCulture),
            Border = cells[5].Length > 0 ? new Vector4(Numbers(cells[5])) : default,
            Lights = cells[6].Length > 0 ? [.. List(cells[6]).Select(static l => new Vector3(Numbers(l)))] : [],
            Joints = Named(cells[7], Point),
            DefaultColors = Named(cells[8], static t => Color.Hex(t.Trim())),
            Page = region[2] > 0 ? PageOf(cells[9]) : null,
            Region = SKRect.Create(region[0], region[1], region[2], region[3]),
            BakeScale = float.Parse(cells[12], CultureInfo.InvariantCulture),
            TrimOffset = Point(cells[11]) / float.Parse(cells[12], CultureInfo.InvariantCulture),
        };
    }

    private AtlasPage PageOf(string file)
    {
        if (!_pages.TryGetValue(file, out var page)) _pages[file] = page = new AtlasPage(file, () => LoadPage(file));
        page.SpriteCount++;
        return page;
    }

    /// <summary>
    /// Decodes a page into a bitmap and returns an image that shares the pixels of this bitmap. An image that was created from the file
    /// itself would keep a second copy of the pixels.
    /// </summary>
    private SKImage? LoadPage(string file)
    {
        var path = Path.Combine(_folder, file);
        using var bytes = ReadPage(path);
        using var codec = bytes == null ? null : SKCodec.Create(bytes);
        if (codec != null)
        {
            var info = codec.Info.WithColorType(SKImageInfo.PlatformColorType).WithAlphaType(SKAlphaType.Premul);
            using var pixels = new SKBitmap(info);
            if (codec.GetPixels(info, pixels.GetPixels()) == SKCodecResult.Success)
            {
                pixels.SetImmutable(); // so that the image shares the pixels instead of copying them
                return SKImage.FromBitmap(pixels);
            }
        }
        if (bytes != null) Log.Error($"{path} is an incomplete image.");
        return null;
    }

    /// <summary>
    /// Reads the file of a page. The drawing library must not do this itself: a disk error would end the game without a message, and on
    /// Windows it can't open long paths.
    /// </summary>
    private static unsafe SKData? ReadPage(string path)
    {
        try
        {
            using var file = File.OpenRead(path);
            var bytes = SKData.Create(file.Length);
            file.ReadExactly(new Span<byte>((void*)bytes.Data, (int)bytes.Size));
            return bytes;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException && !ProcessLock.IsTaken(exception))
        {
            Log.Error($"{path} can't be read: {exception.Message}");
            InstallCheck.ReportUnreadable(path, exception);
            return null;
        }
    }

    private static string[] List(string text) => text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    private static Dictionary<string, T> Named<T>(string text, Func<string, T> read)
    {
        var found = new Dictionary<string, T>();
        foreach (var entry in List(text))
        {
            var space = entry.IndexOf(' ');
            found[entry[..space]] = read(entry[(space + 1)..]);
        }
        return found;
    }

    private static Vector2 Point(string text) => new(Numbers(text));

    private static float[] Numbers(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++) numbers[i] = float.Parse(parts[i], CultureInfo.InvariantCulture);
        return numbers;
    }

    private AtlasPage[] PagesOf(string beginning)
    {
        AtlasPage[] found = [.. _pages.Values.Where(p => p.Name.StartsWith(beginning, StringComparison.Ordinal))];
        if (found.Length == 0) Log.Error($"There is no atlas page whose name begins with \"{beginning}\".");
        return found;
    }
}
