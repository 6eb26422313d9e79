/*
 * Answers requests for three account services from one AccountServices object, which is opened on
 * first use and shared by them all. Register connects the services to the pipe, and the Services
 * property picks the object for the current folder.
 */
namespace Fernhallow.Online;

/// <summary>The services for accounts that answer inside the program, with what they keep in the player's folder.</summary>
internal static class BuiltInAccounts
{
    private static readonly Lock _gate = new();
    private static (string Folder, AccountServices Services) _open;

    private static readonly ResetAtRestart _reset = new(static () => _open = default);

    internal static string Folder => Path.Combine(App.PersistentFolder, "accounts");

    internal static void Register()
    {
        // Services is read at each request, so a changed folder or a restart takes effect without
        // registering again.
        foreach (var service in (string[])[Identity.Service, GraphClient.Service, PlayGames.Service])
            ServicePipe.Answer(service, static request => Services.Answer(request));
    }

    private static AccountServices Services
    {
        get
        {
            lock (_gate)
            {
                // The folder is null at first, so the first request opens it too. The lock keeps
                // two threads from opening it twice.
                if (_open.Folder != Folder) _open = (Folder, new AccountServices(Folder));
                return _open.Services;
            }
        }
    }
}
