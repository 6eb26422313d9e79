using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow;

public enum RegionType
{
    MushromVillage,
    NorthCity,
    Yukiyama,
}

/// <summary>Kind of a story scene.</summary>
public sealed class NSceneType : Enumeration
{
    public static readonly NSceneType Basic = new(0, "Basic");

    private NSceneType(int id, string name) : base(id, name) { }

    public override Type Type => typeof(NSceneType);
}

/// <summary>Links a kind of scene to the class of its data.</summary>
/// <param name="AssetCreationInfoType">Class with the settings for a new scene of this kind.</param>
public sealed record NRequiredSceneInfo(Type SystemType, NSceneType SceneType, Type AssetCreationInfoType);

/// <summary>Scene with its activities. Scene 0 is the village. The others are stages for stories.</summary>
public abstract partial class NSceneData : DataAsset
{
    private readonly List<NActivityData> _activities = [];

    public required int id { get; init; }
    public string dataName { get; init; } = "";
    public NSceneType type => RequiredSubclassInfo.SceneType;
    public int blocksBetweenSeedRegeneration { get; init; }
    public RegionType ownerRegion { get; init; }
    public bool randomizable { get; init; }
    public NSceneExclusions exclusions { get; init; } = new();

    /// <summary>Saved data of the scene that is valid until the next hour.</summary>
    public NSceneRuntimeData runtimeData { get; init; } = new();

    /// <summary>Templates of objects that are created each time the scene begins.</summary>
    public List<Template> sceneRootObjects { get; init; } = [];

    /// <summary>Templates of objects that can change the list of activities whenever the scene is loaded.</summary>
    public List<Template> sceneObjects { get; init; } = [];

    /// <summary>Template of the object that controls the story.</summary>
    public Template? sceneController { get; init; }

    /// <summary>Name of the scene in the authoring tool. The game itself doesn't use it.</summary>
    public string engineScene { get; init; } = "";

    /// <summary>Template of the object that manages the activities in the authoring tool. The game itself doesn't use it.</summary>
    public Template? activitiesController { get; init; }

    /// <summary>Activities in the order of the data file.</summary>
    public IReadOnlyList<NActivityData> activities
    {
        get => _activities;
        init
        {
            _activities = [.. value];
            foreach (var activity in value) activity.scene = this;
        }
    }

    public int ActivityCount => activities.Count;

    public abstract NRequiredSceneInfo RequiredSubclassInfo { get; }

    /// <summary>Number of the scene with three digits, as in the names of folders.</summary>
    public string IdString => id.ToString("D3", CultureInfo.InvariantCulture);

    public string RootFolderPathInResources => $"Prefabs/ActivityScenes/Scene ({IdString})";

    public string SceneObjectsFolderPathInResourcesFolder => RootFolderPathInResources + "/Objects";

    public string ActivityPrefabsFolderPathInResourcesFolder => RootFolderPathInResources + "/Activities";

    /// <summary>Returns the number at the beginning of a name such as "12_Meadow", or −1.</summary>
    public static int GetIdFromSceneName(string sceneName)
    {
        if (Number().Match(sceneName) is not { Success: true } found) return -1;
        if (int.TryParse(found.Groups[1].Value, NumberStyles.None, CultureInfo.InvariantCulture, out var id)) return id;
        Log.Error("Cannot parse the id of this scene, check naming.");
        return -1;
    }

    /// <summary>Returns the activities whose data has exactly this type.</summary>
    public List<NActivityData> FindActivitiesOfSystemType(Type type) => [.. activities.Where(a => a.GetType() == type)];

    public List<T> FindActivitiesOfSystemType<T>() where T : NActivityData => [.. FindActivitiesOfSystemType(typeof(T)).Cast<T>()];

    [GeneratedRegex(@"\A(\d+)_")]
    private static partial Regex Number();
}

public sealed class NBasicSceneData : NSceneData
{
    public override NRequiredSceneInfo RequiredSubclassInfo =>
        new(typeof(NBasicSceneData), NSceneType.Basic, typeof(NSceneAssetCreationInfo));
}
