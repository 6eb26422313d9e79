using WaitActivity = Fernhallow.NSceneController.RuntimeData.OverwrittenWaitActivity;

namespace Fernhallow;

/// <summary>
/// Changes between story scenes, and reloads the current one. The moments of the village are loaded by <see cref="SnuvelActivityLoader"/>
/// instead.
/// </summary>
public static class NSceneManager
{
    private const string LastSceneKey = "LastLoadedScene";
    private const string ShuffleDate = "SceneShuffle";
    private const float CoverSeconds = 0.75f;
    private const float UncoverSeconds = 0.5f;

    /// <summary>Speakers whom the camera shows if no activity was called.</summary>
    private static readonly string[] _leads = ["Voru", "Durez"];

    private static readonly Dictionary<int, NSceneController> scenes = [];
    private static NSceneController? currentController;

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        scenes.Clear();
        currentController = null;
        SceneObjectLockingAutomaticDiaries = false;
    });

    /// <summary>
    /// Raised before a scene is loaded, with the number of the scene and the IDs of the activities that have to appear. Subscribers return
    /// the new list of IDs. While the player has to wait for an activity, the list contains only that one, and the returned lists are
    /// ignored.
    /// </summary>
    public static event Func<int, List<int>?, List<int>?>? OnSceneLoadStart;

    public static event Action<NSceneController, List<int>?>? OnSceneLoadEnd;

    /// <summary>Raised when the screen becomes visible again after a change of the scene.</summary>
    public static event Action? OnSceneIsReady;

    public static NSceneController? CurrentScene => currentController.OrNull();

    /// <summary>Controllers of the scenes' templates, by the number of the scene.</summary>
    public static IReadOnlyDictionary<int, NSceneController> Scenes
    {
        get
        {
            if (scenes.Count == 0) Initialize();
            return scenes;
        }
    }

    public static bool SceneObjectLockingAutomaticDiaries { get; private set; }

    /// <summary>Number of the scene that was loaded last. 1 before the first scene was loaded.</summary>
    public static int LastLoadedSceneId
    {
        get
        {
            if (Preferences.GetInt(LastSceneKey) == 0) LastLoadedSceneId = 1;
            return Preferences.GetInt(LastSceneKey);
        }
        private set
        {
            Preferences.Set(LastSceneKey, value == 0 ? 1 : value);
            LastSceneShuffleDate = NTimeManager.CurrentTime;
        }
    }

    public static DateTime LastSceneShuffleDate
    {
        get => DatesManager.GetDate(ShuffleDate);
        private set => DatesManager.UpdateDate(ShuffleDate, value);
    }

    /// <summary>
    /// Time until the scenes can get new activities. This happens at the next full hour after <see cref="LastSceneShuffleDate"/>.
    /// </summary>
    public static TimeSpan LeftTimeForSceneShuffle
    {
        get
        {
            var left = Hours.After(LastSceneShuffleDate) - NTimeManager.CurrentTime;
            return left > TimeSpan.Zero ? left : TimeSpan.Zero;
        }
    }

    public static void Initialize()
    {
        foreach (var scene in NActivityDatabase.Scenes)
        {
            if (scene.sceneController?.Get<NSceneController>() is { } controller) scenes.TryAdd(scene.id, controller);
        }
    }

    /// <summary>Changes to a scene, with a transition.</summary>
    /// <param name="overwrittenActivities">IDs of the activities that have to appear there.</param>
    public static void ChangeToScene(int id, IReadOnlyList<int>? overwrittenActivities)
    {
        if (!IsKnown(id)) return;
        if (CurrentScene == null)
        {
            Zelt.Transitions?.FadeOut(UncoverSeconds);
            DoChangeToScene(id, overwrittenActivities, focusActivity: true);
            return;
        }
        if (Zelt.Transitions is { } cover) cover.FadeIn(CoverSeconds, Change);
        else Change();

        void Change()
        {
            Leave(id);
            DoChangeToScene(id, overwrittenActivities, focusActivity: true);
            Zelt.Transitions?.FadeOut(UncoverSeconds);
            OnSceneIsReady.Raise();
        }
    }

    public static void ReloadCurrentScene(IReadOnlyList<int>? overwrittenActivities = null)
    {
        if (CurrentScene is { } scene) ChangeToScene(scene.SceneData.id, overwrittenActivities);
        else Log.Error("No scene to reload.");
    }

    public static void ChangeToSceneWithoutTransition(int id, IReadOnlyList<int>? overwrittenActivities, bool focusActivity)
    {
        if (!IsKnown(id)) return;
        if (CurrentScene == null) focusActivity = true;
        else Leave(id);
        DoChangeToScene(id, overwrittenActivities, focusActivity);
    }

    public static void ReloadCurrentSceneWithoutTransition(IReadOnlyList<int>? overwrittenActivities, bool focusActivities)
    {
        if (CurrentScene is { } scene) ChangeToSceneWithoutTransition(scene.SceneData.id, overwrittenActivities, focusActivities);
        else Log.Error("No scene to reload.");
    }

    public static void DoChangeToScene(int id, IReadOnlyList<int>? overwrittenActivities, bool focusActivity)
    {
        SaveManager.SetPersistentVariable("Activities", "LastLoadedSceneDate (Date.Now)", NTimeManager.CurrentTime);
        Zelt.CameraDrag?.RestrictPositionInsideBounds = true;
        NSceneController.RuntimeData.Initialize();
        var overwritten = overwrittenActivities?.ToList();
        if (WaitActivity.ActivityData is { scene: { } waiting } activity) LoadWaitActivity(waiting, activity, focusActivity);
        else overwritten = Load(id, overwritten, focusActivity);
        foreach (var listener in Delegate.EnumerateInvocationList(OnSceneLoadEnd)) listener(currentController!, overwritten);
    }

    /// <summary>The scenes that are unlocked for the player.</summary>
    public static Dictionary<int, NSceneData> GetUnlockedScenes()
    {
        var open = new Dictionary<int, NSceneData>();
        foreach (var scene in NActivityDatabase.Scenes.Where(static s => s.exclusions.IsUnlocked())) open.TryAdd(scene.id, scene);
        return open;
    }

    public static SortedDictionary<int, NSceneController> GetSameRegionScenes(RegionType region) =>
        new(Scenes.Where(s => s.Value.SceneData.ownerRegion == region).ToDictionary());

    public static SortedDictionary<int, NSceneController>? GetSameRegionScenes() =>
        CurrentScene is { } scene ? GetSameRegionScenes(scene.SceneData.ownerRegion) : null;

    private static bool IsKnown(int id)
    {
        if (Scenes.ContainsKey(id)) return true;
        Log.Error($"Scene with id {id} not found.");
        return false;
    }

    private static void Leave(int id)
    {
        FirebaseManager.SendEvents("SceneLoad",
            [("IDScene", (long)id), ("Region", (long)Scenes[id].SceneData.ownerRegion), ("Automatic", (CurrentScene == null).ToString())]);
        if (CurrentScene is not { } scene) return;
        if (scene.SceneData.id == id)
            Log.Warning("For load a scene with the same id of the current scene, use ReloadCurrentScene instead.");
        scene.Unload();
    }

    /// <summary>Loads the scene of the activity for which the player has to wait.</summary>
    private static void LoadWaitActivity(NSceneData scene, NActivityData activity, bool focusActivity)
    {
        scene.runtimeData.OverwrittenActivities = [];
        LastLoadedSceneId = scene.id;
        var template = Scenes[scene.id];
        var objects = template.GenerateSceneObjects();
        foreach (var listener in Delegate.EnumerateInvocationList(OnSceneLoadStart)) listener(scene.id, [activity.id]);
        Replace(template.DoLoad(null, onlyLoadOverwrittenActivities: false), objects);
        if (focusActivity) currentController!.SetFocusedActivityById(activity.id);
        if (Zelt.CameraDrag is not { } camera) return;
        camera.SetDraggableDirection(CameraDrag.DragDirection.None);
        camera.RestrictPositionInsideBounds = false;
        if (focusActivity) camera.Initialize(scene.cameraSettings, currentController!.FocusedActivity);
    }

    private static List<int>? Load(int id, List<int>? overwritten, bool focusActivity)
    {
        if (GetUnlockedScenes().ContainsKey(id)) LastLoadedSceneId = id;
        var template = Scenes[id];
        var objects = template.GenerateSceneObjects();
        SceneObjectLockingAutomaticDiaries = objects.Exists(static o => o.StopAutomaticDiaries());
        var excluder = objects.FindLast(static o => o.OnlyLoadOverwrittenActivities());
        NSceneController.RuntimeData.State.RandomActivitiesSceneObjectExcluder = excluder;
        Zelt.CameraDrag?.SetDraggableDirection(CameraDrag.DragDirection.All);
        foreach (var listener in Delegate.EnumerateInvocationList(OnSceneLoadStart)) overwritten = listener(id, overwritten);
        Replace(template.DoLoad(overwritten, NSceneController.RuntimeData.State.RandomActivitiesExcluded), objects);
        if (!focusActivity) return overwritten;
        if (overwritten is [var first, ..]) currentController!.SetFocusedActivityById(first);
        else currentController!.SetFocusedActivityByName(_leads);
        Zelt.CameraDrag?.Initialize(template.SceneData.cameraSettings, currentController!.FocusedActivity);
        return overwritten;
    }

    private static void Replace(NSceneController controller, List<NSceneObject> objects)
    {
        CurrentScene?.Leave();
        currentController = controller;
        controller.SetGeneratedSceneObjects(objects);
    }
}
