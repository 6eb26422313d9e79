using System.Reflection;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>
/// Tools for testers in the running game: codes that change saved variables or run commands, snapshots of the save, and a menu for all of
/// them. Builds for players have no access to these tools.
/// </summary>
public sealed partial class CheatsManager : ZeltToolManager
{
    internal const string UnlockCode = "ñmaketester";
    private const string UsesKey = "CEMS";
    private const string MenuKey = "QA_MENU";
    private const string SubscribedKey = "dUIToServer";

    /// <summary>Name of the setting that holds the address of the testers' service.</summary>
    internal const string productionDomain = "cheats";

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        cheats = [];
        SHDB = null;
        disableSnapShotsTimer = false;
        ClearHandlers();
    });

    private static Dictionary<string, int> cheats = [];

    private bool _isReady;

    public delegate void NotifyCheatSystem(string result);

    public static event NotifyCheatSystem? OnResultNotifyCheatSystem;

    /// <summary>Whether the tools for testers are available. False in builds for players.</summary>
    public static bool IsAllowed => !AppContext.TryGetSwitch("Fernhallow.ForPlayers", out var isOff) || !isOff;

    /// <summary>Whether this device is subscribed, so that codes can be sent to it.</summary>
    public static bool IsSubscribed => IsAllowed && Preferences.GetInt(SubscribedKey) == 1;

    public static string MailDomain => "fernhallow.example";

    /// <summary>Object to which the button for the testers' menu is added.</summary>
    public SceneObject? MenuToShow { get; set; }

    /// <summary>Creates the button for the testers' menu.</summary>
    public Func<SceneObject>? templateToShow { get; set; }

    public SceneObject? menu { get; private set; }

    /// <summary>Whether the button for the testers' menu is shown on this device.</summary>
    public static bool IsMenuButtonShown => Preferences.GetText(MenuKey) == App.DeviceId;

    public static void SetMenuButtonShown(bool isShown)
    {
        if (isShown) Preferences.Set(MenuKey, App.DeviceId);
        else Preferences.Delete(MenuKey);
        if (isShown) Zelt.CheatsManager?.ShowButtonInMenu();
        else Zelt.CheatsManager?.HideButtonMenu();
    }

    public static void TriggerResultNotification(string message) => OnResultNotifyCheatSystem?.Invoke(message);

    /// <summary>Whether this device belongs to a tester. <paramref name="cheats"/> tells how often each code was used.</summary>
    public static bool CheckSubscribeMe(out IReadOnlyDictionary<string, int> cheats)
    {
        var known = ReadUses();
        cheats = known;
        return known.ContainsKey(UnlockCode) && IsSubscribed;
    }

    /// <summary>
    /// Splits a line of comma-separated values. <paramref name="cleanParameter"/> is the same line without needless blanks.
    /// </summary>
    public static List<string>? CleanParameters(string? parameter, out string cleanParameter)
    {
        cleanParameter = "";
        if (string.IsNullOrEmpty(parameter)) return null;
        List<string> fields = [.. CsvFile.FirstLine(parameter).Select(static f => f.Trim())];
        cleanParameter = string.Join(',', fields);
        return fields;
    }

    public static int GetCheatUses(string name) => cheats.GetValueOrDefault(name);

    /// <summary>Runs the changes and commands of a code. Does nothing if a parameter is missing.</summary>
    public static void RedeemJSONCheats(string JSON, string? cheat)
    {
        if (!IsAllowed) return;
        var missing = string.Join(',', Placeholder().Matches(JSON).Select(static m => m.Value));
        if (missing.Length > 0)
        {
            ShowResult($"Missing parameters: {missing} in the cheat {cheat}", isLong: true);
            return;
        }
        try
        {
            if (RecordJson.Read<CheatDefinition.cheat>(JSON) is not { } order) return;
            Log.Info("Success");
            TriggerResultNotification("Success"); // sent first, because commands may report their own results
            SaveManager.VariablesAssimilation(order.Variables);
            foreach (var call in order.Methods) CheatMethodInvoker.Invoke(call);
            Rewards.Give(Reward.Coins(0), from: null); // updates the counters, because the balance may have changed
            Rewards.Give(Reward.Gems(0), from: null);
        }
        catch (Exception exception) when (exception is FormatException or ArgumentException
            or TargetInvocationException or TargetParameterCountException)
        {
            Log.Error($"The cheat {cheat} has failed: {exception.InnerException ?? exception}");
            TriggerResultNotification($"The cheat {cheat} has failed");
            return;
        }
        if (!string.IsNullOrEmpty(cheat)) Zelt.CheatsManager?.AddCheatUses(cheat);
    }

    public void AddCheatUses(string name)
    {
        cheats[name] = GetCheatUses(name) + 1;
        if (cheats.ContainsKey(UnlockCode) && SHDB == null) SetUpSnapshots();
        Preferences.Set(UsesKey, System.Text.Json.JsonSerializer.Serialize(cheats));
    }

    public void ShowButtonInMenu()
    {
        MenuToShow ??= Scenes.FindAll<Canvas>().FirstOrDefault(static c => c.Owner.Name == "Testers")?.Owner.Children[0];
        if (!IsAllowed || menu.Alive() || MenuToShow is not { } place || templateToShow is not { } make) return;
        menu = make();
        place.Children.Add(menu);
        menu.Part<Button>().Clicked += OpenCheatsMenu;
    }

    public void HideButtonMenu()
    {
        if (menu.Alive()) menu.Destroy();
        menu = null;
    }

    public void OpenCheatsMenu()
    {
        if (!IsAllowed || Scenes.Find<CheatsController>() != null) return; // the menu is open already
        if (Zelt.PopUp is not { } popups || popups.GetPopup<ModalWithClosePopup>("CheatsPopup") is not { } popup) return;
        popup.SetOnAccept(popups.PopNavigationItem);
        popup.SetonClose(popups.PopNavigationItem);
        popups.PushNavigationItem(popup);
    }

    /// <summary>Saves everything and restarts the game.</summary>
    public static void ReloadScene()
    {
        SaveManager.SerializeAll();
        Loop.Restart();
    }

    public override void Init()
    {
        if (_isReady || !IsAllowed) return;
        _isReady = true;
        if (IsMenuButtonShown) ShowButtonInMenu();
        cheats = ReadUses();
        if (cheats.ContainsKey(UnlockCode)) SetUpSnapshots();
        else ArchiveSnapshots();
    }

    private static void ShowResult(string text, bool isLong = false)
    {
        Toast.Show(text, isLong);
        TriggerResultNotification(text);
    }

    private static Dictionary<string, int> ReadUses()
    {
        try
        {
            return Preferences.GetText(UsesKey) is { Length: > 0 } text
                ? System.Text.Json.JsonSerializer.Deserialize<Dictionary<string, int>>(text) ?? [] : [];
        }
        catch (System.Text.Json.JsonException)
        {
            return [];
        }
    }

    [GeneratedRegex("%%[0-9]%%")]
    private static partial Regex Placeholder();
}
