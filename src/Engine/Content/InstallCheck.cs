using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Checks whether the game's own files are the same as when they were published. A damaged game might not find the save, and overwrite it.
/// Texts and fonts are checked while the game starts, and then kept in memory. Images and sounds are checked after the first frame. Until
/// this is finished, preferences are only written when the game ends. After a minute, they are written in any case, because a damaged image
/// does less harm than lost progress.
/// </summary>
public static class InstallCheck
{
    /// <summary>Longest time for which saving waits for the check. Any disk should be faster.</summary>
    private static readonly TimeSpan _timeout = TimeSpan.FromMinutes(1);

    /// <summary>Delay before files that were locked by another program are checked again.</summary>
    private static readonly TimeSpan _retryDelay = TimeSpan.FromSeconds(5);

    private static Lazy<string?> _essentialCheck = new((string?)null);
    private static Lazy<string?> _fullCheck = _essentialCheck;
    private static Task? _timeoutTask;
    private static List<ManifestEntry> _remaining = [];
    private static volatile string? _damageFoundLater;
    private static volatile string? _unreadableFile;
    private static bool _watches;

    /// <summary>Whether the check has ended or has taken too long. Files that are locked by another program are checked later.</summary>
    internal static bool IsFinished => _fullCheck.IsValueCreated || _timeoutTask is { IsCompleted: true };

    /// <summary>Whether the check has found a damaged file so far. Doesn't wait for images and sounds.</summary>
    internal static bool IsDamaged => ((_fullCheck.IsValueCreated ? _fullCheck : _essentialCheck).Value ?? _damageFoundLater) != null;

    /// <summary>
    /// Message for the player about a damaged file, or null if there is none. Waits for the whole check, but not longer than a minute.
    /// </summary>
    internal static string? DamageMessage =>
        Task.Run(static () => _fullCheck.Value) is var check && check.Wait(_timeout) ? check.Result ?? _damageFoundLater : null;

    /// <summary>Starts to check a folder that contains a <see cref="FileManifest"/>.</summary>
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

    /// <exception cref="StartupException">A file that the game needs from the start is damaged.</exception>
    /// <exception cref="OperationCanceledException">The player has closed the game while it was waiting for a locked file.</exception>
    internal static void VerifyEssentials()
    {
        var damage = _essentialCheck.Value;
        if (Loop.QuitRequested) throw new OperationCanceledException();
        if (damage != null) throw new StartupException(damage);
    }

    /// <summary>
    /// Reports that a file can't be read now although the game needs it. The check may have read it without an error before.
    /// </summary>
    internal static void ReportUnreadable(string file, Exception exception)
    {
        if (_watches && exception is IOException or UnauthorizedAccessException) _unreadableFile = MessageFor(file, exception);
    }

    /// <exception cref="StartupException">The check has found a damaged file since the start, or a needed file can't be read.</exception>
    internal static void VerifyRemaining()
    {
        if (((_fullCheck.IsValueCreated ? _fullCheck.Value : null) ?? _damageFoundLater) is { } damage) throw new StartupException(damage);
        if (_unreadableFile is not { } unreadable) return;
        if (IsFinished)
        {
            Loop.RaiseSaveNow(); // all files were undamaged until now, so the player's progress can be saved
            Preferences.Flush();
        }
        throw new StartupException(unreadable);
    }

    /// <summary>
    /// Checks the files that the game needs from the start, and keeps their content in memory. Returns a message about a damaged file, or
    /// null.
    /// </summary>
    /// <param name="remaining">Receives the files that can be checked later.</param>
    private static string? Verify(string folder, List<ManifestEntry> remaining)
    {
        var (file, verified) = (Path.Combine(folder, FileManifest.FileName), new Dictionary<string, byte[]>());
        try
        {
            foreach (var listed in FileManifest.Read(ContentFile.ReadText(file)))
            {
                file = Path.GetFullPath(Path.Combine(folder, listed.Path)); // with the path separators of the operating system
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
            return ""; // an empty message also counts as damage: the player has closed the game during its start, so nothing may be saved
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
        {
            return DescribeDamage(file, exception);
        }
    }

    /// <summary>Checks files and returns a message about the first damaged one, or null.</summary>
    /// <param name="remaining">Files to check. Only those that are locked by another program stay in the list, so that they can be checked
    /// again.</param>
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
