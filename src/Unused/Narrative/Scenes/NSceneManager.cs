using WaitActivity = Fernhallow.NSceneController.RuntimeData.OverwrittenWaitActivity;

namespace Fernhallow;

/// <summary>Runs the scenes of stories: goes from one to another, and draws the present one anew. Moments in the village
/// come with <see cref="SnuvelActivityLoader"/>.</summary>
public static class NSceneManager
{
    private const string LastSceneKey = "LastLoadedScene";
    private const string ShuffleDate = "SceneShuffle";
    private const float CoverSeconds = 0.75f;
    private const float UncoverSeconds = 0.5f;

    /// <summary>At whom the camera looks when nobody was called.</summary>
    private static readonly string[] _leads = ["Voru", "Durez"];

    private static readonly Dictionary<int, NSceneController> scenes = [];
    private static NSceneController? currentController;

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        scenes.Clear();
        currentController = null;
        SceneObjectLockingAutomaticDiaries = false;
    });

    /// <summary>Gets the scene's number and who has to appear, and answers who really has to. While somebody is waited for, all hear of
    /// them alone, and no answer counts.</summary>
    public static event Func<int, List<int>?, List<int>?>? OnSceneLoadStart;

    public static event Action<NSceneController, List<int>?>? OnSceneLoadEnd;

    /// <summary>The screen opens again after a change.</summary>
    public static event Action? OnSceneIsReady;

    public static NSceneController? CurrentScene => currentController.OrNull();

    /// <summary>The templates by the numbers of their scenes.</summary>
    public static IReadOnlyDictionary<int, NSceneController> Scenes
    {
        get
        {
            if (scenes.Count == 0) Initialize();
            return scenes;
        }
    }

    public static bool SceneObjectLockingAutomaticDiaries { get; private set; }

    /// <summary>The first scene until another one was loaded.</summary>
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

    /// <summary>Until the hour after the last change begins.</summary>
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

    /// <summary>Goes to a scene behind a cover.</summary>
    /// <param name="overwrittenActivities">Who has to appear there.</param>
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

    /// <summary>The scenes whose rules let the player in.</summary>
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

    /// <summary>While somebody is waited for, there is only their scene.</summary>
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
