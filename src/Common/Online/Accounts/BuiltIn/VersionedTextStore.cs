using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Fernhallow;

/// <summary>Keeps one text for each owner, and the last three that it has replaced: a copy sent by mistake can still be had.</summary>
internal sealed class VersionedTextStore(string folder)
{
    private const int MaxOldVersions = 3;
    private const string Extension = ".village";

    private readonly Lock _gate = new();

    /// <returns>Null when nothing is kept for this owner. An empty file stands for a copy that an older version has deleted.</returns>
    internal string? Read(string owner)
    {
        lock (_gate) return Files(owner) is [.., var newest] && File.ReadAllText(newest) is { Length: > 0 } text ? text : null;
    }

    /// <summary>All that is there, the newest first.</summary>
    internal IReadOnlyList<string> Versions(string owner)
    {
        lock (_gate) return [.. Files(owner).Reverse().Select(File.ReadAllText).Where(static t => t.Length > 0)];
    }

    /// <summary>An empty text takes them all away.</summary>
    internal void Write(string owner, string text)
    {
        lock (_gate)
        {
            var files = Files(owner);
            if (text.Length == 0)
            {
                // The newest goes last: as long as the disk refuses, there is a copy that can be deleted.
                foreach (var old in Files(owner, Extension + AtomicFile.TemporaryExtension).Concat(files)) File.Delete(old);
                return;
            }
            if (files.Length > 0 && File.ReadAllText(files[^1]) == text) return;
            var number = files.Length == 0 ? 0 : int.Parse(Path.GetFileNameWithoutExtension(files[^1]), CultureInfo.InvariantCulture);
            var file = Path.Combine(Folder(owner), $"{number + 1:D9}{Extension}");
            AtomicFile.Write(file, Encoding.UTF8.GetBytes(text), isPrivate: true);
            DeleteOldVersions(files);
        }
    }

    /// <summary>The new copy is there, even where another program still holds an old one.</summary>
    private static void DeleteOldVersions(string[] files)
    {
        try
        {
            var left = MaxOldVersions;
            foreach (var old in files.Reverse())
            {
                if (new FileInfo(old).Length == 0 || left-- <= 0) File.Delete(old);
            }
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"An old copy of a village can't be thrown away yet: {fault.GetType().Name}");
        }
    }

    private string[] Files(string owner, string extension = Extension)
    {
        if (!Directory.Exists(Folder(owner))) return [];
        var files = Directory.GetFiles(Folder(owner), "*" + extension);
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    /// <summary>Names come from outside, and none may lead out of the folder.</summary>
    private string Folder(string owner) =>
        Path.Combine(folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(owner)))[..24]);
}
