namespace Fernhallow;

/// <summary>
/// Registry of the settings that differ between projects: addresses, keys and ids of external services. The classes in
/// KeysFile.generated.cs are generated from it. A test fails when they differ from the registry, and tells how to generate them again.
/// </summary>
public sealed class VarCheckerData : DataAsset
{
    /// <summary>First lines of every generated file.</summary>
    public const string comment = "//Warning: This script is generated automatically.\n//Any manual modifications will be overwritten.\n\n";

    private const string ResourcePath = "VarCheckerData";

    private static readonly ResetAtRestart _reset = new(() => instance = null);

    private static VarCheckerData? instance;

    /// <summary>The classes and keys that every project has, with their default values.</summary>
    private static readonly (string Namespace, string?[][] Table)[] _defaults =
    [
        ("", [["RateURL_IOS", "RateURL_Android"], ["https://store.example/app/0000000000", "https://store.example/game"]]),
        ("RuziDudaredov",
        [
            [
                "ProjectName", "DefaultShareText", "Mediation_IOSNormal",
                "Mediation_AndroidNormal", "Mediation_IOSCoppa", "Mediation_AndroidCoppa",
                "Admob_IOS", "Admob_Android", "Project_ID", "ShareURL", "IDGame",
            ],
            [
                "RuziDudaredov", "#game https://game.example", "00000000", "00000000", "00000000", "00000000",
                "app-0000000000000000~0000000000", "app-0000000000000000~0000000000",
                "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx", "https://game.example", "0",
            ],
        ]),
        ("Firebase", [["FirebaseURL", "GoogleWebClientId"], ["https://database.example", "xxxxxxxxxxxx.apps.example"]]),
        ("AdjustKeys", TokenTable(
            "Token", "ItemPurchase", "AdPlacement", "Level",
            "IAP_Fail", "IAP_Purchase", "Offerwall_AD", "Rewarded_AD", "FTUE", "Tutorial_Completed", "Interstitial",
            "Ad_Revenue")),
    ];

    public List<VarCheckerDataMember> Class = [.. _defaults.Select(static d => new VarCheckerDataMember(d.Table))];

    /// <summary>Namespaces of the classes; entry i belongs to entry i of <see cref="Class"/>.</summary>
    public List<string> Namespace = [.. _defaults.Select(static d => d.Namespace)];

    public static VarCheckerData? Instance => instance ??= Resources.Load<VarCheckerData>(ResourcePath);

    /// <summary>
    /// Whether a class of the registry is one of the default classes, which every project has. <paramref name="ColIndex"/> is its index
    /// among the default classes, or -1.
    /// </summary>
    public bool IsSystemCollection(int Collection, out int ColIndex) =>
        IsSystemCollection(Namespace.ElementAtOrDefault(Collection), out ColIndex);

    public bool IsSystemCollection(string? Collection, out int ColIndex)
    {
        ColIndex = Collection != null && Namespace.Contains(Collection) ? Array.FindIndex(_defaults, d => d.Namespace == Collection) : -1;
        return ColIndex >= 0;
    }

    public bool IsSystemVar(int Collection, int Index) =>
        IsSystemVar(Collection, Class.ElementAtOrDefault(Collection)?.Variable.ElementAtOrDefault(Index) ?? "");

    /// <summary>Whether every project has this key.</summary>
    public bool IsSystemVar(int Collection, string Name) =>
        Class.ElementAtOrDefault(Collection) is { } keys
            && keys.Variable.Contains(Name) && IsSystemCollection(Collection, out var at) && _defaults[at].Table[0].Contains(Name);

    public bool IsSystemVar(string Collection, int Index) => IsSystemVar(Namespace.IndexOf(Collection), Index);

    public bool IsSystemVar(string Collection, string Name) => IsSystemVar(Namespace.IndexOf(Collection), Name);

    /// <summary>Returns the default value of a key. Returns null for a key that only some projects have.</summary>
    public string? DefaultValue(int Collection, int Index)
    {
        if (!IsSystemVar(Collection, Index) || !IsSystemCollection(Collection, out var at)) return null;
        var table = _defaults[at].Table;
        return table[1][Array.IndexOf(table[0], Class[Collection].Variable[Index])];
    }

    public string? GetStativVar(string Collection, string Name)
    {
        var keys = Class.ElementAtOrDefault(Namespace.IndexOf(Collection));
        return keys?.Value.ElementAtOrDefault(keys.Variable.IndexOf(Name));
    }

    /// <summary>Adds all missing classes and keys to a registry, and returns the registry as JSON. Existing values don't change.</summary>
    public string UpdateJSON(VarCheckerData toCompare)
    {
        foreach (var (i, (name, table)) in _defaults.Index())
        {
            var at = toCompare.Namespace.IndexOf(name);
            if (at < 0)
            {
                toCompare.Namespace.Insert(Math.Min(i, toCompare.Namespace.Count), name);
                toCompare.Class.Insert(Math.Min(i, toCompare.Class.Count), new VarCheckerDataMember(table));
                continue;
            }
            var keys = toCompare.Class[at];
            foreach (var (j, key) in table[0].Index())
            {
                if (keys.Variable.Contains(key!)) continue;
                keys.Variable.Insert(Math.Min(j, keys.Variable.Count), key!);
                keys.Value.Insert(Math.Min(j, keys.Value.Count), table[1][j] ?? "");
            }
        }
        return RecordJson.Write(new SerializedData { Class = toCompare.Class, Namespace = toCompare.Namespace });
    }

    /// <summary>Returns the lines of the source file with the generated classes.</summary>
    public List<string> GenerateVarsFile()
    {
        var lines = new List<string> { comment };
        foreach (var (name, keys) in Namespace.Zip(Class))
        {
            if (keys.Variable.Count == 0) continue;
            var tabs = name.Length > 0 ? "\t" : "";
            if (name.Length > 0) lines.AddRange(["namespace " + name, "{"]);
            lines.AddRange([tabs + "public static class KeysFile", tabs + "{"]);
            lines.AddRange(keys.Variable.Zip(keys.Value, (key, value) => $"{tabs}\tpublic static string {key} = \"{Escape(value)}\";"));
            lines.Add(tabs + "}");
            if (name.Length > 0) lines.Add("}");
            lines.Add("");
        }
        return lines;
    }

    /// <summary>The data of the registry for JSON. The data asset itself would be written as a reference.</summary>
    private sealed class SerializedData
    {
        public List<VarCheckerDataMember> Class = [];
        public List<string> Namespace = [];
    }

    /// <summary>Escapes a value for the generated source code, so that the value can't end its string and continue as code.</summary>
    private static string Escape(string value) =>
        value.Replace("\\", @"\\").Replace("\"", "\\\"").Replace("\r", @"\r")
            .Replace("\n", @"\n").Replace("\u0085", @"\u0085").Replace("\u2028", @"\u2028").Replace("\u2029", @"\u2029");

    /// <summary>
    /// Returns the table of keys for event tokens: the names in the first row, the default values in the second. Each event has one key for
    /// each platform. The keys for subscriptions come last.
    /// </summary>
    private static string?[][] TokenTable(params string[] events)
    {
        string[] names =
        [
            .. events.SelectMany(static e => (string[])[e + "_Android", e + "_IOS"]),
            "Free_Subscription_Android", "Subscription_Purchase_Android", "Free_Subscription_IOS", "Subscription_Purchase_IOS",
        ];
        return [names, [.. names.Select(static (_, i) => new string('x', i < 2 ? 12 : 6))]];
    }
}
