/*
 * Turns a folder of SVG files into one list of sprites, drawing in parallel and reusing stored
 * results. DrawAll hands each file to Draw, which builds a name from hashes, then either reads the
 * sprites back under that name or calls Drawing.Draw and stores the outcome. Results land in an
 * array slot by file index, so the order of sprites follows the sorted paths and not the timing of
 * threads.
 */
using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Fernhallow.Tools;

/// <summary>
/// Cache of drawn SVG files, so that only changed files are drawn again. The name of each cached file is a hash of the SVG file and of the
/// program that draws it.
/// </summary>
internal sealed class DrawingCache(string folder)
{
    private static readonly byte[] _program = File.ReadAllBytes(typeof(DrawingCache).Assembly.Location);

    private readonly BuildCache _cache = new(folder);

    internal List<BakedSprite> DrawAll(string artFolder, out IReadOnlyCollection<string> errors)
    {
        var problems = new ConcurrentBag<string>();
        var files = Directory.GetFiles(artFolder, "*.svg", SearchOption.AllDirectories).Order(StringComparer.Ordinal).ToArray();
        var drawn = new List<BakedSprite>[files.Length];
        Parallel.For(0, files.Length, i =>
        {
            try
            {
                drawn[i] = Draw(files[i]);
            }
            catch (FormatException exception)
            {
                // One bad file doesn't stop the others, so a single run reports the errors of all
                // files. The empty list keeps SelectMany from meeting a null slot.
                problems.Add(exception.Message);
                drawn[i] = [];
            }
        });
        _cache.DeleteUnused();
        errors = problems;
        return [.. drawn.SelectMany(static d => d)];
    }

    private List<BakedSprite> Draw(string file)
    {
        // The bytes of worn clothes count too, because they are drawn into the figure. A missing
        // piece throws here, before the cache is asked.
        byte[] sources = [.. File.ReadAllBytes(file), .. Outfit.FilesWornIn(file).SelectMany(File.ReadAllBytes)];
        var hash = Convert.ToHexString(SHA256.HashData([.. SHA256.HashData(_program), .. sources]))[..24];
        var name = $"{Path.GetFileNameWithoutExtension(file)}.{hash}.baked";
        if (_cache.Find(name) is { } cached)
        {
            using var reader = new BinaryReader(new MemoryStream(cached));
            var found = new List<BakedSprite>();
            for (var left = reader.ReadInt32(); left > 0; left--) found.Add(BakedSprite.Read(reader));
            return found;
        }
        var baked = Drawing.Draw(file);
        var made = new MemoryStream();
        using var writer = new BinaryWriter(made);
        writer.Write(baked.Count);
        foreach (var one in baked) one.Write(writer);
        _cache.Store(name, made.ToArray());
        return baked;
    }
}
