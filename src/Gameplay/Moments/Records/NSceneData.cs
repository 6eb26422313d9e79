using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow;

public enum RegionType
{
    MushromVillage,
    NorthCity,
    Yukiyama,
}

/// <summary>Kinds of story scenes.</summary>
public sealed class NSceneType : Enumeration
{
    public static readonly NSceneType Basic = new(0, "Basic");

    private NSceneType(int id, string name) : base(id, name) { }

    public override Type Type => typeof(NSceneType);
}

/// <summary>Which records belong to a kind.</summary>
/// <param name="AssetCreationInfoType">What authors fill in for a new one.</param>
public sealed record NRequiredSceneInfo(Type SystemType, NSceneType SceneType, Type AssetCreationInfoType);

/// <summary>A scene with its activities. Scene 0 is the village; the others are stages of stories.</summary>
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

    /// <summary>What happened in it lately.</summary>
    public NSceneRuntimeData runtimeData { get; init; } = new();

    /// <summary>Templates that are made anew whenever the scene begins.</summary>
    public List<Template> sceneRootObjects { get; init; } = [];

    /// <summary>Templates of what takes part in the loading.</summary>
    public List<Template> sceneObjects { get; init; } = [];

    /// <summary>The template with whoever leads the story.</summary>
    public Template? sceneController { get; init; }

    /// <summary>The scene and the object with which it is authored; the game goes by the templates.</summary>
    public string engineScene { get; init; } = "";

    /// <inheritdoc cref="engineScene"/>
    public Template? activitiesController { get; init; }

    /// <summary>In the order of their authors.</summary>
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

    /// <summary>The number as folders have it.</summary>
    public string IdString => id.ToString("D3", CultureInfo.InvariantCulture);

    public string RootFolderPathInResources => $"Prefabs/ActivityScenes/Scene ({IdString})";

    public string SceneObjectsFolderPathInResourcesFolder => RootFolderPathInResources + "/Objects";

    public string ActivityPrefabsFolderPathInResourcesFolder => RootFolderPathInResources + "/Activities";

    /// <summary>The number with which a name such as "12_Meadow" begins, or −1.</summary>
    public static int GetIdFromSceneName(string sceneName)
    {
        if (Number().Match(sceneName) is not { Success: true } found) return -1;
        if (int.TryParse(found.Groups[1].Value, NumberStyles.None, CultureInfo.InvariantCulture, out var id)) return id;
        Log.Error("Cannot parse the id of this scene, check naming.");
        return -1;
    }

    /// <summary>The activities of exactly this type of record.</summary>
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
