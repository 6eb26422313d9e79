/*
 * Composes the arrival scene as two separate trees that share one render texture. The theatre lies
 * off the map and holds the spot for the figure and a camera that renders it into the texture; the
 * canvas tree shows this texture among lights, texts and the house. Compose then creates the
 * controller and the window around these objects, in this order because the window needs the
 * controller, and ties named events of the animation and the player's taps to their methods. Name,
 * house picture and sign stay empty until the controller receives a neighbour.
 */
namespace Fernhallow;

/// <summary>
/// Builds the window that shows the arrival of a new neighbour: a star falls on a hill at night, and the neighbour appears there.
/// </summary>
internal static class ArrivalWindow
{
    /// <summary>
    /// Side of the square image of the figure in canvas units. It shows 2 * 0.56 = 1.12 world
    /// units, so one world unit takes about 804 canvas units.
    /// </summary>
    private const int Size = 900;

    /// <summary>Half the height of the camera's view of the figure, in world units.</summary>
    private const float OrthographicSize = 0.56f;

    /// <summary>
    /// Vertical position of the ground where the star lands and the figure stands, measured from the middle of the screen.
    /// </summary>
    private const float GroundY = -285;

    private static readonly Vector2 _offMapPosition = new(-600, -640); // far outside the view of the village's camera
    private static readonly Color _light = Color.Hex("#FFE07A");

    internal static SceneObject Compose()
    {
        var stage = new RenderTexture();
        var spot = new SceneObject("Spot");
        var theatre = new SceneObject("Theatre")
        {
            Position = _offMapPosition,
            Components = { new IsolatedRendering() },
            Children = { spot },
        };
        // The view reaches 0.56 up and down from y = 0.48, so it spans -0.08 to 1.04. The figure
        // stands at y = 0, which leaves a margin of 0.08 below its feet.
        theatre.Children.Add(new SceneObject("Camera")
        {
            Position = new Vector2(0, OrthographicSize - 0.08f),
            Components = { new Camera { OrthographicSize = OrthographicSize, Target = stage, Subject = theatre, Unlit = true } },
        });
        var house = Home();
        var name =
            Ui.Container("Name", RectLayout.Center(480, 140, 0, GroundY - 96), Ui.Ribbon("").At(RectLayout.Center(320, 104)).Sized(1.6f));
        var hint = Ui.Heading(Ui.Key("Visitor_SayHello"), RectLayout.Center(700, 50, 0, -478), 32).Named("Hint");
        // The feet are 0.08 above the lower edge of a view that is 1.12 high, so the pivot lies at
        // about 0.071 of the image's height. With it, GroundY places the feet and not the middle
        // of the image. The 0.08 has to match the one in the camera's position, or the figure no
        // longer stands on the ground.
        var feet = new Vector2(0.5f, 0.08f / (2 * OrthographicSize));
        var figure = new SceneObject("Figure")
        {
            Rect = RectLayout.Center(Size, Size, 0, GroundY) with { Pivot = feet },
            Components = { new RenderTextureImage { Texture = stage, TakesTouches = false } },
        };
        // With a rate of 0, sparks appear only when the animation's "Sparks" event calls Burst.
        var sparks = new ParticleEmitter
        {
            Sprite = Sprites.Get("fx-star"),
            Rate = 0,
            SpawnRadius = new Vector2(160, 40),
            Speed = (260, 620),
            Direction = 90,
            Spread = 150,
            Lifetime = (0.8f, 1.6f),
            Width = (30, 64),
            Acceleration = new Vector2(0, -420),
        };
        // The stage has a fixed size of 1920 by 1080, while the sky fills the screen. The flash
        // therefore extends 400 units beyond each edge, to 2720 by 1880, to cover screens that are
        // wider or taller than the stage.
        var show = Ui.Container("Show", RectLayout.Center(1920, 1080),
            Light("Beam", "reveal-shaft", 760, 1000, GroundY, 0.07f),
            Light("Rays", "reveal-halo", 1150, 1150, -50, 0.5f),
            Light("Pool", "reveal-glow", 1050, 260, GroundY - 10, 0.5f),
            Light("Ring", "reveal-wave", 500, 130, GroundY - 10, 0.5f),
            Star(),
            figure,
            Ui.Heading(Ui.Key("Visitor_New"), RectLayout.Center(900, 90, 0, 440), 56).Named("Title"),
            house,
            name,
            hint,
            new SceneObject("Sparks") { Rect = RectLayout.Center(4, 4, 0, GroundY + 40), Components = { sparks } },
            new SceneObject("Flash")
            {
                Rect = RectLayout.Fill(-400, -400, -400, -400),
                Components = { new Image { Tint = Color.Hex("#FFF8DC"), TakesTouches = false }, new Group() },
            });
        // Stays disabled until the window's Show enables it, so that the animation does not run
        // unseen.
        var machine = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Arrival"), Enabled = false };
        show.Components.Add(machine);
        var tap = new Button { IsQuiet = true };
        // The clear image is invisible but gives the button an area as large as the screen.
        // Pictures such as the sky and the lights take no touches, so a tap on them still reaches
        // the button.
        var night = Ui.Container("Night", RectLayout.Fill(), Sky(), show)
            .With(new Group(), new Image { Tint = Color.Clear }, tap);
        // The parts are found by name, so "House" and "Sign" must stay the same as in Home.
        var controller = new BFDAnimationController
        {
            _CharacterSpawnContainer = spot,
            NameText = name.Label(),
            HomeImage = house.Part("House").Get<Image>()!,
            HomeText = house.Part("Sign").Label(),
        };
        theatre.Components.Add(controller);
        // Handlers are found by the event names in the animation, so both sides must change
        // together. "Welcome" is added further down because its handler needs the window.
        machine.On("Fall", static () => Zelt.AudioManager?.PlaySoundOneShotByName(CharacterBFD_UI.Falling))
            .On("Sparks", () => sparks.Burst(16))
            .On("FadeCharacterSprite", controller.FadeCharacterSprite)
            .On("SetCharacterColorToWhite", controller.SetCharacterColorToWhite)
            .On("OnFinishedAnimationAppear", controller.OnFinishedAnimationAppear);
        var window = new CharacterBFD_UI
        {
            ID = WindowIDs.CHARACTER_BFD_WINDOW_ID,
            HoldsUnsavedWork = true,
            _BFDSceneObject = theatre,
            _BFDController = controller,
            _BFDAnimator = machine,
            _closeButton = tap,
            closeText = hint,
            TargetRectTransform = name.Transform,
            backgroundCanvasGroup = night.Get<Group>(),
            backgroundTargetAlpha = 1,
        };
        tap.Clicked += window.OnTapExit;
        machine.On("Welcome", window.Welcome);
        return Ui.Canvas("Arrival", 120, night).With(window);
    }

    /// <summary>Creates the background. The moon in its upper left part stays visible at every aspect ratio.</summary>
    private static SceneObject Sky() =>
        Ui.Container("Sky", RectLayout.Fill(), Cover("reveal-night", new Vector2(0.2f, 1)), Cover("reveal-land", RectLayout.Middle));

    /// <summary>
    /// Fills the screen and crops what does not fit. The pivot selects the part that is kept: (0.2,
    /// 1) favours the upper left, where the moon is.
    /// </summary>
    private static SceneObject Cover(string picture, Vector2 whole) => new("Cover")
    {
        Rect = RectLayout.Fill() with { Pivot = whole },
        Components = { new Image { Sprite = Sprites.Get(picture), FillsAndCrops = true, TakesTouches = false } },
    };

    /// <summary>
    /// Creates a shape of light. Its pivot is at its foot or in its middle, so that this point stays in place while an animation scales the
    /// shape.
    /// </summary>
    private static SceneObject Light(string name, string picture, float width, float height, float y, float pivotY) => new(name)
    {
        Rect = RectLayout.Center(width, height, 0, y) with { Pivot = new Vector2(0.5f, pivotY) },
        Components = { new Image { Sprite = Sprites.Get(picture), Tint = _light, TakesTouches = false }, new Group() },
    };

    private static SceneObject Star()
    {
        // The pivot is 0.04 * 420, about 17 units, above the trail's lower end and lies on the
        // middle of the star. The rotation thus swings the trail around the star and not around
        // its own middle.
        var trail = new SceneObject("Trail")
        {
            Rect = RectLayout.Center(120, 420) with { Pivot = new Vector2(0.5f, 0.04f) },
            Components = { new Image { Sprite = Sprites.Get("reveal-beam"), Tint = Color.Hex("#FFB45A"), TakesTouches = false } },
        };
        var star = Ui.Image("tool-star", RectLayout.Center(130, 130)).Named("Face");
        return Ui.Container("Star", RectLayout.Center(130, 130), trail.Turned(-36), star).With(new Group());
    }

    /// <summary>Creates the image of the neighbour's house with a name sign below.</summary>
    private static SceneObject Home()
    {
        var house = new SceneObject("House")
        {
            Rect = RectLayout.Center(330, 390, 0, 60),
            Components = { new Image { KeepAspect = true, Trimmed = true, TakesTouches = false } },
        };
        var sign = Ui.Container("Sign", RectLayout.Center(320, 70, 0, -180),
            Ui.Text("", RectLayout.Fill(14, 4, 14, 8), 30, FontWeight.ExtraBold))
            .With(new Image { Sprite = Sprites.Get("ui-counter"), TakesTouches = false });
        return Ui.Container("Home", RectLayout.Center(340, 460, 494, -60), house, sign).With(new Group());
    }
}
