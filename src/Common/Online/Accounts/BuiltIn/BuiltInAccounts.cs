namespace Fernhallow;

/// <summary>
/// Registers the built-in services for accounts. They run inside the program, and store their data in the player's folder.
/// </summary>
internal static class BuiltInAccounts
{
    private static readonly Lock _gate = new();
    private static (string Folder, AccountServices Services) _open;

    private static readonly ResetAtRestart _reset = new(static () => _open = default);

    internal static string Folder => Path.Combine(App.PersistentFolder, "accounts");

    internal static void Register()
    {
        foreach (var service in (string[])[SignInClient.Service, GraphClient.Service, PlayGames.Service])
            ServiceClient.SetBuiltInHandler(service, static request => Services.Answer(request));
    }

    private static AccountServices Services
    {
        get
        {
            lock (_gate)
            {
                if (_open.Folder == Folder) return _open.Services;
                CloseToOthers(Directory.CreateDirectory(Folder));
                _open = (Folder, new AccountServices(Folder));
                return _open.Services;
            }
        }
    }

    /// <summary>
    /// Denies other users of the computer access to the folder. It contains e-mail addresses, and files from older versions of the game may
    /// be readable for everybody.
    /// </summary>
    private static void CloseToOthers(DirectoryInfo folder)
    {
        if (OperatingSystem.IsWindows()) return;
        try
        {
            folder.UnixFileMode = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // some file systems have no permissions
            Log.Warning($"Other users of this computer may be able to read the accounts: {exception.GetType().Name}");
        }
    }
}
