namespace Fernhallow;

/// <summary>Shows the logo and the questions about privacy and age, while the next scene is loading.</summary>
public sealed class SplashScreenController : Component
{
    /// <summary>Preference that counts the launches of the game. It is missing before the first launch.</summary>
    internal const string SessionsKey = "MySessions";

    private const float LoadSeconds = 10.01f;
    private const float PollSeconds = 0.3f;
    private const int NeverAsked = 999;
    private const int AgeOfGlobalAudience = 36;

    private SceneLoad? _load;
    private double startingTime;
    private BasicSetupData data = new();

    /// <summary>Raised when the next scene may begin.</summary>
    public static event Action? OnStartLoading;

    public required SceneObject splashAnimation { get; init; }
    public required AnimationEnd animationEnd { get; init; }
    public required Slider progressBar { get; init; }

    /// <summary>Group of the whole picture, which fades out at the end.</summary>
    public required Group gameSplashImage { get; init; }

    /// <summary>Object that is destroyed when all questions are answered.</summary>
    public SceneObject? canvasAnimation { get; init; }

    /// <summary>Parent of the game's own picture, if <see cref="BasicSetupData"/> has one.</summary>
    public SceneObject? gameSplashBackground { get; init; }

    /// <summary>Logo that is shown behind the questions.</summary>
    public SceneObject? ZVLogo { get; init; }

    /// <summary>Parent of the advertisement for other games.</summary>
    public SceneObject? fullscreenpopup { get; init; }

    /// <summary>Index of the next scene.</summary>
    public int sceneToLoad { get; set; } = 1;

    /// <summary>
    /// Whether an advertisement for another game is shown now. After the first tutorial, this happens at every third launch of the game.
    /// </summary>
    internal static bool IsTimeForCrossPromo => Preferences.GetInt("TutorialFinished") == 1 && Preferences.GetInt(SessionsKey, 1) % 3 == 0;

    /// <summary>Asks all questions, one after another.</summary>
    public IEnumerator<Wait> LoadPopups()
    {
        yield return Wait.For(GDPR());
        ShowProgress(0.25f, 0.55f);
        yield return Wait.For(AgeGate());
        ShowProgress(0.33f, 0.7f);
        yield return Wait.For(UMP());
        yield return Wait.For(ATT());
        ShowProgress(0.5f, 0.95f);
        yield return Wait.For(CrossPromo());
        canvasAnimation?.Destroy();
    }

    public void ShowSplashImage() => data.gameSplashPrefab?.Instantiate(gameSplashBackground);

    protected override void OnStarted()
    {
        Owner.KeepAcrossScenes();
        Run(GameLoadRoutine());
    }

    private IEnumerator<Wait> GameLoadRoutine()
    {
        if (Resources.Load<BasicSetupData>(BasicSetupData.Path) is { } found) data = found;
        else
        {
            Log.Warning("BasicSetupData not found in Resources/BasicPackage. "
                + "Please create one using the Vantorel/BasicPackage/Create Basic Setup Data menu");
        }
        if (data.hideZFProgressBar) progressBar.Owner.Active = false;
        ZVLogo?.Active = false;
        yield return Wait.Frame;
        splashAnimation.Active = true;
        startingTime = Time.Seconds;
        while (!animationEnd.animationEnded) yield return Wait.Frame;

        var popupsComeLater = data.showPopupsInNextScene;
        _load = Scenes.LoadAdditive(Scenes.NameOf(sceneToLoad), holdActivation: !popupsComeLater);
        if (data.gameSplashPrefab != null)
        {
            ShowSplashImage();
            ZVLogo?.Active = true;
        }
        ShowProgress(0, 0.3f);
        if (popupsComeLater)
        {
            var runner = new LoadSplashPopupsController();
            Scenes.Add(new SceneObject("LoadPopups") { Components = { runner } });
            runner.Init(this);
        }
        Preferences.Set("UserType", Region.IsEurope ? "EU" : "WW");
        ShowProgress(0.1f, 0.4f);
        if (popupsComeLater) OnStartLoading.Raise();
        else yield return Wait.For(LoadPopups());

        _load.AllowActivation = true;
        gameSplashBackground?.Destroy(after: 3);
        while (!_load.IsDone)
        {
            ShowProgress(0.65f, 1);
            yield return Wait.Frame;
        }
        progressBar.Value = 1;
        yield return Wait.Frame;
        if (Scenes.Loaded.Count > 1) Scenes.Merge(Scenes.Loaded[0], Scenes.Loaded[1]);
        if (popupsComeLater)
        {
            CountStart();
            yield break; // this object must not be destroyed yet, because LoadSplashPopupsController still needs it
        }
        while (gameSplashImage.Opacity > 0)
        {
            gameSplashImage.Opacity -= 3 * Time.Delta;
            yield return Wait.FixedStep;
        }
        Owner.Destroy();
        CountStart();
    }

    private IEnumerator<Wait> GDPR()
    {
        if (!Region.IsEurope || GDPRPopUp.IsAccepted || data.GDPR is not { } template) yield break;
        var notice = template.Instantiate(Owner);
        var popup = notice.Get<GDPRPopUp>()!;
        popup.SetGDPRStatus(true);
        while (popup.IsGDPROn())
        {
            yield return Wait.Seconds(PollSeconds);
            ShowProgress(0.2f, 0.5f);
        }
        notice.Active = false;
    }

    private IEnumerator<Wait> AgeGate()
    {
        if (data.isGlobalAudience) Preferences.Set(CCPA.AgeKey, AgeOfGlobalAudience);
        if (Preferences.GetInt(CCPA.AgeKey, NeverAsked) != NeverAsked || data.NumericAgeGate is not { } template) yield break;
        var gate = template.Instantiate(Owner, static made => made.Active = false);
        yield return Wait.Seconds(1);
        if (!gate.Alive()) yield break;
        ShowLogoBehindQuestions();
        gate.Active = true;
        while (gate.ActiveInScene)
        {
            yield return Wait.Seconds(PollSeconds);
            ShowProgress(0.3f, 0.65f);
        }
    }

    /// <summary>Asks whether ads may be personalised. Children are not asked, because their ads are never personalised.</summary>
    private IEnumerator<Wait> UMP()
    {
        if (!CCPA.isMinor()) yield return Wait.For(AdConsent.Ask(Owner));
    }

    /// <summary>On some phones, the player is asked about tracking here. On the desktop, this method only shows the logo.</summary>
    private IEnumerator<Wait> ATT()
    {
        ShowLogoBehindQuestions();
        yield return Wait.Frame;
    }

    private IEnumerator<Wait> CrossPromo()
    {
        if (!IsTimeForCrossPromo) yield break;
        yield return Wait.Seconds(1);
        var isShown = CrossPromoManager.Instance?.ShowFullscreen(fullscreenpopup) == true;
        OnStartLoading.Raise();
        if (isShown && fullscreenpopup is { Children: { Count: > 0 } items })
        {
            var item = items[0];
            while (item.ActiveInScene)
            {
                yield return Wait.Seconds(PollSeconds);
                ShowProgress(0.6f, 1);
            }
        }
        OnStartLoading.Raise();
    }

    private void ShowLogoBehindQuestions()
    {
        if (!data.showPopupsInNextScene) ZVLogo?.Active = true;
    }

    private static void CountStart()
    {
        if (!Loop.IsRestart || !Preferences.Has(SessionsKey)) Preferences.Set(SessionsKey, Preferences.GetInt(SessionsKey, 1) + 1);
    }

    /// <summary>
    /// Moves the progress bar from the lower to the upper limit while the next scene is loading. Even if loading is fast, the bar moves
    /// slowly, because a jump would look wrong.
    /// </summary>
    private void ShowProgress(float lower, float upper)
    {
        var progress = Math.Min(_load?.Progress ?? 0, (float)(Time.Seconds - startingTime) / LoadSeconds);
        progressBar.Value = progress < lower ? lower : Math.Min(progress, upper);
    }
}
