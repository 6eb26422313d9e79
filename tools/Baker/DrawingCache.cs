using System.Collections.Concurrent;
using System.IO.Compression;
using System.Security.Cryptography;

namespace Fernhallow.Tools;

/// <summary>Draws only what has changed: every drawing lies here under the hash of its file and of this program.</summary>
internal sealed class DrawingCache(string folder)
{
    private static readonly byte[] _program = File.ReadAllBytes(typeof(DrawingCache).Assembly.Location);

    internal List<Baked> DrawAll(string artFolder, out IReadOnlyCollection<string> faults)
    {
        Directory.CreateDirectory(folder);
        var problems = new ConcurrentBag<string>();
        var used = new ConcurrentBag<string>();
        var files = Directory.GetFiles(artFolder, "*.svg", SearchOption.AllDirectories).Order(StringComparer.Ordinal).ToArray();
        var drawn = new List<Baked>[files.Length];
        Parallel.For(0, files.Length, i =>
        {
            try
            {
                drawn[i] = Draw(files[i], used);
            }
            catch (FormatException fault)
            {
                problems.Add(fault.Message);
                drawn[i] = [];
            }
        });
        var kept = used.ToHashSet();
        foreach (var old in Directory.GetFiles(folder, "*.baked"))
        {
            if (!kept.Contains(old)) File.Delete(old);
        }
        faults = problems;
        return [.. drawn.SelectMany(static d => d)];
    }

    private List<Baked> Draw(string file, ConcurrentBag<string> used)
    {
        byte[] sources = [.. File.ReadAllBytes(file), .. Outfit.FilesOf(file).SelectMany(File.ReadAllBytes)];
        var hash = Convert.ToHexString(SHA256.HashData([.. SHA256.HashData(_program), .. sources]))[..24];
        var cached = Path.Combine(folder, $"{Path.GetFileNameWithoutExtension(file)}.{hash}.baked");
        used.Add(cached);
        if (File.Exists(cached))
        {
            using var reader = new BinaryReader(new DeflateStream(File.OpenRead(cached), CompressionMode.Decompress));
            var found = new List<Baked>();
            for (var left = reader.ReadInt32(); left > 0; left--) found.Add(Baked.Read(reader));
            return found;
        }
        var baked = Drawing.Draw(file);
        var partial = cached + ".new"; // an interrupted bake must not leave half a file under the final name
        using (var writer = new BinaryWriter(new DeflateStream(File.Create(partial), CompressionLevel.Fastest)))
        {
            writer.Write(baked.Count);
            foreach (var one in baked) one.Write(writer);
        }
        File.Move(partial, cached, overwrite: true);
        return baked;
    }
}
