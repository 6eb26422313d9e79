namespace Fernhallow;

/// <summary>The first two scenes of the game: a logo with the first questions, then the loading screen before the village.</summary>
public static partial class Splash
{
    public const string First = "Splash";
    public const string Second = "Loading";

    private const int Order = 500;

    /// <summary>
    /// Factories of the services that every scene can use, including the first scene. <see cref="Zelt"/> makes some of them available
    /// everywhere.
    /// </summary>
    public static Registry<Func<Component>> Services { get; } = [];

    /// <summary>Factories of the canvases that lie over every scene.</summary>
    public static Registry<Func<SceneObject>> Overlays { get; } = [];

    public static void Register()
    {
        Scenes.Register(First, Guards, ComposeServices, Questions);
        Scenes.Register(Second, Session, Loading);
        RegisterTwoSteps();
    }

    /// <summary>
    /// Startup checks, which may delete the save. They run before the first questions, because the answers are stored in the save and would
    /// be deleted, too.
    /// </summary>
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
        var group = new Group();
        var controller = new SplashScreenController
        {
            splashAnimation = logo,
            animationEnd = ended,
            progressBar = progress.Get<Slider>()!,
            gameSplashImage = group,
            gameSplashBackground = picture,
            ZVLogo = logo, // the logo is drawn in front of the game's picture and behind the questions
            fullscreenpopup = others,
        };
        return Ui.Canvas("First picture", Order + 10, Backdrop(), picture, logo, progress, Welcome(), others)
            .With(group, ended, new SceneMusic { Names = ["Music_Title"] }, controller);
    }

    /// <summary>
    /// Progress bar of the first or the second scene. Each scene reports its own progress from 0 to 1. The limits are chosen so that the
    /// first scene fills the left half of the bar, and the second scene the right half.
    /// </summary>
    private static SceneObject Progress(float min, float max)
    {
        var progress = Ui.Progress(0, RectLayout.At(0.5f, 0, 620, 40, 0, 26));
        (progress.Get<Slider>()!.Min, progress.Get<Slider>()!.Max) = (min, max);
        return progress;
    }

    /// <summary>Greeting at the very first start. It uses the system's language, because the player hasn't chosen one yet.</summary>
    private static SceneObject Welcome()
    {
        var words = new LocalizationString
        {
            mydata = { new("en", "Welcome to {GameName}!"), new("es", "¡Te damos la bienvenida a {GameName}!") },
        };
        var heading = Ui.Heading("", RectLayout.At(0.5f, 1, 900, 56, 0, -30), 38).With(words);
        return Preferences.Has(SplashScreenController.SessionsKey) ? heading.Hidden() : heading;
    }

    /// <summary>Counts the sessions. This happens in the second scene, because the player's age is known by then.</summary>
    private static SceneObject Session() => new("Session") { Components = { new SesionTracking() } };

    private static SceneObject Loading()
    {
        SnuvelSplashscreenController? loading = null;
        var still = Board().Hidden(); // replaces the animated logo, which is hidden when the village begins to load
        var ended = new AnimationEnd { turnOnOnEnd = { still } };
        var logo = Logo(() =>
        {
            ended.AnimationHasEnded();
            loading!.OnFinishSplashscreenAnimation();
        }, stays: true);
        logo.Active = true;
        var (progress, group) = (Progress(-1, 1), new Group());
        loading = new SnuvelSplashscreenController
        {
            progressBar = progress.Get<Slider>()!,
            loadingBackground = group,
            splashAnimation = logo,
        };
        var words = Ui.Heading(Ui.Key("Loading_Text"), RectLayout.At(0.5f, 0, 800, 46, 0, 70), 30);
        return Ui.Canvas("Loading screen", Order, Backdrop(), still, logo, progress, words).With(group, ended, loading);
    }

    /// <summary>
    /// Picture that fills a window of any shape. The picture is a little larger than the window, so that the houses stand beside the logo.
    /// In a wide window, less of the picture is cut off at the lower edge, because the neighbours stand there.
    /// </summary>
    internal static SceneObject Backdrop() => new("Backdrop")
    {
        Rect = RectLayout.Fill(-220, -124, -220, -124) with { Pivot = new Vector2(0.5f, 0.22f) },
        Components = { new Image { Sprite = Sprites.Get("splash-background"), FillsAndCrops = true, TakesTouches = false } },
    };

    /// <param name="stays">Whether the previous scene has shown the logo already, so that its entrance isn't animated.</param>
    private static SceneObject Logo(Action ended, bool stays = false)
    {
        var machine = Resources.Load<AnimationMachine>(stays ? "Animations/LogoStays" : "Animations/Logo");
        var animator = new Animator { Machine = machine }.On("Ended", ended);
        return Ui.Container("Logo", RectLayout.Fill(), Board()).With(animator).Hidden();
    }

    /// <summary>The logo, in the sky above the neighbours' ears.</summary>
    private static SceneObject Board()
    {
        var board = Ui.Image("logo-fernhallow", RectLayout.Center(1000, 473, 0, 290)).Named("Board");
        var picture = board.Get<Image>()!;
        return board.With(new LocalizedTittle { picture = picture, Tittles = [picture.Sprite] });
    }
}
