namespace Fernhallow;

/// <summary>All scenes with their activities, by number and name.</summary>
public sealed class NActivityDatabase : DataAsset
{
    public const string Path = "ActivityDatabase/ActivityDatabase";

    internal const int ActivitiesPerScene = 1000;

    public IReadOnlyList<NSceneData> scenes { get; init; } = [];

    public static NActivityDatabase? Instance => Resources.Load<NActivityDatabase>(Path);

    public static IReadOnlyList<NSceneData> Scenes => Instance?.scenes ?? [];

    public static int SceneCount => Scenes.Count;

    public static NSceneData? GetSceneById(int id) => Scenes.FirstOrDefault(s => s.id == id);

    public static NSceneData? GetSceneByName(string name) => Scenes.FirstOrDefault(s => s.dataName == name);

    /// <summary>Looks only in the scene to which the number belongs.</summary>
    public static NActivityData? GetActivityById(int id) =>
        GetSceneById((int)Math.Floor(id / (double)ActivitiesPerScene))?.activities.FirstOrDefault(a => a.id == id);

    public static NActivityData? GetActivityByName(string name) => GetAllActivities().Find(a => a.dataName == name);

    public static List<NActivityData> GetAllActivities() => [.. Scenes.SelectMany(static s => s.activities)];

    /// <summary>The number of an activity that a file names, or −1.</summary>
    public static int IdOf(string name) => GetActivityByName(name)?.id ?? -1;

    /// <inheritdoc cref="AssetCreationArgs.FreeName"/>
    public static string ValidateName(string name, IEnumerable<string> names) => AssetCreationArgs.FreeName(name, names);
}
