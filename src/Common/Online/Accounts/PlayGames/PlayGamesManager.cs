using System.Globalization;

namespace Fernhallow;

/// <summary>Signs players in at the games service, and reads and writes their saved game there.</summary>
public sealed class PlayGamesManager : Component
{
    public const string SAVE_FILE_NAME = "quillan-grove-save";

    private static readonly ResetAtRestart _reset = new(static () => IsInitialized = false);

    public static event Action<object?, EventArgs?>? OnPlayGamesSignInEvent;

    public static bool IsInitialized { get; private set; }

    public static void InitPlayGames() => IsInitialized = true;

    public static bool IsAuthenticated() => PlayGames.IsAuthenticated;

    /// <summary>Signs the player in without asking, if the player agreed to it earlier.</summary>
    public static void AuthenticatePlayGamesOnStart()
    {
        if (IsAuthenticated()) return;
        PlayGames.SignIn(silent: true, static isIn =>
        {
            if (isIn) Log.Info("CloudSave. PlayGames authentication at game start TRUE ");
            else Log.Warning("CloudSave. PlayGames authentication at game start FALSE");
        });
    }

    public static void AuthenticatePlayGames(bool silent, Action? refused = null)
    {
        if (IsAuthenticated()) OnPlayGamesSignIn(true, refused);
        else PlayGames.SignIn(silent, isIn => OnPlayGamesSignIn(isIn, refused));
    }

    /// <summary>Adds the games service as a way to sign in to the current account.</summary>
    public static void LinkFirebase(SignInClient auth)
    {
        if (!IsAuthenticated())
        {
            Log.Info("CloudSave. Play Games isn't authenticated yet, can't link it with Firebase");
            return;
        }
        if (PlayGames.ServerAuthCode is not { Length: > 0 } code)
        {
            Log.Warning("CloudSave. Play Games server auth code is null. Can't link with Firebase");
            return;
        }
        FirebaseManager.Instance.Finish(auth.SignIn(Credential.ForPlayGames(code)), static task =>
        {
            var message = task.Exception?.GetBaseException().Message;
            if (task.IsCanceled) Log.Warning("CloudSave. Firebase PlayGames auth was canceled.");
            else if (task.IsFaulted) Log.Warning("CloudSave. Firebase PlayGames auth got error: " + message);
            else Log.Info("CloudSave. Firebase user sign in: " + task.Result.UserId);
        });
    }

    public static void ReadPlayGamesSave(Action<string>? onSuccess, Action? onError) =>
        FirebaseManager.Instance.Finish(PlayGames.Request(HttpMethod.Get, SAVE_FILE_NAME), task =>
        {
            var answer = task.Result;
            if (answer.IsDone || answer.Status == 404) // with status 404, the player has no saved game yet
            {
                Log.Info($"CloudSave. ReadGameProgress success, data is {(answer.IsDone ? answer.Text.Length : 0)} letters long");
                onSuccess?.Invoke(answer.IsDone ? answer.Text : "");
                return;
            }
            Log.Warning("CloudSave. The saved game can't be read: " + answer.Error);
            onError?.Invoke();
        });

    public static void SaveDataToPlayGamesCloud(string rawGameProgressJson, Action? onSuccess, Action? onError)
    {
        var date = Time.Device.GetLocalNow().ToString("MM/dd/yyyy h:mm tt", CultureInfo.InvariantCulture);
        Log.Info("CloudSave. SaveDataToPlayGamesCloud, date: " + date);
        FirebaseManager.Instance.Finish(PlayGames.Request(HttpMethod.Put, SAVE_FILE_NAME, rawGameProgressJson, "Saved game at " + date),
            task =>
        {
            if (task.Result.IsDone)
            {
                Log.Info("CloudSave. Play games data has been written to " + SAVE_FILE_NAME);
                onSuccess?.Invoke();
                return;
            }
            Log.Warning("CloudSave. Failed to write play games data: " + task.Result.Error);
            onError?.Invoke();
        });
    }

    public static void DeleteGameData(Action? onSuccess = null, Action? onError = null) => DeleteGameData(null, onSuccess, onError);

    /// <param name="token">Token of the player. Null for the player who is signed in.</param>
    internal static void DeleteGameData(string? token, Action? onSuccess, Action? onError) =>
        FirebaseManager.Instance.Finish(PlayGames.Request(HttpMethod.Delete, SAVE_FILE_NAME, token: token), task =>
        {
            if (!task.Result.IsDone) Log.Warning("There's an error while trying to delete this saved game");
            (task.Result.IsDone ? onSuccess : onError)?.Invoke();
        });

    protected override void OnCreated()
    {
        if (Preferences.GetInt(CCPA.AgeKey) < CCPA.AdultAge) return;
        if (CCPA.isMinor()) Log.Info("Play Games is disabled");
        else if (!IsInitialized) InitPlayGames();
    }

    private static void OnPlayGamesSignIn(bool isIn, Action? refused)
    {
        if (!isIn)
        {
            Log.Info("CloudSave. PlayGames sign in failed");
            refused?.Invoke();
            return;
        }
        Log.Info("CloudSave. Play Games Service sign In.");
        OnPlayGamesSignInEvent.Raise(null, EventArgs.Empty);
    }
}
