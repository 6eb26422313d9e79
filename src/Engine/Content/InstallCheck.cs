using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Finds out whether the game's own files are as they were published: a damaged game looks like a lost save, and could put what it
/// shows over the real one. What the world is made of is read beside the start, which waits for it, and kept. Pictures and sounds are
/// looked at behind the first frame; until then only the end of the game reaches the disk. Where that takes long, everything is saved all
/// the same: no picture is worth an evening.
/// </summary>
public static class InstallCheck
{
    /// <summary>Enough for any disk.</summary>
    private static readonly TimeSpan _timeout = TimeSpan.FromMinutes(1);

    /// <summary>Between two looks at what another program holds.</summary>
    private static readonly TimeSpan _retryDelay = TimeSpan.FromSeconds(5);

    private static Lazy<string?> _essentialCheck = new((string?)null);
    private static Lazy<string?> _fullCheck = _essentialCheck;
    private static Task? _timeoutTask;
    private static List<ManifestEntry> _remaining = [];
    private static volatile string? _damageFoundLater;
    private static volatile string? _unreadableFile;
    private static bool _watches;

    /// <summary>Everything was looked at that nobody holds, or it takes too long to wait for it.</summary>
    internal static bool IsFinished => _fullCheck.IsValueCreated || _timeoutTask is { IsCompleted: true };

    /// <summary>Whether something damaged is known by now. Nobody waits for a picture or a sound.</summary>
    internal static bool IsDamaged => ((_fullCheck.IsValueCreated ? _fullCheck : _essentialCheck).Value ?? _damageFoundLater) != null;

    /// <summary>What the player has to know; null for a sound game. Waits until everything was looked at, but not for ever.</summary>
    internal static string? DamageMessage =>
        Task.Run(static () => _fullCheck.Value) is var check && check.Wait(_timeout) ? check.Result ?? _damageFoundLater : null;

    /// <summary>Begins to look at a folder that has a list of what belongs there.</summary>
    public static void Start(string folder)
    {
        ContentFile.VerifiedContent = new Dictionary<string, byte[]>();
        (_timeoutTask, _damageFoundLater, _unreadableFile, _watches) = (null, null, null, true);
        var rest = _remaining = [];
        var first = _essentialCheck = new(() => Verify(folder, rest));
        _fullCheck = new(() => first.Value ?? FindDamaged(rest));
        Task.Run(() => first.Value);
    }

    internal static void StartRemaining()
    {
        _timeoutTask = Task.Delay(_timeout, Time.Device);
        Task.Run(async static () =>
        {
            var (rest, damage) = (_remaining, _fullCheck.Value);
            while (damage == null && rest.Count > 0)
            {
                await Task.Delay(_retryDelay, Time.Device).ConfigureAwait(false);
                damage = FindDamaged(rest);
            }
            if (rest == _remaining) _damageFoundLater = damage;
        });
    }

    /// <exception cref="StartupException">The world would not be what it is.</exception>
    /// <exception cref="OperationCanceledException">The player has ended the game while another program held a part of it.</exception>
    internal static void VerifyEssentials()
    {
        var damage = _essentialCheck.Value;
        if (Loop.QuitRequested) throw new OperationCanceledException();
        if (damage != null) throw new StartupException(damage);
    }

    /// <summary>The disk refuses a file that is needed now, whatever it gave before.</summary>
    internal static void ReportUnreadable(string file, Exception exception)
    {
        if (_watches && exception is IOException or UnauthorizedAccessException) _unreadableFile = MessageFor(file, exception);
    }

    /// <exception cref="StartupException">Something damaged was found meanwhile.</exception>
    internal static void VerifyRemaining()
    {
        if (((_fullCheck.IsValueCreated ? _fullCheck.Value : null) ?? _damageFoundLater) is { } damage) throw new StartupException(damage);
        if (_unreadableFile is not { } unreadable) return;
        if (IsFinished)
        {
            Loop.RaiseSaveNow(); // until now it was a sound game
            Preferences.Flush();
        }
        throw new StartupException(unreadable);
    }

    /// <summary>Reads and keeps what the game needs at any moment.</summary>
    /// <param name="remaining">Takes what can come later.</param>
    private static string? Verify(string folder, List<ManifestEntry> remaining)
    {
        var (file, verified) = (Path.Combine(folder, FileManifest.FileName), new Dictionary<string, byte[]>());
        try
        {
            foreach (var listed in FileManifest.Read(ContentFile.ReadText(file)))
            {
                file = Path.GetFullPath(Path.Combine(folder, listed.Path)); // as its system writes it
                if (FileManifest.IsText(file) || Path.GetExtension(file) == ".ttf")
                {
                    if (FileManifest.ChecksumOf(file,
                        new MemoryStream(verified[file] = ContentFile.Read(file))) != listed.Checksum) return DescribeDamage(file);
                    continue;
                }
                if (new FileInfo(file).Length != listed.Length) return DescribeDamage(file);
                remaining.Add(listed with { Path = file });
            }
            ContentFile.VerifiedContent = verified;
            return null;
        }
        catch (OperationCanceledException)
        {
            return ""; // a game that never began has nothing to save
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
        {
            return DescribeDamage(file, exception);
        }
    }

    /// <param name="remaining">Keeps what another program holds: the game can wait for it, and it may turn out damaged.</param>
    private static string? FindDamaged(List<ManifestEntry> remaining)
    {
        foreach (var file in remaining.ToArray())
        {
            try
            {
                using var stream = File.OpenRead(file.Path);
                if (FileManifest.ChecksumOf(file.Path, stream) != file.Checksum) return DescribeDamage(file.Path);
                remaining.Remove(file);
            }
            catch (Exception exception) when (ProcessLock.IsTaken(exception)) { }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                return DescribeDamage(file.Path, exception);
            }
        }
        return null;
    }

    private static string DescribeDamage(string file, Exception? exception = null)
    {
        Log.Error($"{file} isn't as it was published. {exception?.Message}");
        return MessageFor(file, exception);
    }

    private static string MessageFor(string file, Exception? exception) => string.Format(CultureInfo.InvariantCulture,
        exception is UnauthorizedAccessException ? StartupMessages.Current.FileAccessDenied : StartupMessages.Current.GameDamaged, file);
}
