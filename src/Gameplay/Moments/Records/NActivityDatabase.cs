namespace Fernhallow;

/// <summary>All scenes with their activities.</summary>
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

    /// <summary>
    /// Returns the activity with this id, or null. The id contains the number of the scene, so only this scene is searched.
    /// </summary>
    public static NActivityData? GetActivityById(int id) =>
        GetSceneById((int)Math.Floor(id / (double)ActivitiesPerScene))?.activities.FirstOrDefault(a => a.id == id);

    public static NActivityData? GetActivityByName(string name) => GetAllActivities().Find(a => a.dataName == name);

    public static List<NActivityData> GetAllActivities() => [.. Scenes.SelectMany(static s => s.activities)];

    /// <summary>Returns the id of the activity with this name, or −1.</summary>
    public static int IdOf(string name) => GetActivityByName(name)?.id ?? -1;

    /// <summary>Returns the name, followed by a number if the name is already taken.</summary>
    public static string ValidateName(string name, IEnumerable<string> names) => AssetCreationArgs.FreeName(name, names);
}
