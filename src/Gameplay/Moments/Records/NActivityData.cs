namespace Fernhallow;

/// <summary>
/// Activity of the village or of a story scene: when it may appear, what it looks like, and where it stands. In the village, activities are
/// called moments.
/// </summary>
public abstract class NActivityData : DataAsset
{
    private readonly NNarrativeActivityExclusions _exclusions = new();

    protected NActivityData() => _exclusions.activityData = this;

    /// <summary>Number of the scene times 1000, plus the number within the scene.</summary>
    public required int id { get; init; }
    public string dataName { get; init; } = "";

    /// <summary>Number of the activity within its scene.</summary>
    public int localId => id % NActivityDatabase.ActivitiesPerScene;

    public NActivityType type => RequiredSubclassInfo.ActivityType;

    public NSceneData? scene { get; internal set; }

    public NNarrativeActivityExclusions exclusions
    {
        get => _exclusions;
        init
        {
            _exclusions = value;
            value.activityData = this;
        }
    }

    /// <summary>Path of the template, which must have a <see cref="NActivityController"/>.</summary>
    public string activityControllerPrefabPathInResources { get; init; } = "";
    public bool interactable { get; init; }

    /// <summary>Template from which an authoring tool creates new activities. Null if there is no such tool.</summary>
    public static Template? TemplatePrefab => Resources.Load<Template>("Prefabs/ActivityEditor/ActivityTemplate");

    public NNarrativeActivityExclusions ExclusionDependencies => exclusions;

    public abstract NRequiredActivityInfo RequiredSubclassInfo { get; }

    /// <summary>Id and name, for log messages.</summary>
    public string FullDataName => $"({id}) {dataName}";

    public NActivityController? ActivityController => Prefab?.Get<NActivityController>();

    /// <summary>How far the player has got with the moment.</summary>
    internal MomentState State => MomentProgress.StateOf(this);

    /// <summary>Whether the moment comes only after a dialogue has announced it.</summary>
    internal bool NeedsAnnouncement => exclusions.availabilityMode == AvailabilityMode.WaitForAppearDateSet;

    /// <summary>Later parts of the same tale.</summary>
    internal List<NActivityData> LaterParts { get; } = [];

    internal bool IsFirstPart => LaterParts.Count > 0 && exclusions.excludedActivities.Count == 0;

    internal Template? Prefab => Resources.Load<Template>(activityControllerPrefabPathInResources);

    public override string ToString() => FullDataName;
}

/// <summary>Activity without a dialogue, which the player can look at or tap.</summary>
public sealed class NBasicActivityData : NActivityData
{
    public override NRequiredActivityInfo RequiredSubclassInfo => new(typeof(NBasicActivityData), NActivityType.Basic);
}

/// <summary>Actor on a stage. Dialogues call the actor there.</summary>
public class NActorActivityData : NActivityData
{
    public override NRequiredActivityInfo RequiredSubclassInfo => new(typeof(NActorActivityData), NActivityType.Actor);

    public NActorActivityController? ActorActivityController => ActivityController as NActorActivityController;
}

/// <summary>Actor in the background of a scene, with several possible places.</summary>
public sealed class NBackgroundActivityData : NActorActivityData
{
    public override NRequiredActivityInfo RequiredSubclassInfo => new(typeof(NBackgroundActivityData), NActivityType.Background);

    public List<NBackgroundPointData> pointsData { get; init; } = [];

    public NBackgroundPointData? GetPointDataByGuid(Guid guid) => pointsData.Find(p => p.InstanceId == guid);
}
