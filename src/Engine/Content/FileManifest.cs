using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Fernhallow.Engine;

public sealed record ManifestEntry(uint Checksum, long Length, string Path);

/// <summary>
/// List of all files in a published folder, with their checksum, length and path. The list begins with its own checksum. The tool that
/// writes the list uses no other class of the engine.
/// </summary>
public static class FileManifest
{
    public const string FileName = "files.txt";

    /// <summary>Extensions of files whose line endings must not be changed. Nearly all of the game's data is in such files.</summary>
    private static readonly string[] _binaryExtensions = [".png", ".ogg", ".wav", ".ttf"];

    /// <summary>Skips hidden files, which operating systems and file managers add and remove.</summary>
    private static readonly EnumerationOptions _visibleFiles = new() { RecurseSubdirectories = true };

    public static void Write(string folder)
    {
        var lines = new StringBuilder();
        foreach (var file in Directory.EnumerateFiles(folder, "*", _visibleFiles).Order(StringComparer.Ordinal))
        {
            var path = Path.GetRelativePath(folder, file).Replace('\\', '/');
            if (path == FileName) continue;
            using var stream = File.OpenRead(file);
            lines.Append(CultureInfo.InvariantCulture, $"{ChecksumOf(file, stream):x8} {new FileInfo(file).Length} {path}\n");
        }
        File.WriteAllText(Path.Combine(folder, FileName), $"{ChecksumOfText(lines.ToString()):x8}\n{lines}");
    }

    /// <exception cref="FormatException">The list itself is damaged.</exception>
    public static IReadOnlyList<ManifestEntry> Read(string list)
    {
        var text = NormalizeLineEndings(list);
        var head = text.IndexOf('\n') + 1;
        if (text[..head] != $"{ChecksumOfText(text[head..]):x8}\n") throw new FormatException("The list is damaged.");
        return Array.ConvertAll(text[head..].Split('\n', StringSplitOptions.RemoveEmptyEntries), static line =>
        {
            var parts = line.Split(' ', 3);
            return new ManifestEntry(uint.Parse(parts[0], NumberStyles.HexNumber, CultureInfo.InvariantCulture),
                long.Parse(parts[1], CultureInfo.InvariantCulture), parts[2]);
        });
    }

    public static bool IsText(string file) => !_binaryExtensions.Contains(Path.GetExtension(file));

    /// <summary>
    /// Returns the checksum of a file. This is fast enough for the whole game, because processors handle eight bytes in one step.
    /// </summary>
    public static uint ChecksumOf(string file, Stream content)
    {
        if (!IsText(file)) return ChecksumOf(content);
        using var reader = new StreamReader(content);
        return ChecksumOfText(NormalizeLineEndings(reader.ReadToEnd()));
    }

    /// <summary>
    /// Removes the carriage returns from a text, so that its checksum stays the same. Some programs change the line endings when they
    /// unpack or copy files, and the game reads both kinds.
    /// </summary>
    private static string NormalizeLineEndings(string text) => text.Replace("\r", "", StringComparison.Ordinal);

    private static uint ChecksumOfText(string text) => ChecksumOf(new MemoryStream(Encoding.UTF8.GetBytes(text)));

    private static uint ChecksumOf(Stream stream)
    {
        Span<byte> part = stackalloc byte[1 << 15];
        var sum = 0u;
        while (true)
        {
            var count = stream.ReadAtLeast(part, part.Length, throwOnEndOfStream: false);
            var steps = MemoryMarshal.Cast<byte, ulong>(part[..count]);
            foreach (var step in steps) sum = BitOperations.Crc32C(sum, step);
            foreach (var rest in part[..count][(steps.Length * sizeof(ulong))..]) sum = BitOperations.Crc32C(sum, rest);
            if (count < part.Length) return sum;
        }
    }
}
