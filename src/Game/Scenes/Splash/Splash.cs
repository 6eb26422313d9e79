namespace Fernhallow;

/// <summary>The first two scenes: logo and questions, then the loading screen in front of the village.</summary>
public static partial class Splash
{
    public const string First = "Splash";
    public const string Second = "Loading";

    private const int Order = 500;

    /// <summary>What works in every scene from the first one on. <see cref="Zelt"/> finds those that it knows by name.</summary>
    public static Registry<Func<Component>> Services { get; } = [];

    /// <summary>Canvases that lie over every scene.</summary>
    public static Registry<Func<SceneObject>> Overlays { get; } = [];

    public static void Register()
    {
        Scenes.Register(First, Guards, ComposeServices, Questions);
        Scenes.Register(Second, Session, Loading);
        RegisterTwoSteps();
    }

    /// <summary>They look at the save before anybody is asked anything: what they wipe is asked again.</summary>
    private static SceneObject Guards() => new("Guards")
    {
        Children =
        {
            new SceneObject("Save") { Components = { new SaveManagerInitializator() } },
            new SceneObject("Version") { Components = { new GameVersionHandler() } },
            new SceneObject("First play") { Components = { new CheckFinishedTutorial() } },
            new SceneObject("Settings") { Components = { new SettingsManager() } },
        },
    };

    internal static SceneObject ComposeServices() => new SceneObject("Services")
        .With([new Zelt(), .. Services.Select(static make => make()), new ZeltManager()])
        .Holding(Overlays.Select(static compose => compose()));

    private static SceneObject Questions()
    {
        var ended = new AnimationEnd();
        var logo = Logo(ended.AnimationHasEnded);
        var progress = Progress(0, 2);
        var picture = Ui.Container("Game's picture", RectLayout.Fill());
        var others = Ui.Container("Other games", RectLayout.Fill());
        var whole = new Group();
        var controller = new SplashScreenController
        {
            splashAnimation = logo,
            animationEnd = ended,
            progressBar = progress.Get<Slider>()!,
            gameSplashImage = whole,
            gameSplashBackground = picture,
            ZVLogo = logo, // the board hangs before that picture, and behind the questions
            fullscreenpopup = others,
        };
        return Ui.Canvas("First picture", Order + 10, Backdrop(), picture, logo, progress, Welcome(), others)
            .With(whole, ended, new SceneMusic { Names = ["Music_Title"] }, controller);
    }

    /// <summary>Each scene fills it from 0 to 1, and the player sees one bar that fills once.</summary>
    private static SceneObject Progress(float min, float max)
    {
        var progress = Ui.Progress(0, RectLayout.At(0.5f, 0, 620, 40, 0, 26));
        (progress.Get<Slider>()!.Min, progress.Get<Slider>()!.Max) = (min, max);
        return progress;
    }

    /// <summary>For somebody who is here for the first time, and has not chosen a language yet.</summary>
    private static SceneObject Welcome()
    {
        var words = new LocalizationString
        {
            mydata = { new("en", "Welcome to {GameName}!"), new("es", "¡Te damos la bienvenida a {GameName}!") },
        };
        var heading = Ui.Heading("", RectLayout.At(0.5f, 1, 900, 56, 0, -30), 38).With(words);
        return Preferences.Has(SplashScreenController.SessionsKey) ? heading.Hidden() : heading;
    }

    /// <summary>Counts the session: the age is known by now.</summary>
    private static SceneObject Session() => new("Session") { Components = { new SesionTracking() } };

    private static SceneObject Loading()
    {
        SnuvelSplashscreenController? loading = null;
        var still = Board().Hidden(); // takes the place of the moving one, which goes when the load begins
        var ended = new AnimationEnd { turnOnOnEnd = { still } };
        var logo = Logo(() =>
        {
            ended.AnimationHasEnded();
            loading!.OnFinishSplashscreenAnimation();
        }, stays: true);
        logo.Active = true;
        var (progress, whole) = (Progress(-1, 1), new Group());
        loading = new SnuvelSplashscreenController
        {
            progressBar = progress.Get<Slider>()!,
            loadingBackground = whole,
            splashAnimation = logo,
        };
        var words = Ui.Heading(Ui.Key("Loading_Text"), RectLayout.At(0.5f, 0, 800, 46, 0, 70), 30);
        return Ui.Canvas("Loading screen", Order, Backdrop(), still, logo, progress, words).With(whole, ended, loading);
    }

    /// <summary>
    /// Fills the window, whatever its shape. It reaches a little further, so that the houses stand beside the board with the name,
    /// and loses less of its lower edge in a wide one, where the neighbours stand.
    /// </summary>
    internal static SceneObject Backdrop() => new("Backdrop")
    {
        Rect = RectLayout.Fill(-220, -124, -220, -124) with { Pivot = new Vector2(0.5f, 0.22f) },
        Components = { new Image { Sprite = Sprites.Get("splash-background"), FillsAndCrops = true, TakesTouches = false } },
    };

    /// <param name="stays">The board hung there in the scene before.</param>
    private static SceneObject Logo(Action ended, bool stays = false)
    {
        var machine = Resources.Load<AnimationMachine>(stays ? "Animations/LogoStays" : "Animations/Logo");
        var animator = new Animator { Machine = machine }.On("Ended", ended);
        return Ui.Container("Logo", RectLayout.Fill(), Board()).With(animator).Hidden();
    }

    /// <summary>In the free sky, above the ears of the neighbours.</summary>
    private static SceneObject Board()
    {
        var board = Ui.Image("logo-fernhallow", RectLayout.Center(1000, 473, 0, 290)).Named("Board");
        var picture = board.Get<Image>()!;
        return board.With(new LocalizedTittle { picture = picture, Tittles = [picture.Sprite] });
    }
}
