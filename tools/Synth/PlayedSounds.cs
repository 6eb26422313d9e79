namespace Fernhallow.Tools;

/// <summary>Keeps what was played in the user's cache, so that another copy of the project need not play it again.</summary>
internal static class PlayedSounds
{
    private static readonly MadeBefore _cache = new(Path.Combine(
        Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } cache
            ? cache
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache"),
        "fernhallow-sounds"));

    internal static bool TryBring(byte[] hash, string file)
    {
        using var kept = _cache.Find(Convert.ToHexStringLower(hash));
        if (kept == null) return false;
        using (var part = File.Create(file + ".part")) kept.CopyTo(part); // half a sound would be taken for a whole one by the next build
        File.Move(file + ".part", file, overwrite: true);
        return true;
    }

    internal static void Keep(byte[] hash, string file) => _cache.Keep(Convert.ToHexStringLower(hash), into =>
    {
        using var sound = File.OpenRead(file);
        sound.CopyTo(into);
    });

    /// <summary>The project still has this sound, though it needed no other copy of it.</summary>
    internal static void Ask(byte[] hash) => _cache.Find(Convert.ToHexStringLower(hash))?.Dispose();

    internal static void Tidy() => _cache.Tidy();
}
