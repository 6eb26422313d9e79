namespace Fernhallow;

/// <summary>Finds flowcharts, speakers, dialogs and menus by name. One instance of each is created and then reused.</summary>
public static class NarrativeAssets
{
    public const string flowchartRecordName = "FlowchartRecord";
    public const string characterRecordName = "CharactersRecord";
    public const string sayDialogRecordName = "SayDialogRecord";
    public const string menuDialogRecordName = "MenuDialogRecord";

    /// <summary>Resource path of a record. {0} stands for the record's name.</summary>
    public const string flowchartRouteOnResources = "TarnelFlowcharts/{0}";
    /// <inheritdoc cref="flowchartRouteOnResources"/>
    public const string characterRouteOnResources = "TarnelCharacters/{0}";
    /// <inheritdoc cref="flowchartRouteOnResources"/>
    public const string sayDialogRouteOnResources = "SayDialogs/{0}";
    /// <inheritdoc cref="flowchartRouteOnResources"/>
    public const string menuDialogRouteOnResources = "TarnelMenuDialog/{0}";

    private static readonly Dictionary<string, ZeltFlowchart> activeFlowcharts = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, ZeltCharacter> activeCharacters = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, SayDialog> activeDialogs = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, MenuDialog> activeMenuDialogs = new(StringComparer.Ordinal);
    private static Flowchart? lastFlowChart;

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        activeFlowcharts.Clear();
        activeCharacters.Clear();
        activeDialogs.Clear();
        activeMenuDialogs.Clear();
        lastFlowChart = null;
    });

    public static FlowchartAssetRecord? Flowcharts =>
        Resources.Load<FlowchartAssetRecord>(RecordPath(flowchartRouteOnResources, flowchartRecordName));

    public static CharactersAssetRecord? Characters =>
        EnsureListed(Resources.Load<CharactersAssetRecord>(RecordPath(characterRouteOnResources, characterRecordName)));

    public static SayDialogAssetRecord? Dialogs =>
        EnsureListed(Resources.Load<SayDialogAssetRecord>(RecordPath(sayDialogRouteOnResources, sayDialogRecordName)));

    public static ZeltMenuAssetRecord? Menus =>
        EnsureListed(Resources.Load<ZeltMenuAssetRecord>(RecordPath(menuDialogRouteOnResources, menuDialogRecordName)));

    /// <summary>Registers the lists of flowcharts, speakers, dialogue windows and menus as resources.</summary>
    public static void Register()
    {
        Resources.Register(RecordPath(flowchartRouteOnResources, flowchartRecordName), static () => new FlowchartAssetRecord());
        Resources.Register(RecordPath(characterRouteOnResources, characterRecordName), static () => new CharactersAssetRecord());
        Resources.Register(RecordPath(sayDialogRouteOnResources, sayDialogRecordName), static () => new SayDialogAssetRecord());
        Resources.Register(RecordPath(menuDialogRouteOnResources, menuDialogRecordName), static () => new ZeltMenuAssetRecord());
    }

    public static ZeltFlowchart? GetActiveFlowchart(string key) =>
        FindAlive(activeFlowcharts, key) ?? (Flowcharts is { } record && record.GetKeys().Contains(key)
            ? CreateCopy(activeFlowcharts, key, record.assetRegistry[key]) : null);

    public static ZeltCharacter? GetCharacter(string key) =>
        FindAlive(activeCharacters, key) ?? (Characters is { } record && record.ContainsKey(key)
            ? CreateCopy(activeCharacters, key, record.assetRegistry[key]) : null);

    /// <summary>Returns the dialog with this name. If there is none, the default dialog is created and used for this name.</summary>
    public static SayDialog? GetSayDialogue(string key) =>
        FindAlive(activeDialogs, key)
        ?? (Dialogs?.assetRegistry.GetValueOrDefault(key) is { } template ? CreateCopy(activeDialogs, key, template)
            : GetDefault(key));

    /// <inheritdoc cref="GetSayDialogue"/>
    public static MenuDialog? GetMenuDialog(string key) =>
        FindAlive(activeMenuDialogs, key) ?? (Menus?.assetRegistry.GetValueOrDefault(key) is { } template
            ? CreateCopy(activeMenuDialogs, key, template) : GetDefaultMenuDialog(key));

    public static SayDialog? GetDefault(string key) => Default(activeDialogs, key, "SayDialog");

    public static MenuDialog? GetDefaultMenuDialog(string key) => Default(activeMenuDialogs, key, "MenuDialog");

    public static IReadOnlyCollection<string>? GetDialogNames() => Dialogs?.assetRegistry.Keys;

    /// <summary>Stores the flowchart that was started by a tap, so that the next tap can stop it.</summary>
    public static void AssignLastFlowchart(Flowchart? flowchart) => lastFlowChart = flowchart;

    /// <summary>
    /// Stops the last flowchart and all flowcharts inside it. The menu is closed, too, because its answers belong to the stopped dialogue.
    /// </summary>
    public static void StopAllBlocksInLastFlowcharts()
    {
        if (!lastFlowChart.Alive()) return;
        lastFlowChart.StopAllBlocks();
        foreach (var flowchart in lastFlowChart.Owner.GetBelow<Flowchart>(includeInactive: true)) flowchart.StopAllBlocks();
        lastFlowChart = null;
        MenuDialog.ActiveMenuDialog?.Clear();
    }

    public static void ResetAllActiveSayDialogs()
    {
        foreach (var dialog in activeDialogs.Values)
        {
            if (dialog.Alive()) dialog.ResetWriter();
        }
    }

    public static void CleanSceneNarrativeAssets()
    {
        Clean(activeFlowcharts);
        Clean(activeDialogs);
        Clean(activeMenuDialogs);
    }

    private static string RecordPath(string route, string record) => route.Replace("{0}", record, StringComparison.Ordinal);

    /// <summary>
    /// Fills a record that is still empty. A record can't fill itself while it is being loaded, because its own file is in the folder that
    /// it lists.
    /// </summary>
    private static T? EnsureListed<T>(T? record) where T : class, IAssetRecord
    {
        if (record is { IsListed: false }) record.Refresh();
        return record;
    }

    /// <summary>Returns the cached instance, or null if it was destroyed together with its scene.</summary>
    private static T? FindAlive<T>(Dictionary<string, T> cache, string key) where T : Component => cache.TryGetValue(key, out var known)
        && known.Alive() ? known : null;

    private static T CreateCopy<T>(Dictionary<string, T> cache, string key, Template template) where T : Component
    {
        var instance = template.Instantiate();
        instance.Name = key; // dialogs and flowcharts are recognised by the names of their objects
        return cache[key] = instance.Get<T>()!;
    }

    private static T? Default<T>(Dictionary<string, T> cache, string key, string name) where T : Component
    {
        if (Resources.Load<Template>("Prefabs/" + name) is not { } template) return null;
        var instance = template.Instantiate(configure: static m => m.Active = false);
        instance.Name = name;
        return cache[key] = instance.Get<T>()!;
    }

    private static void Clean<T>(Dictionary<string, T> cache) where T : Component
    {
        foreach (var instance in cache.Values)
        {
            if (instance.Alive()) instance.Owner.Destroy();
        }
        cache.Clear();
    }
}
