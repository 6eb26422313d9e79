using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Finds out whether the game's own files are as they were published: a damaged game looks like a lost save, and could put what it
/// shows over the real one. What the world is made of is looked at beside the start, pictures and sounds behind the first frame; until
/// then only the end of the game reaches the disk.
/// </summary>
public static class PublishedFiles
{
    private static Lazy<string?> _first = new((string?)null);
    private static Lazy<string?> _all = _first;

    /// <summary>Everything was looked at.</summary>
    internal static bool AreProven => _all.IsValueCreated;

    /// <summary>Whether something damaged is known by now. Nobody waits for a picture or a sound.</summary>
    internal static bool IsDamaged => (AreProven ? _all : _first).Value != null;

    /// <summary>What the player has to know; null for a sound game. Waits until everything was looked at.</summary>
    internal static string? Damage => Tell(_all.Value);

    /// <summary>Begins to look at a folder that has a list of what belongs there.</summary>
    public static void Watch(string folder)
    {
        var first = _first = new(() => FindDamaged(folder, isFirst: true));
        _all = new(() => first.Value ?? FindDamaged(folder, isFirst: false));
        Task.Run(() => first.Value);
    }

    internal static void WatchRest() => Task.Run(static () => _all.Value);

    /// <exception cref="StartFailure">The world would not be what it is.</exception>
    internal static void ProveFirst()
    {
        if (Tell(_first.Value) is { } damage) throw new StartFailure(damage);
    }

    /// <exception cref="StartFailure">Something damaged was found meanwhile.</exception>
    internal static void ProveRest()
    {
        if (_all is { IsValueCreated: true, Value: not null }) throw new StartFailure(Damage!);
    }

    private static string? Tell(string? file) =>
        file == null ? null : string.Format(CultureInfo.InvariantCulture, StartWords.Current.IsDamaged, file);

    private static string? FindDamaged(string folder, bool isFirst)
    {
        var file = Path.Combine(folder, FileList.FileName);
        try
        {
            foreach (var (sum, length, path) in ContentFile.Read(file, FileList.Read))
            {
                file = Path.GetFullPath(Path.Combine(folder, path)); // as its system writes it
                var isText = FileList.IsText(path);
                if (isFirst && !isText && new FileInfo(file).Length != length) return file;
                if (isFirst == isText && !IsWhole(file, sum, mayBeHeld: !isFirst)) return file;
            }
            return null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or FormatException)
        {
            return file; // missing, or kept from the game
        }
    }

    /// <param name="mayBeHeld">The world needs no picture and no sound: one that another program holds, as those against viruses do,
    /// sends nobody away, and isn't waited for.</param>
    private static bool IsWhole(string file, uint sum, bool mayBeHeld)
    {
        try
        {
            return (mayBeHeld ? FileList.SumOf(file) : ContentFile.Read(file, FileList.SumOf)) == sum;
        }
        catch (Exception fault) when (mayBeHeld && OneProgram.IsTaken(fault))
        {
            return true;
        }
    }
}
