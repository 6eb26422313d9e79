using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Finds out whether the game's own files are as they were published: a damaged game looks like a lost save, and could put what it
/// shows over the real one. What the world is made of is read beside the start, which waits for it, and kept. Pictures and sounds are
/// looked at behind the first frame; until then only the end of the game reaches the disk. Where that takes long, everything is saved all
/// the same: no picture is worth an evening.
/// </summary>
public static class PublishedFiles
{
    /// <summary>Enough for any disk.</summary>
    private static readonly TimeSpan _patience = TimeSpan.FromMinutes(1);

    /// <summary>Between two looks at what another program holds.</summary>
    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(5);

    private static Lazy<string?> _first = new((string?)null);
    private static Lazy<string?> _all = _first;
    private static Task? _longEnough;
    private static List<PublishedFile> _rest = [];
    private static volatile string? _foundLater;
    private static volatile string? _missed;
    private static bool _watches;

    /// <summary>Everything was looked at that nobody holds, or it takes too long to wait for it.</summary>
    internal static bool AreProven => _all.IsValueCreated || _longEnough is { IsCompleted: true };

    /// <summary>Whether something damaged is known by now. Nobody waits for a picture or a sound.</summary>
    internal static bool IsDamaged => ((_all.IsValueCreated ? _all : _first).Value ?? _foundLater) != null;

    /// <summary>What the player has to know; null for a sound game. Waits until everything was looked at, but not for ever.</summary>
    internal static string? Damage =>
        Task.Run(static () => _all.Value) is var looked && looked.Wait(_patience) ? looked.Result ?? _foundLater : null;

    /// <summary>Begins to look at a folder that has a list of what belongs there.</summary>
    public static void Watch(string folder)
    {
        ContentFile.Kept = new Dictionary<string, byte[]>();
        (_longEnough, _foundLater, _missed, _watches) = (null, null, null, true);
        var rest = _rest = [];
        var first = _first = new(() => Prove(folder, rest));
        _all = new(() => first.Value ?? FindDamaged(rest));
        Task.Run(() => first.Value);
    }

    internal static void WatchRest()
    {
        _longEnough = Task.Delay(_patience, Time.Device);
        Task.Run(async static () =>
        {
            var (rest, damage) = (_rest, _all.Value);
            while (damage == null && rest.Count > 0)
            {
                await Task.Delay(_pause, Time.Device).ConfigureAwait(false);
                damage = FindDamaged(rest);
            }
            if (rest == _rest) _foundLater = damage;
        });
    }

    /// <exception cref="StartFailure">The world would not be what it is.</exception>
    /// <exception cref="OperationCanceledException">The player has ended the game while another program held a part of it.</exception>
    internal static void ProveFirst()
    {
        var damage = _first.Value;
        if (Loop.QuitRequested) throw new OperationCanceledException();
        if (damage != null) throw new StartFailure(damage);
    }

    /// <summary>The disk refuses a file that is needed now, whatever it gave before.</summary>
    internal static void Miss(string file, Exception fault)
    {
        if (_watches && fault is IOException or UnauthorizedAccessException) _missed = Words(file, fault);
    }

    /// <exception cref="StartFailure">Something damaged was found meanwhile.</exception>
    internal static void ProveRest()
    {
        if (((_all.IsValueCreated ? _all.Value : null) ?? _foundLater) is { } damage) throw new StartFailure(damage);
        if (_missed is not { } missed) return;
        if (AreProven)
        {
            Loop.AskToSave(); // until now it was a sound game
            Preferences.Flush();
        }
        throw new StartFailure(missed);
    }

    /// <summary>Reads and keeps what the game needs at any moment.</summary>
    /// <param name="rest">Takes what can come later.</param>
    private static string? Prove(string folder, List<PublishedFile> rest)
    {
        var (file, kept) = (Path.Combine(folder, FileList.FileName), new Dictionary<string, byte[]>());
        try
        {
            foreach (var listed in FileList.Read(ContentFile.ReadText(file)))
            {
                file = Path.GetFullPath(Path.Combine(folder, listed.Path)); // as its system writes it
                if (FileList.IsText(file) || Path.GetExtension(file) == ".ttf")
                {
                    if (FileList.SumOf(file, new MemoryStream(kept[file] = ContentFile.Read(file))) != listed.Sum) return Tell(file);
                    continue;
                }
                if (new FileInfo(file).Length != listed.Length) return Tell(file);
                rest.Add(listed with { Path = file });
            }
            ContentFile.Kept = kept;
            return null;
        }
        catch (OperationCanceledException)
        {
            return ""; // a game that never began has nothing to save
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or FormatException)
        {
            return Tell(file, fault);
        }
    }

    /// <param name="rest">Keeps what another program holds: the game can wait for it, and it may turn out damaged.</param>
    private static string? FindDamaged(List<PublishedFile> rest)
    {
        foreach (var file in rest.ToArray())
        {
            try
            {
                using var stream = File.OpenRead(file.Path);
                if (FileList.SumOf(file.Path, stream) != file.Sum) return Tell(file.Path);
                rest.Remove(file);
            }
            catch (Exception fault) when (OneProgram.IsTaken(fault)) { }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                return Tell(file.Path, fault);
            }
        }
        return null;
    }

    private static string Tell(string file, Exception? fault = null)
    {
        Log.Error($"{file} isn't as it was published. {fault?.Message}");
        return Words(file, fault);
    }

    private static string Words(string file, Exception? fault) => string.Format(CultureInfo.InvariantCulture,
        fault is UnauthorizedAccessException ? StartWords.Current.MayNotRead : StartWords.Current.IsDamaged, file);
}
