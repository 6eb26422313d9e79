namespace Fernhallow.Tools;

/// <summary>Keeps what was played in the user's cache, so that another copy of the project need not play it again.</summary>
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

    /// <summary>The project still has this sound, though it needed no other copy of it.</summary>
    internal static void MarkUsed(byte[] hash) => _cache.Find(Convert.ToHexStringLower(hash));

    internal static void DeleteUnused() => _cache.DeleteUnused();
}
