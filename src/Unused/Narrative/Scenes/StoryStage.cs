/*
 * Describes a test stage for story scenes in two tables of guests and builds the rest from them.
 * Meadow and Evening turn a table into scene data, while Register adds a prefab for each guest to
 * the resources and then registers the stage itself. Both sides take ids and paths from IdOf and
 * PathOf, which is how an activity finds its prefab. Prefabs and scene controllers look up their
 * data in NActivityDatabase only when they are built, so it has to hold the scenes by then. The
 * buttons in Controls change or reload scenes through NSceneManager.
 */
using WaitActivity = Fernhallow.NSceneController.RuntimeData.OverwrittenWaitActivity;

namespace Fernhallow;

/// <summary>
/// Developers' scene for the system of story scenes. It has two scenes with random activities, two actors with a test dialogue, and an owl.
/// The owl can be set as the activity for which the player has to wait.
/// </summary>
public static class StoryStage
{
    public const string Name = "Stories";

    private const float Ground = -0.4f;
    private const float Depth = -3.2f;

    /// <summary>Start position of the camera. It is slightly below the middle, so that the text doesn't cover the figures.</summary>
    private static readonly Vector2 _view = new(0, -0.05f);

    /// <summary>
    /// The order matters, because a guest's index becomes part of its activity id. The "Wait for
    /// Quill" button relies on Quill at index 4.
    /// </summary>
    private static readonly Guest[] _meadow =
    [
        new("Moss", "AcornChess", -2.6f, 80), new("Crumb", "Picnic", -1.3f, 60),
        new("Maple", "Choir", 1.3f, 60), new("Ripple", "BigFish", 2.6f, 40),
        new("Quill", null, -0.55f, 100), new("Daisy", null, 0.55f, 100),
    ];

    private static readonly Guest[] _evening =
    [
        new("Pip", "Treasure", -2.6f, 60), new("Umber", "Soup", -1.3f, 60),
        new("Willow", "Telescope", 0, 60), new("Scout", "Lanterns", 1.3f, 60),
        new("Moss", "AcornChessQueen", 2.6f, 60),
    ];

    /// <summary>A figure in one of the scenes.</summary>
    /// <param name="Talk">Name of the figure's dialogue. Without one, the figure is an actor.</param>
    private sealed record Guest(string Speaker, string? Talk, float X, int Share);

    internal static NSceneData Meadow() => Scene(1, "Meadow", _meadow, "cb35d8ad-6a0c-4f62-9a3e-8f8f5f1c7a11");

    internal static NSceneData Evening() => Scene(2, "Evening", _evening, "7f4c1b52-03de-4d0b-b7c5-0b1f2a6f9e22");

    public static void Register()
    {
        foreach (var (scene, guests) in new[] { _meadow, _evening }.Index())
        {
            foreach (var (i, guest) in guests.Index())
            {
                // Index counts from 0, but the scenes are numbered 1 and 2, hence the + 1. The
                // order of the two tables must match the ids in Meadow and Evening.
                var id = IdOf(scene + 1, i);
                Resources.Register(new Template(PathOf(id), () => Compose(guest, NActivityDatabase.GetActivityById(id)!)));
            }
        }
        Scenes.Register(Name, Services, Stage, Controls);
    }

    /// <summary>
    /// Gives each scene its own range of ids. With 100 activities per scene, for example, index 4
    /// of scene 1 would get 105. The index + 1 has to stay below ActivitiesPerScene, or the
    /// division in Activity yields the next scene, and larger indexes repeat its ids.
    /// </summary>
    private static int IdOf(int scene, int guest) => scene * NActivityDatabase.ActivitiesPerScene + guest + 1;

    private static string PathOf(int id) => $"Prefabs/ActivityScenes/Activities/{id}";

    /// <summary>
    /// The controller's template finds the scene by id when it is run, since the scene data is
    /// still under construction here. The saved guid is a constant, so it is the same in each run.
    /// </summary>
    private static NBasicSceneData Scene(int id, string name, Guest[] guests, string saved) => new()
    {
        id = id,
        dataName = name,
        runtimeData = new NSceneRuntimeData { guid = saved },
        activities = [.. guests.Select((g, i) => Activity(g, IdOf(id, i)))],
        sceneController = new Template(name, () => new SceneObject(name)
        { Components = { new NSceneController { sceneData = NActivityDatabase.GetSceneById(id)! } } }),
        cameraSettings = new CameraSettings
        { position = _view, depth = Depth, frontMoveBounds = new RectF(new Vector2(-5, -2), new Vector2(5, 2.6f)) },
    };

    private static NActivityData Activity(Guest guest, int id)
    {
        var rules = new NNarrativeActivityExclusions
        {
            timeInterval = new NTimeInterval([new NTimeIntervalElement(new IntRange(0, 23))]),
            alwaysShow = guest.Talk == null,
            showProbability = guest.Share,
            appearMode = guest.Talk == null ? ActivityAppearMode.OnlyShowThis : ActivityAppearMode.Default,
        };
        // Dividing the id gives back the scene number, which keeps the names of a guest in both
        // scenes apart: Moss becomes StageMoss1 and StageMoss2.
        var (name, path) = ("Stage" + guest.Speaker + (id / NActivityDatabase.ActivitiesPerScene).ToInvariant(), PathOf(id));
        return guest.Talk == null
            ? new NActorActivityData { id = id, dataName = name, exclusions = rules, activityControllerPrefabPathInResources = path }
            : new NCharacterActivityData
            {
                id = id, dataName = name, exclusions = rules, activityControllerPrefabPathInResources = path,
                flowchartId = guest.Talk, characters = [Speaker(guest)],
            };
    }

    /// <summary>
    /// Reads the character from its template without creating the figure. The template must be
    /// registered before the scene data is made, because guests with a dialogue need it there; a
    /// missing one throws.
    /// </summary>
    private static ZeltCharacter Speaker(Guest guest) =>
        Resources.Load<Template>($"{CharactersAssetRecord.CharactersFolder}/{guest.Speaker}")!.Get<ZeltCharacter>()!;

    private static SceneObject Compose(Guest guest, NActivityData activity)
    {
        var speaker = Speaker(guest);
        // An actor has no dialogue to start, so it gets no interaction controller. For the others,
        // the same instance goes to the activity controller here and is added as a component
        // below.
        var tap = guest.Talk == null ? null : new NInteractionController();
        var actor = new SceneObject(activity.dataName)
        {
            Position = new Vector2(guest.X, Ground),
            Components =
            {
                new NActorActivityController { data = activity, character = speaker, interactionController = tap },
                new TapArea { Rect = new RectF(new Vector2(-0.3f, 0), new Vector2(0.3f, 0.9f)) },
            },
            Children = { speaker.Figure!() },
        };
        if (tap != null) actor.Components.Add(tap);
        return actor;
    }

    /// <summary>
    /// The camera and the services. They have to be created first, because the places on the stage depend on the width of the camera's
    /// view.
    /// </summary>
    private static SceneObject Services()
    {
        // One object serves twice: CameraDrag takes its events from it, and the canvas below shows
        // it. The clear image makes it invisible.
        var surface = Ui.Container("Surface", RectLayout.Fill()).With(new Image { Tint = Color.Clear });
        // The background is written as Fernhallow.Ground because the constant Ground in this class
        // hides the type of that name.
        var camera = new SceneObject("Camera")
        {
            Position = _view,
            Components =
                { new Camera { FieldOfView = 60, Background = Fernhallow.Ground.Green }, new CameraDrag { eventsHandlerImage = surface } },
        };
        camera.Transform.Depth = Depth;
        return new SceneObject("Services")
        {
            Components = { new TransitionController(), new CameraFade { Order = 2000 }, new Zelt(), new StoryMode() },
            Children = { Ui.Canvas("Drag", -10, surface), camera },
        };
    }

    private static SceneObject Stage()
    {
        // The same objects are the stage controller's places and the children of "Points", so a
        // place moved by its component is also moved for the actors.
        var points = new PositionNameTransform
        {
            [ScreenAlign.Left] = Point("Left", 32), [ScreenAlign.Center] = Point("Center", 50), [ScreenAlign.Right] = Point("Right", 68),
        };
        var stage = new NStageController { positions = points };
        return new SceneObject("Stage")
        {
            Children =
            {
                new SceneObject("Backdrop") { Position = new Vector2(0, 0.3f),
                    Components = { new SpriteRenderer { Sprite = Sprites.Get("great-tree"), Order = -10 } } },
                new SceneObject("Points")
                    { Components = { new NGameManager { stageController = stage }, stage }, Children = { points.Values } },
            },
        };
    }

    /// <summary>
    /// The X of 0 is only provisional, as the component replaces it with a percentage of the view's
    /// width. If the view reached from -5 to 5, 32 percent would give -1.8 and 68 percent 1.8,
    /// equally far from the middle.
    /// </summary>
    private static SceneObject Point(string name, int percent) =>
        new(name)
        { Position = new Vector2(0, Ground - 0.25f), Components = { new SetXPositionAspectRatioDependant { screenRange = percent } } };

    private static SceneObject Controls() => Ui.Canvas("Controls", 0, Ui.Row(RectLayout.Row(0, 90), 12,
    [
        Button("Meadow", static () => NSceneManager.ChangeToScene(1, null)),
        Button("Evening", static () => NSceneManager.ChangeToScene(2, null)),
        Button("Again", static () => NSceneManager.ReloadCurrentScene()),
        Button("New hour", static () =>
        {
            // The seed has to change before the reload, otherwise the scene would load with the
            // old one.
            NSceneController.RuntimeData.RegenerateSeed();
            NSceneManager.ReloadCurrentScene();
        }),
        Button("Wait for Quill", static () =>
        {
            // Scene 1 and index 4 give Quill's id. The wait is set up before the reload, so that
            // it is in place when the scene loads again.
            WaitActivity.Overwrite(IdOf(1, 4), TimeSpan.FromSeconds(10));
            WaitActivity.EndOverwrite();
            NSceneManager.ReloadCurrentScene();
        }),
        Button("Rehearse", static () => DialogueGallery.Begin("Rehearsal")),
    ]));

    private static SceneObject Button(string text, Action act) =>
    Ui.TextButton(text, act, RectLayout.Center(250, 70), ButtonStyle.Secondary);
}
