using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Fernhallow;

/// <summary>
/// Stores one text for each owner, and up to three earlier versions of it. A copy that was replaced by mistake can be restored.
/// </summary>
internal sealed class VersionedTextStore(string folder)
{
    private const int MaxOldVersions = 3;
    private const string Extension = ".village";

    private readonly Lock _gate = new();

    /// <returns>Null if there is no text for this owner. An empty file counts as none, because older versions of the game wrote one to
    /// delete a copy.</returns>
    internal string? Read(string owner)
    {
        lock (_gate) return Files(owner) is [.., var newest] && File.ReadAllText(newest) is { Length: > 0 } text ? text : null;
    }

    /// <summary>Returns all stored versions of an owner's text, the newest first.</summary>
    internal IReadOnlyList<string> Versions(string owner)
    {
        lock (_gate) return [.. Files(owner).Reverse().Select(File.ReadAllText).Where(static t => t.Length > 0)];
    }

    /// <summary>Stores a new version of an owner's text. An empty text deletes all versions.</summary>
    internal void Write(string owner, string text)
    {
        lock (_gate)
        {
            var files = Files(owner);
            if (text.Length == 0)
            {
                // The newest version is deleted last. If the deletion fails halfway, there is still a copy that can be deleted later.
                foreach (var old in Files(owner, Extension + AtomicFile.TemporaryExtension).Concat(files)) File.Delete(old);
                return;
            }
            if (files.Length > 0 && File.ReadAllText(files[^1]) == text) return;
            var number = files.Length == 0 ? 0 : int.Parse(Path.GetFileNameWithoutExtension(files[^1]), CultureInfo.InvariantCulture);
            var file = Path.Combine(Folder(owner), $"{number + 1:D9}{Extension}");
            AtomicFile.Write(file, Encoding.UTF8.GetBytes(text), isPrivate: true);
            DeleteVersionsBeyondLimit(files);
        }
    }

    /// <summary>Deletes all versions of an owner's text except the newest one.</summary>
    internal void DeleteOldVersions(string owner)
    {
        lock (_gate)
        {
            foreach (var old in Files(owner, Extension + AtomicFile.TemporaryExtension).Concat(Files(owner).SkipLast(1))) File.Delete(old);
        }
    }

    /// <summary>Deletes versions beyond the limit. An error is only logged, because the new version has already been written.</summary>
    private static void DeleteVersionsBeyondLimit(string[] files)
    {
        try
        {
            var left = MaxOldVersions;
            foreach (var old in files.Reverse())
            {
                if (new FileInfo(old).Length == 0 || left-- <= 0) File.Delete(old);
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"An old copy of a village can't be deleted: {exception.GetType().Name}");
        }
    }

    private string[] Files(string owner, string extension = Extension)
    {
        if (!Directory.Exists(Folder(owner))) return [];
        var files = Directory.GetFiles(Folder(owner), "*" + extension);
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    /// <summary>
    /// Returns the folder of an owner. The name is hashed, because it comes from outside and must not lead to any other folder.
    /// </summary>
    private string Folder(string owner) =>
        Path.Combine(folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(owner)))[..24]);
}
