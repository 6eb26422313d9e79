namespace Fernhallow;

/// <summary>The first two scenes: logo and questions, then the loading screen in front of the village.</summary>
public static class Splash
{
    public const string First = "Splash";
    public const string Second = "Loading";

    private const int Order = 500;

    public static void Register()
    {
        Resources.Register(BasicSetupData.Path, static () => new BasicSetupData { Name = "BasicSetupData", GDPR = _privacy, NumericAgeGate = _age });
        Scenes.Register(First, Guards, Services, Questions);
        Scenes.Register(Second, Session, Loading);
    }

    private static readonly Template _privacy = new("Start/Privacy", () =>
    {
        SceneObject Notice(float width, float height, Action accept)
        {
            var notice = Ui.Window(Ui.Key("Privacy_Title"), width, height, null,
                Ui.Text(Ui.Key("Privacy_Text"), RectLayout.Fill(80, 96, 80, 170), 28),
                Ui.TextButton(Ui.Key("Privacy_Accept"), accept, RectLayout.At(0.5f, 0, 320, 100, 0, 50)));
            return notice.Hidden();
        }
        GDPRPopUp? popup = null;
        var (tall, wide) = (Notice(860, 900, () => popup!.AcceptAndKill()), Notice(1060, 620, () => popup!.AcceptAndKill()));
        popup = new GDPRPopUp { GDPRChildPortrait = tall, GDPRChildLandscape = wide };
        return Ui.Area("Privacy", RectLayout.Fill(), tall, wide).With(popup);
    });

    private static readonly Template _age = new("Start/Age", static () =>
    {
        var age = Ui.Text("", RectLayout.Fill(), 56, FontWeight.ExtraBold);
        SceneObject Key(string digit, int column, int row) => Ui.TextButton(digit, null, RectLayout.Center(124, 96, column * 140 - 140, row * -106 + 74), UiLook.Secondary).Named(digit);
        var digits = Enumerable.Range(1, 9).Select(i => Key($"{i}", (i - 1) % 3, (i - 1) / 3)).Append(Key("0", 1, 3)).ToArray();
        var (back, ok) = (Ui.TextButton("←", null, RectLayout.Center(124, 96, -140, -244), UiLook.Danger), Ui.TextButton(Ui.Key("GenericOk"), null, RectLayout.Center(124, 96, 140, -244)));
        var window = Ui.Window(Ui.Key("Age_Title"), 620, 860, null,
            [Ui.Text(Ui.Key("Age_Text"), RectLayout.Row(1, 70, -74, 60, 60), 26), Ui.Inset(RectLayout.Center(260, 90, 0, 190), age), .. digits, back, ok]);
        return window.With(new AgeGateNumpad { ageText = age.Label(), numPadButtons = [.. digits.Select(static d => d.Button())], backButton = back.Button(), okButton = ok.Button() });
    });

    /// <summary>They look at the save before anybody is asked anything: what they wipe is asked again.</summary>
    private static SceneObject Guards() => new("Guards")
    {
        Children =
        {
            new SceneObject("Version") { Components = { new GameVersionHandler() } },
            new SceneObject("First play") { Components = { new CheckFinishedTutorial() } },
            new SceneObject("Settings") { Components = { new SettingsManager() } },
        },
    };

    private static SceneObject Services()
    {
        var sources = new AudioManager();
        var (audio, ads, popups, fades, clock) = (new ToolAudioManager { _aManager = sources }, new ToolAdsManager(), new PopupNavigationController(), new TransitionController(), new NTimeManager());
        var videos = Videos();
        ads.Videos = videos.Get<AdsManager>();
        return new SceneObject("Services")
        {
            Components =
            {
                new Zelt { audioManager = audio, adsManager = ads, popUpManager = popups, transitionManager = fades, timeManager = clock },
                sources, audio, ads, fades, new CameraFade { Order = 2000 }, clock, new ServicesStay(),
            },
            Children = { new SceneObject("Timers") { Components = { new TimersManager() } }, Popups.Place(popups), videos },
        };
    }

    /// <summary>The film that plays in place of a real video.</summary>
    private static SceneObject Videos()
    {
        var progress = Ui.Progress(0, RectLayout.At(0.5f, 0, 700, 46, 0, 90));
        var close = Ui.CloseButton(null).At(RectLayout.At(1, 1, 80, 87, -40, -40));
        var film = Ui.Area("Film", RectLayout.Fill(),
            Ui.Shade().Named("Dark"), Ui.Picture("splash-background", RectLayout.Center(1920, 1080)), Ui.Picture("logo-fernhallow", RectLayout.Center(900, 420, 0, 120)),
            Ui.Heading(Ui.Key("Video_Text"), RectLayout.Center(1100, 60, 0, -250), 34), progress, close);
        return Ui.Canvas("Videos", 900, film).With(new AdsManager { Screen = film, Progress = progress.Get<Slider>()!, CloseButton = close.Button() });
    }

    private static SceneObject Questions()
    {
        var ended = new AnimationEnd();
        var (logo, progress) = (Logo(() => ended.animationEnded = true), Ui.Progress(0, RectLayout.At(0.5f, 0, 620, 40, 0, 26)));
        var (questions, whole) = (Ui.Area("Questions", RectLayout.Fill()), new Group());
        return Ui.Canvas("First picture", Order + 10, Backdrop(), logo, progress, questions).With(whole, ended, new SplashScreenController
        {
            splashAnimation = logo, animationEnd = ended, progressBar = progress.Get<Slider>()!, gameSplashImage = whole, Questions = questions,
        });
    }

    /// <summary>Counts the session: the age is known by now.</summary>
    private static SceneObject Session() => new("Session") { Components = { new SesionTracking() } };

    private static SceneObject Loading()
    {
        SnuvelSplashscreenController? loading = null;
        var (logo, progress) = (Logo(() => loading!.OnFinishSplashscreenAnimation()), Ui.Progress(0, RectLayout.At(0.5f, 0, 620, 40, 0, 26)));
        logo.Active = true;
        var whole = new Group();
        loading = new SnuvelSplashscreenController { progressBar = progress.Get<Slider>()!, loadingBackground = whole, splashAnimation = logo };
        return Ui.Canvas("Loading screen", Order, Backdrop(), logo, progress, Ui.Heading(Ui.Key("Loading_Text"), RectLayout.At(0.5f, 0, 800, 46, 0, 70), 30)).With(whole, loading);
    }

    private static SceneObject Backdrop() => Ui.Picture("splash-background", RectLayout.Center(2360, 1328)).Named("Backdrop");

    private static SceneObject Logo(Action ended)
    {
        var animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Logo") }.On("Ended", ended);
        return Ui.Area("Logo", RectLayout.Fill(), Ui.Picture("logo-fernhallow", RectLayout.Center(1100, 520, 0, 150)).Named("Board")).With(animator).Hidden();
    }

    /// <summary>Takes the services along from scene to scene.</summary>
    private sealed class ServicesStay : Component
    {
        protected override void OnCreated() => Owner.KeepAcrossScenes();
    }
}
