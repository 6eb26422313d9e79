namespace Fernhallow.Tools;

/// <summary>Cache of rendered sounds in the user's home folder. All copies of the project on this machine share it.</summary>
internal static class SoundCache
{
    private static readonly BuildCache _cache = new(Path.Combine(
        Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } cache
            ? cache
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache"),
        "fernhallow-sounds"));

    internal static bool TryRestore(byte[] hash, string file)
    {
        if (_cache.Find(Convert.ToHexStringLower(hash)) is not { } kept) return false;
        BuildOutput.Write(file, into => into.Write(kept));
        return true;
    }

    internal static void Store(byte[] hash, string file) => _cache.Store(Convert.ToHexStringLower(hash), File.ReadAllBytes(file));

    /// <summary>Marks a sound as used, so that the cache keeps it for another month.</summary>
    internal static void MarkUsed(byte[] hash) => _cache.Find(Convert.ToHexStringLower(hash));

    internal static void DeleteUnused() => _cache.DeleteUnused();
}
