using System.Globalization;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>The baked pictures of a folder. Its list is read at once, each page when one of its pictures is first drawn.</summary>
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
            Log.Error($"{list} is missing: there will be no pictures.");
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

    /// <summary>Pages whose name begins like this are loaded on other threads, before they are needed. A start waits for those that
    /// another program holds: without them nobody could read or see anything.</summary>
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

    /// <summary>Pages whose name begins like this are loaded when they are first seen, and go when they were long unused.</summary>
    public void MarkEvictable(params ReadOnlySpan<string> pages)
    {
        foreach (var beginning in pages)
        {
            foreach (var page in PagesOf(beginning)) page.IsEvictable = true;
        }
    }

    /// <summary>Pages whose name begins like this are seen at once, and go when they were long unused.</summary>
    public void MarkShortLived(params ReadOnlySpan<string> pages)
    {
        foreach (var beginning in pages)
        {
            foreach (var page in PagesOf(beginning)) page.IsShortLived = true;
        }
    }

    /// <summary>Pages whose name begins like this, and whose pictures are drawn at double size: half does in a small window.</summary>
    public void AllowHalfSize(params ReadOnlySpan<string> pages)
    {
        foreach (var picture in _sprites.Values)
        {
            if (picture is not { Page: { } page, BakeScale: >= 2 }) continue;
            foreach (var beginning in pages) page.IsHighResolution |= page.Name.StartsWith(beginning, StringComparison.Ordinal);
        }
    }

    public object? Load(string path, Type type) => type == typeof(Sprite) ? _sprites.GetValueOrDefault(path) : null;

    public IEnumerable<string> List(string folder, Type type) =>
        type != typeof(Sprite) ? [] : folder.Length == 0 ? _sprites.Keys : _folders.GetValueOrDefault(folder) ?? [];

    /// <summary>Hundreds of drawings ask for their parts while the world is made.</summary>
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

    /// <summary>Straight into its own pixels: an image that decodes itself would leave a second copy behind.</summary>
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
                pixels.SetImmutable(); // the image shares them
                return SKImage.FromBitmap(pixels);
            }
        }
        if (bytes != null) Log.Error($"{path} is no whole picture.");
        return null;
    }

    /// <summary>The library that decodes it reads no file: what the disk refuses it would end the game without a word, and Windows keeps
    /// long paths from it.</summary>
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
        if (found.Length == 0) Log.Error($"No page of pictures is called \"{beginning}…\".");
        return found;
    }
}
