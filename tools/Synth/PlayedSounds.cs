namespace Fernhallow.Tools;

/// <summary>Keeps what was played in the user's cache, so that another copy of the project need not play it again.</summary>
internal static class PlayedSounds
{
    private static readonly string _folder = Path.Combine(
        Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } cache
            ? cache
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache"),
        "fernhallow-sounds");

    internal static bool TryBring(byte[] hash, string file)
    {
        var kept = PathOf(hash);
        if (!File.Exists(kept)) return false;
        try
        {
            File.Copy(kept, file + ".part", overwrite: true); // half a sound would be taken for a whole one by the next build
            File.Move(file + ".part", file, overwrite: true);
            return true;
        }
        catch (IOException)
        {
            return false; // somebody tidies up just now; then it is played
        }
    }

    /// <summary>Written under another name first: whoever looks meanwhile finds the whole sound or none.</summary>
    internal static void Keep(byte[] hash, string file)
    {
        try
        {
            Directory.CreateDirectory(_folder);
            var partial = PathOf(hash) + "." + Environment.ProcessId;
            File.Copy(file, partial, overwrite: true);
            File.Move(partial, PathOf(hash), overwrite: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // A cache that can't be written is none.
        }
    }

    private static string PathOf(byte[] hash) => Path.Combine(_folder, Convert.ToHexStringLower(hash));
}
