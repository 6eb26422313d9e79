using System.Security.Cryptography;

namespace Fernhallow.Tools;

/// <summary>
/// A folder of files that took long to make, each under a name that tells what it was made from. Several builds may use it at once, and
/// what none of them has asked for in a month goes.
/// </summary>
public sealed class BuildCache(string folder)
{
    private const int Days = 30;

    private static DateTime Now => TimeProvider.System.GetUtcNow().UtcDateTime;

    /// <summary>Null when it has to be made, also because it got damaged.</summary>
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
            File.SetLastWriteTimeUtc(file, Now); // the last, since only its owner may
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

    /// <summary>Without it everything is made anew, and that is all.</summary>
    private static void IgnoreErrors(Action action)
    {
        try
        {
            action();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
        }
    }
}
