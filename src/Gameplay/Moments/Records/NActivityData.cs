namespace Fernhallow;

/// <summary>One small moment of the village, or of a story scene: when it may appear, what it looks like, where it stands.</summary>
public abstract class NActivityData : DataAsset
{
    private readonly NNarrativeActivityExclusions _exclusions = new();

    protected NActivityData() => _exclusions.activityData = this;

    /// <summary>Its scene's number times a thousand, and its own.</summary>
    public required int id { get; init; }
    public string dataName { get; init; } = "";

    /// <summary>The number within the scene.</summary>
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

    /// <summary>Where its template lies; the template has a <see cref="NActivityController"/>.</summary>
    public string activityControllerPrefabPathInResources { get; init; } = "";
    public bool interactable { get; init; }

    /// <summary>From what an authoring tool makes the template of a new activity; null where there is no such tool.</summary>
    public static Template? TemplatePrefab => Resources.Load<Template>("Prefabs/ActivityEditor/ActivityTemplate");

    public NNarrativeActivityExclusions ExclusionDependencies => exclusions;

    public abstract NRequiredActivityInfo RequiredSubclassInfo { get; }

    /// <summary>As messages call it.</summary>
    public string FullDataName => $"({id}) {dataName}";

    public NActivityController? ActivityController => Prefab?.Get<NActivityController>();

    /// <summary>Where it stands in its life.</summary>
    internal MomentState State => MomentProgress.StateOf(this);

    /// <summary>It comes only when somebody has told of it.</summary>
    internal bool NeedsAnnouncement => exclusions.availabilityMode == AvailabilityMode.WaitForAppearDateSet;

    /// <summary>What follows it in its tale.</summary>
    internal List<NActivityData> LaterParts { get; } = [];

    internal bool IsFirstPart => LaterParts.Count > 0 && exclusions.excludedActivities.Count == 0;

    internal Template? Prefab => Resources.Load<Template>(activityControllerPrefabPathInResources);

    public override string ToString() => FullDataName;
}

/// <summary>Something to look at, or to tap.</summary>
public sealed class NBasicActivityData : NActivityData
{
    public override NRequiredActivityInfo RequiredSubclassInfo => new(typeof(NBasicActivityData), NActivityType.Basic);
}

/// <summary>Somebody who stands on a stage and is called there by stories.</summary>
public class NActorActivityData : NActivityData
{
    public override NRequiredActivityInfo RequiredSubclassInfo => new(typeof(NActorActivityData), NActivityType.Actor);

    public NActorActivityController? ActorActivityController => ActivityController as NActorActivityController;
}

/// <summary>Somebody far behind, who has places of its own.</summary>
public sealed class NBackgroundActivityData : NActorActivityData
{
    public override NRequiredActivityInfo RequiredSubclassInfo => new(typeof(NBackgroundActivityData), NActivityType.Background);

    public List<NBackgroundPointData> pointsData { get; init; } = [];

    public NBackgroundPointData? GetPointDataByGuid(Guid guid) => pointsData.Find(p => p.InstanceId == guid);
}
