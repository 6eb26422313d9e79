/*
 * Sends devices, snapshots and macros to the testers' service and handles its answers. The public
 * methods build a form or a query and pass it to HttpRequestCore with a handler, which parses the
 * answer through Read. Outcomes of snapshot transfers are announced by the static events, while
 * verification and macros use callbacks given by the caller. A downloaded snapshot is checked,
 * goes to ReciveSnapshot and replaces the save only if the tester chooses so in the dialog.
 */
using System.Globalization;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Shares snapshots and macros among testers, through the testers' service. If the service has no address, nothing is sent over the
/// network.
/// </summary>
public sealed partial class CheatsManager
{
    /// <param name="id">Number under which other testers find the uploaded data.</param>
    public delegate void MyIntEvent(int id);

    /// <summary>
    /// OnUploadSuccess picks one of the four upload and update events for each answer. The number
    /// passed here is the insertId from that answer.
    /// </summary>
    public static event MyIntEvent? OnUploadSetSuccess;
    public static event Action? OnUploadSetFail;
    public static event Action? OnUpdateSetSuccess;
    public static event Action? OnUpdateSetFail;
    public static event Action? OnDownloadSetSuccess;
    public static event Action? OnDownloadSetFail;

    /// <summary>
    /// Raised when the service has received the list of this version's variables and commands. The current service doesn't accept such
    /// lists, so nothing raises this event yet.
    /// </summary>
    public static event MyIntEvent? OnUploadDefSuccess;

    internal static string Domain => ServiceAddresses.Of(productionDomain);

    /// <summary>
    /// Subscribes this device, so that codes can be sent to it. This requires a token; if the token is missing, the tester is asked first.
    /// </summary>
    public void SubscribeMe(string username, bool disableTokenCheck = false)
    {
        var messages = Scenes.The<FirebaseManager>();
        if (messages != null && !disableTokenCheck)
        {
            // Without messaging, the tester is only informed, and the device is still registered
            // below, with an empty token if there is none.
            if (!messages.usesMessaging)
            {
                Toast.Show("Firebase messaging: not initialized (cheats over push notification not available for this device)");
            }
            else if (string.IsNullOrEmpty(FirebaseManager.tokenCM))
            {
                Log.Info("Invalid Firebase cloud messaging token");
                Dialogs.Ask("Invalid Firebase Cloud Messaging Token",
                    "Tap 'Cancel' to request a new token or 'Continue' to no use the remote cheats feature for this device",
                    ("Continue", () => SubscribeMe(username, disableTokenCheck: true)), ("Cancel", () => messages.GetCMToken(true)));
                // Nothing is posted by this call. "Continue" calls the method again with the check
                // disabled, which leads past this branch to the request.
                return;
            }
        }
        Log.Info($"Device Description: {App.DeviceModel}");
        // Numbers are sent as whole numbers in text form, so a refresh rate of 59.94 is sent as
        // "60".
        Post("/game/devices", new()
        {
            ["deviceUniqueIdentifier"] = App.DeviceId, ["deviceDescription"] = App.DeviceModel, ["OS"] = "Android",
            ["mailAddress"] = username, ["tokenCM"] = FirebaseManager.tokenCM ?? "",
            ["bundleName"] = App.Id, ["resH"] = Text(Screen.Height),
            ["resW"] = Text(Screen.Width), ["framerate"] = Text((int)MathF.Round(Screen.RefreshRate)),
        }, OnSusbcribedSuccess);
    }

    /// <summary>
    /// One of the two callbacks is chosen once the request finishes. If there is no
    /// HttpRequestCore, neither is called.
    /// </summary>
    public void VerifyMe(string key, Action? OnSuccess = null, Action? OnError = null) => Post("/game/verifyDevice", new()
    {
        ["deviceUniqueIdentifier"] = App.DeviceId, ["bundleName"] = App.Id, ["key"] = key,
    }, request => OnVerifiedSuccess(request, OnSuccess, OnError));

    /// <summary>Uploads a snapshot, unless it was uploaded before.</summary>
    public void UploadSnapshot(SnapShot? snapShot, string? json = null)
    {
        // An IDServer other than -1 means that the service already has the snapshot. A null
        // snapshot or one without JSON is skipped as well, and none of these cases raises an
        // event. A json argument takes precedence over the snapshot's own content.
        if (snapShot is not { IDServer: -1 } || (json ?? snapShot.GetJSON()) is not { } text) return;
        Post("/game/snapshots", new()
        {
            ["json"] = text, ["name"] = snapShot.Name, ["description"] = snapShot.Description, ["deviceUniqueIdentifier"] = App.DeviceId,
            ["version"] = snapShot.Version, ["bundleName"] = App.Id,
            ["creationTime"] = snapShot.Timestamp.ToString(CultureInfo.CurrentCulture),
        }, OnUploadSuccess);
    }

    public void DownloadSnapshot(string idSnapshotServer)
    {
        // Text that isn't a number ends the call without an event. Parsing also normalizes the
        // input before it becomes part of the path: " 0100123" is requested as 100123.
        if (!int.TryParse(idSnapshotServer, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)) return;
        var query = new Dictionary<string, string> { ["bundleName"] = App.Id, ["version"] = App.Version, ["dui"] = App.DeviceId };
        HttpRequestCore.Instance?.HTTPGET($"{Domain}/game/snapshots/{Text(id)}", query, OnDownloadSuccess);
    }

    /// <summary>
    /// Replaces the save with another tester's snapshot. Before that, the current save is added to the list of snapshots.
    /// </summary>
    private static void ApplySnap(string snap)
    {
        // The copy has to be made and stored before RestoreBackup replaces the save. If no
        // snapshot results, the mark is skipped and the restore still goes ahead.
        MakeSnapshot(SnapShotDB.TypeSH.trigger)?.Important = true;
        SaveDB();
        SaveManager.RestoreBackup(snap, isFromTesters: true);
    }

    public void UploadMacro(string name, string descripcion, string macro, DateTime creationTime, Action<int> OnSuccess)
    {
        // An empty macro is dropped without a request, so OnSuccess isn't called.
        if (macro.Length == 0) return;
        Post("/game/macros", new()
        {
            ["macro"] = macro, ["name"] = name, ["description"] = descripcion, ["deviceUniqueIdentifier"] = App.DeviceId,
            ["bundleName"] = App.Id, ["version"] = App.Version, ["creationTime"] = creationTime.ToString(CultureInfo.CurrentCulture),
        }, request => OnUploadMacroSuccess(request, OnSuccess));
    }

    /// <summary>
    /// OnSuccess runs only when a macro arrives. A failure is reported to the tester by ShowResult,
    /// not to the caller.
    /// </summary>
    public void DownloadMacro(int idMacro, Action<Macro> OnSuccess)
    {
        var query = new Dictionary<string, string>
        {
            ["bundleName"] = App.Id, ["version"] = App.Version, ["deviceUniqueIdentifier"] = App.DeviceId,
        };
        HttpRequestCore.Instance?.HTTPGET(
            $"{Domain}/game/macros/{Text(idMacro)}", query, request => OnDownloadMacroSuccess(request, idMacro, OnSuccess));
    }

    private static void OnSusbcribedSuccess(FinishedRequest request)
    {
        var answer = Read<Response>(request);
        // A null answer, from a failed request or unreadable text, also takes this branch, and the
        // parentheses in the message stay empty.
        if (answer is not { success: not 0 })
        {
            ShowResult($"SubscribeMe: Not subscribed ({answer?.message})");
            return;
        }
        // The preference and the subscription to notifications follow only after the service has
        // accepted the device.
        Preferences.Set(SubscribedKey, 1);
        FirebaseManager.SubscribeNotification("TestCheats");
        ShowResult("SubscribeMe: " + answer.message);
    }

    private static void OnVerifiedSuccess(FinishedRequest request, Action? verified, Action? refused)
    {
        var answer = Read<Response>(request);
        // Null counts as refused, so a failed connection calls the same callback as a wrong key.
        var isVerified = answer is { success: not 0 };
        ShowResult(isVerified ? "Verified" : $"VerifyMeError: Not subscribed ({answer?.message})");
        (isVerified ? verified : refused)?.Invoke();
    }

    private static void OnUploadMacroSuccess(FinishedRequest request, Action<int> uploaded)
    {
        var answer = Read<Response>(request);
        ShowResult(answer is { success: 1 } ? $"Macro uploaded: {answer.insertId}" : "Error uploading macro: " + answer?.message);
        if (answer is { success: 1 }) uploaded(answer.insertId);
    }

    private static void OnDownloadMacroSuccess(FinishedRequest request, int idMacro, Action<Macro> downloaded)
    {
        // A refusal has plain text in the message field, where MacroData expects an object.
        // Deserializing then throws, Read returns null, and the error text is shown.
        var answer = Read<MacroData>(request);
        ShowResult(answer is { success: 1 } ? $"Macro {idMacro} downloaded" : $"Error downloading macro {idMacro}");
        if (answer is { success: 1, message: { } macro }) downloaded(macro);
    }

    private static void OnUploadSuccess(FinishedRequest request)
    {
        var answer = Read<Response>(request);
        var isUpdate = request.Text.Contains("Update", StringComparison.Ordinal); // some services send this word outside of the message
        // For example, success 1 with insertId 100000 and no "Update" in the text raises
        // OnUploadSetSuccess with 100000. An unreadable answer without that word ends in
        // OnUploadSetFail.
        if (answer is { success: not 0 } && isUpdate) OnUpdateSetSuccess.Raise();
        else if (answer is { success: not 0 }) OnUploadSetSuccess?.Invoke(answer.insertId);
        else if (isUpdate) OnUpdateSetFail.Raise();
        else OnUploadSetFail.Raise();
    }

    private static void OnDownloadSuccess(FinishedRequest request)
    {
        // Everything is checked before the list is touched: the answer must report success and
        // contain a save, the save must be valid, and the creation time must be readable, since
        // the entry's time and file name come from it.
        if (Read<SnapshotData>(request) is not { success: 1, bundle: { json: { } text } sent }
            || !SaveManager.IsValidSave(text, isFromTesters: true)
            || !DateTime.TryParse(sent.creationTime, CultureInfo.CurrentCulture, out var time))
        {
            OnDownloadSetFail.Raise();
            return;
        }
        ReciveSnapshot(text, new SnapShot(time, SnapShot.FileOf(time), SnapShotDB.TypeSH.online, sent.device?.description, "", "",
            sent.name ?? "", sent.description ?? "", important: true, sent.version ?? "", sent.device?.OS ?? "", sent.idSnapshot));
        // Without a list of snapshots there is nowhere to keep the entry, so the download counts
        // as failed and applying it isn't offered.
        if (SHDB == null)
        {
            OnDownloadSetFail.Raise();
            return;
        }
        Dialogs.Ask("Snapshot download", $"Snapshot {sent.idSnapshot} downloaded successfully",
            ("Ok", Ok), ("Apply snapshot", () => ApplySnap(text)));
        // Reports the download itself and doesn't depend on whether the tester applies the
        // snapshot.
        OnDownloadSetSuccess.Raise();
    }

    /// <summary>Does nothing, because the snapshot is in the list already.</summary>
    private static void Ok() { }

    /// <summary>
    /// The events are static and would keep their subscribers referenced beyond the life of a
    /// single manager. A new event has to be added here too.
    /// </summary>
    private static void ClearHandlers()
    {
        (OnUploadSetSuccess, OnUploadDefSuccess, OnUploadSetFail, OnUpdateSetSuccess) = (null, null, null, null);
        (OnUpdateSetFail, OnDownloadSetSuccess, OnDownloadSetFail) = (null, null, null);
    }

    /// <summary>
    /// The invariant culture keeps numbers in paths and forms independent of the device's language.
    /// </summary>
    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// If there is no HttpRequestCore, nothing is sent and the handler never runs, so callers get
    /// neither success nor failure.
    /// </summary>
    private static void Post(string path, Dictionary<string, string> form, Action<FinishedRequest> answered) =>
        HttpRequestCore.Instance?.HTTPPOST(Domain + path, form, answered);

    /// <summary>
    /// Returns null when the request got no answer or the text isn't JSON of the expected shape.
    /// Handlers therefore test the result with patterns that treat null as failure.
    /// </summary>
    private static T? Read<T>(FinishedRequest request) where T : class
    {
        try
        {
            return request.IsAnswered ? JsonSerializer.Deserialize<T>(request.Text) : null; // error messages are JSON in the same format
        }
        catch (JsonException)
        {
            // Only the length is logged, not the content of the answer.
            Log.Info($"The answer of the testers' service can't be read ({request.Text.Length} characters)");
            return null;
        }
    }
}
