namespace Fernhallow;

/// <summary>
/// Controller of a story scene that is running. It has created the activities, and stores which one the camera shows. The template of the
/// scene has a controller, too, whose method <see cref="DoLoad"/> creates the running scene.
/// </summary>
public sealed partial class NSceneController : NSceneRootObject
{
    /// <summary>Name of the <see cref="ZeltRandom.Block"/> from which all story scenes take their random numbers.</summary>
    public const string ActivitiesRandomBlockKey = "Activities";

    private const float CoverSpeed = 1;
    private const float UncoverSeconds = 0.5f;

    private List<SceneObject> generatedRootObjects = [];
    private SceneObject activitiesRoot = null!; // set by DoLoad
    private readonly List<NActivityData> generatedActivities = [];

    public List<NActivityController> GeneratedActivityControllers { get; } = [];

    public IReadOnlyList<NSceneObject> GeneratedSceneObjects { get; private set; } = [];

    public NActivityController? FocusedActivity { get; private set => field = value; }

    public NSceneController Load(IReadOnlyList<int>? overwrittenActivities = null, bool onlyLoadOverwrittenActivities = false) =>
        DoLoad(overwrittenActivities, onlyLoadOverwrittenActivities);

    public NSceneController DoLoad(IReadOnlyList<int>? overwrittenActivities, bool onlyLoadOverwrittenActivities)
    {
        var roots = sceneData.sceneRootObjects.ConvertAll(static r => r.Instantiate());
        var run = sceneData.sceneController!.Instantiate().Get<NSceneController>()!;
        run.generatedRootObjects = roots;
        run.activitiesRoot = Scenes.Add(new SceneObject("Activities"));
        run.GenerateActivities(RuntimeData.OverwrittenWaitActivity.ActivityData is { } waited
            ? [waited, .. waited.exclusions.overwrittenActivities]
            : Draw(overwrittenActivities, onlyLoadOverwrittenActivities));
        return run;
    }

    public List<NActivityData>? SelectActivities(IReadOnlyList<int>? overwrittenActivities, bool onlyLoadOverwrittenActivities) =>
        new NActivitiesFilter(sceneData, overwrittenActivities, checkUnlockedItems: true).AutomaticFilter(onlyLoadOverwrittenActivities);

    public List<NSceneObject> GenerateSceneObjects() => sceneData.sceneObjects.ConvertAll(static o => o.Instantiate().Get<NSceneObject>()!);

    public void SetGeneratedSceneObjects(IEnumerable<NSceneObject> objects) => GeneratedSceneObjects = [.. objects];

    public void GenerateActivities(IReadOnlyList<NActivityData>? activities)
    {
        foreach (var activity in activities ?? [])
        {
            if (activity.ActivityController?.GenerateInstance(activitiesRoot) is not { } made) continue;
            var rules = activity.exclusions;
            if (!rules.prioritizeWhenAppearDateChange || rules.priorityRemoveTrigger == ActivityPriorityRemoveTrigger.Appearing)
                rules.AppearDateRecentlyChanged = false;
            GeneratedActivityControllers.Add(made);
            generatedActivities.Add(activity);
        }
    }

    /// <summary>
    /// Adds activities to the running scene during a transition. Activities that can't appear together with them are removed.
    /// </summary>
    public void LoadActivitiesWithoutReload(IReadOnlyList<int> activities)
    {
        var removed = MakeRoomFor(activities);
        if (Zelt.Transitions is not { } cover)
        {
            Exchange(removed, activities);
            return;
        }
        cover.FadeIn(CoverSpeed, () =>
        {
            cover.FadeOut(UncoverSeconds);
            if (!Destroyed) Exchange(removed, activities);
        });
    }

    public void LoadAcitivitiesWithoutTransition(IReadOnlyList<int> activities) => Exchange(MakeRoomFor(activities), activities);

    /// <summary>Destroys all objects of this scene, apart from the controller's own object.</summary>
    public void Unload()
    {
        foreach (var root in generatedRootObjects.Where(static r => r.Alive())) root.Destroy();
        UnloadSceneObjects();
        UnloadActivities([.. GeneratedActivityControllers]);
    }

    public void UnloadActivities(IReadOnlyList<NActivityController> controllers)
    {
        foreach (var controller in controllers)
        {
            if (!controller.Alive()) continue;
            GeneratedActivityControllers.Remove(controller);
            generatedActivities.Remove(controller.data);
            controller.Owner.Destroy();
        }
    }

    public void UnloadSceneObjects()
    {
        foreach (var part in GeneratedSceneObjects.Where(static o => o.Alive())) part.Owner.Destroy();
        GeneratedSceneObjects = [];
    }

    public void SetFocusedActivityById(int id)
    {
        if (GetGeneratedActivityControllerById(id) is { } found) FocusedActivity = found;
    }

    /// <summary>Lets the camera show the first of these speakers who is in the scene.</summary>
    public void SetFocusedActivityByName(IReadOnlyList<string> names)
    {
        if (!generatedActivities.Exists(static a => a.type == NActivityType.Character)) FocusedActivity = null;
        else FocusedActivity = names.Select(GetGeneratedActivityControllerByCharacterName)
            .FirstOrDefault(static c => c != null) ?? FocusedActivity;
    }

    public NActivityController? GetGeneratedActivityControllerById(int id) => GeneratedActivityControllers.Find(c => c.Id == id);

    public NActivityData? GetGeneratedActivityDataById(int id) => generatedActivities.Find(a => a.id == id);

    public NActivityController? GetGeneratedActivityControllerByCharacterName(string name) =>
        GeneratedActivityControllers.Find(c => c.data is NCharacterActivityData talk && talk.HasZeltCharacter(name));

    /// <summary>Destroys the remaining objects of this scene, because the next scene has begun.</summary>
    internal void Leave()
    {
        if (activitiesRoot.Alive()) activitiesRoot.Destroy();
        Owner.Destroy();
    }

    /// <summary>
    /// Selects the activities. When the player enters a scene again, the sequence of random numbers goes back to its earlier position, so
    /// that the same activities appear. When the current scene is reloaded, the sequence continues, and its new position is stored.
    /// </summary>
    private List<NActivityData>? Draw(IReadOnlyList<int>? overwritten, bool isOnlyOverwritten)
    {
        var (scene, numbers) = (sceneData.runtimeData, ZeltRandom.GetBlock(ActivitiesRandomBlockKey)!);
        if (isOnlyOverwritten) scene.ClearActivitiesData();
        else scene.InsertOverwrittenActivities(overwritten);
        var isEntered = NSceneManager.CurrentScene?.SceneData.id != sceneData.id;
        if (!isEntered) scene.SeedStepSinceLastLoad = numbers.LastStep;
        numbers.SetSeedStep(scene.SeedStepSinceLastLoad);
        if (!isOnlyOverwritten) overwritten = scene.OverwrittenActivities;
        var drawn = SelectActivities(overwritten, isOnlyOverwritten);
        return isEntered && drawn != null && scene.HasOverwrittenActivitiesWithoutRandom
            ? new NActivitiesFilter(sceneData, scene.OverwrittenActivitiesWithoutRandom, checkUnlockedItems: false).Filter(drawn, out _)
            : drawn;
    }

    private List<NActivityData> MakeRoomFor(IReadOnlyList<int> activities)
    {
        sceneData.runtimeData.OverwrittenActivitiesWithoutRandom = activities;
        new NActivitiesFilter(sceneData, activities, checkUnlockedItems: false).Filter(generatedActivities, out var removed);
        return removed;
    }

    private void Exchange(List<NActivityData> removed, IReadOnlyList<int> activities)
    {
        UnloadActivities([.. removed.Select(r => GetGeneratedActivityControllerById(r.id)).OfType<NActivityController>()]);
        GenerateActivities([.. activities.Select(NActivityDatabase.GetActivityById).OfType<NActivityData>()]);
    }
}
