namespace Fernhallow;

/// <summary>The services for accounts that answer inside the program, with what they keep in the player's folder.</summary>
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

    /// <summary>Addresses of players lie there, some perhaps in files of an older version that everybody may read.</summary>
    private static void CloseToOthers(DirectoryInfo folder)
    {
        if (OperatingSystem.IsWindows()) return;
        try
        {
            folder.UnixFileMode = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The accounts can't be closed to others: {fault.GetType().Name}"); // some disks know no rights
        }
    }
}
