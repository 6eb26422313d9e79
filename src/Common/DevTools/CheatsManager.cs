using System.Reflection;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>
/// What testers have at hand in the running game: codes that change saved variables or call commands, snapshots of the save, and the menu
/// with all of it. A published game has no way in.
/// </summary>
public sealed partial class CheatsManager : ZeltToolManager
{
    internal const string UnlockCode = "ñmaketester";
    private const string UsesKey = "CEMS";
    private const string MenuKey = "QA_MENU";
    private const string SubscribedKey = "dUIToServer";

    /// <summary>Under this name the settings hold the address of the testers' service.</summary>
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

    /// <summary>False in a game for players: its builds leave this out.</summary>
    public static bool IsAllowed => !AppContext.TryGetSwitch("Fernhallow.ForPlayers", out var isOff) || !isOff;

    /// <summary>Somebody has asked for codes to be sent to this device.</summary>
    public static bool IsSubscribed => IsAllowed && Preferences.GetInt(SubscribedKey) == 1;

    public static string MailDomain => "fernhallow.example";

    /// <summary>Where the button to the menu hangs, and how it is made.</summary>
    public SceneObject? MenuToShow { get; set; }

    public Func<SceneObject>? templateToShow { get; set; }

    public SceneObject? menu { get; private set; }

    /// <summary>Whether the game's menu has a button to this one, on this device.</summary>
    public static bool IsMenuButtonShown => Preferences.GetText(MenuKey) == App.DeviceId;

    public static void SetMenuButtonShown(bool isShown)
    {
        if (isShown) Preferences.Set(MenuKey, App.DeviceId);
        else Preferences.Delete(MenuKey);
        if (isShown) Zelt.CheatsManager?.ShowButtonInMenu();
        else Zelt.CheatsManager?.HideButtonMenu();
    }

    public static void TriggerResultNotification(string message) => OnResultNotifyCheatSystem?.Invoke(message);

    /// <summary>Whether this device belongs to somebody who tests the game, and how often each of their codes was used.</summary>
    public static bool CheckSubscribeMe(out IReadOnlyDictionary<string, int> cheats)
    {
        var known = ReadUses();
        cheats = known;
        return known.ContainsKey(UnlockCode) && IsSubscribed;
    }

    /// <summary>The fields of a line of comma-separated values, and the same line without needless blanks.</summary>
    public static List<string>? CleanParameters(string? parameter, out string cleanParameter)
    {
        cleanParameter = "";
        if (string.IsNullOrEmpty(parameter)) return null;
        List<string> fields = [.. CsvFile.FirstLine(parameter).Select(static f => f.Trim())];
        cleanParameter = string.Join(',', fields);
        return fields;
    }

    public static int GetCheatUses(string name) => cheats.GetValueOrDefault(name);

    /// <summary>Carries out what a code does, or nothing of it when something is missing.</summary>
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
            TriggerResultNotification("Success"); // commands may answer something else
            SaveManager.VariablesAssimilation(order.Variables);
            foreach (var call in order.Methods) CheatMethodInvoker.Invoke(call);
            Rewards.Give(Reward.Coins(0), from: null); // for the counters: the balance may be another one now
            Rewards.Give(Reward.Gems(0), from: null);
        }
        catch (Exception fault) when (fault is FormatException or ArgumentException
            or TargetInvocationException or TargetParameterCountException)
        {
            Log.Error($"The cheat {cheat} has failed: {fault.InnerException ?? fault}");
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
        if (!IsAllowed || Scenes.Find<CheatsController>() != null) return; // one menu is enough
        if (Zelt.PopUp is not { } popups || popups.GetPopup<ModalWithClosePopup>("CheatsPopup") is not { } popup) return;
        popup.SetOnAccept(popups.PopNavigationItem);
        popup.SetonClose(popups.PopNavigationItem);
        popups.PushNavigationItem(popup);
    }

    /// <summary>Begins the game anew, with the save as it is.</summary>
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
