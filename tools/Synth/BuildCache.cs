using System.Security.Cryptography;

namespace Fernhallow.Tools;

/// <summary>
/// Folder of files that take long to build. The name of each file depends on its sources. Several builds may use the folder at once. Files
/// that no build has read for a month are deleted.
/// </summary>
public sealed class BuildCache(string folder)
{
    private const int Days = 30;

    private static DateTime Now => TimeProvider.System.GetUtcNow().UtcDateTime;

    /// <summary>The content of a cached file. Null if the file is missing or damaged.</summary>
    public byte[]? Find(string name)
    {
        var file = Path.Combine(folder, name);
        byte[]? found = null;
        IgnoreErrors(() =>
        {
            if (!File.Exists(file)) return;
            var kept = File.ReadAllBytes(file);
            var made = kept[Math.Min(kept.Length, SHA256.HashSizeInBytes)..];
            if (kept.AsSpan().StartsWith(SHA256.HashData(made))) found = made;
            File.SetLastWriteTimeUtc(file, Now); // comes last, because this call fails if the file belongs to another user
        });
        return found;
    }

    public void Store(string name, byte[] made) => IgnoreErrors(() =>
    {
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, name), [.. SHA256.HashData(made), .. made]);
    });

    public void DeleteUnused() => IgnoreErrors(() =>
    {
        if (!Directory.Exists(folder)) return;
        foreach (var file in Directory.GetFiles(folder).Where(static f => File.GetLastWriteTimeUtc(f) < Now.AddDays(-Days)))
            IgnoreErrors(() => File.Delete(file));
    });

    /// <summary>Ignores file errors. Without the cache, the build only takes longer.</summary>
    private static void IgnoreErrors(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
        }
    }
}
