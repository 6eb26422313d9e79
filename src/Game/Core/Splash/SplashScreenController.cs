/*
 * Runs the start of the game as one coroutine: animation, loading of the next scene, questions
 * about privacy and age, then the hand-over. By default the next scene is held back until the
 * questions are answered, and the splash fades and destroys itself. With showPopupsInNextScene the
 * scene is not held; a LoadSplashPopupsController gets the splash, asks through its LoadPopups and
 * destroys it afterwards. Both ways share the progress bar, whose steps each set a lower and an
 * upper bound.
 */
using System.Globalization;

namespace Fernhallow.Core;

/// <summary>The very first picture: the logo, the questions about privacy and age, and behind them the next scene on its way.</summary>
public sealed class SplashScreenController : Component
{
    private const float LoadSeconds = 10.01f;
    private const int NeverAsked = 999;
    private const int AgeOfGlobalAudience = 36;

    private static readonly ResetAtRestart _reset = new(() => OnStartLoading = null);

    private SceneLoad? _load;
    private double startingTime;

    /// <summary>The next scene may begin.</summary>
    public static event Action? OnStartLoading;

    public required SceneObject splashAnimation { get; init; }
    public required AnimationEnd animationEnd { get; init; }
    public required Slider progressBar { get; init; }
    public required Group gameSplashImage { get; init; }

    /// <summary>Under it the questions are asked.</summary>
    public required SceneObject Questions { get; init; }

    /// <summary>Index of the next scene.</summary>
    public int sceneToLoad { get; set; } = 1;

    /// <summary>
    /// Without the asset the defaults apply: no templates, so no question is asked, and the next
    /// scene is held.
    /// </summary>
    private static BasicSetupData Data => Resources.Load<BasicSetupData>(BasicSetupData.Path) ?? new BasicSetupData();

    /// <summary>Whole hours; −2:30 counts as −2.</summary>
    private static bool IsInEurope => (int)App.UtcOffset.TotalHours is >= -2 and <= 3;

    /// <summary>The questions, one after another.</summary>
    public IEnumerator<Wait> LoadPopups()
    {
        yield return Wait.For(AskPrivacy());
        ShowProgress(0.25f, 0.55f);
        yield return Wait.For(AskAge());
        ShowProgress(0.5f, 0.95f);
    }

    protected override void OnStarted()
    {
        // The splash must outlive the scene change, so it has to be destroyed explicitly, here or
        // by LoadSplashPopupsController.
        Owner.KeepAcrossScenes();
        Run(GameLoadRoutine());
    }

    private IEnumerator<Wait> GameLoadRoutine()
    {
        if (Resources.Load<BasicSetupData>(BasicSetupData.Path) == null) Log.Warning("BasicSetupData not found in Resources/BasicPackage.");
        var data = Data;
        if (data.hideZFProgressBar) progressBar.Owner.Active = false;
        yield return Wait.Frame;
        splashAnimation.Active = true;
        // Taken before the animation plays, so its length already counts towards LoadSeconds.
        startingTime = Time.Seconds;
        while (!animationEnd.animationEnded) yield return Wait.Frame;
        _load = Scenes.LoadAdditive(Scenes.NameOf(sceneToLoad), hold: !data.showPopupsInNextScene);
        ShowProgress(0, 0.3f);
        if (data.showPopupsInNextScene)
        {
            var runner = new LoadSplashPopupsController();
            Scenes.Add(new SceneObject("LoadPopups") { Components = { runner } });
            // Must come before OnStartLoading is raised below, or the runner would miss the event.
            runner.Init(this);
        }
        Preferences.Set("UserType", IsInEurope ? "EU" : "WW");
        ShowProgress(0.1f, 0.4f);
        if (data.showPopupsInNextScene) OnStartLoading.Raise();
        else yield return Wait.For(LoadPopups());
        // Releases the held scene. Without this the loop below would wait on a scene that may not
        // begin.
        _load.AllowActivation = true;
        while (!_load.IsDone)
        {
            ShowProgress(0.65f, 1);
            yield return Wait.Frame;
        }
        progressBar.Value = 1;
        yield return Wait.Frame;
        if (Scenes.Loaded.Count > 1) Scenes.Merge(Scenes.Loaded[0], Scenes.Loaded[1]);
        Preferences.Set("MySessions", Preferences.GetInt("MySessions", 1) + 1);
        // The questions may still be open in the second scene and need this object, so its end is
        // left to WaitToShowPopups.
        if (data.showPopupsInNextScene) yield break;
        while (gameSplashImage.Opacity > 0)
        {
            gameSplashImage.Opacity -= 3 * Time.Delta;
            yield return Wait.FixedStep;
        }
        Owner.Destroy();
    }

    private IEnumerator<Wait> AskPrivacy()
    {
        // Asked only from UTC−2 to UTC+3, cut to whole hours: +3:30 becomes 3 and counts, −3:00
        // doesn't. A non-zero HasShownGDPR or a missing template skips it too.
        if (!IsInEurope || Preferences.GetInt("HasShownGDPR") != 0 || Data.GDPR is not { } template) yield break;
        var notice = template.Instantiate(Questions);
        var popup = notice.Get<GDPRPopUp>()!;
        popup.SetGDPRStatus(true);
        while (popup.IsGDPROn())
        {
            yield return Wait.Seconds(0.3f);
            ShowProgress(0.2f, 0.5f);
        }
        notice.Active = false;
    }

    private IEnumerator<Wait> AskAge()
    {
        var data = Data;
        // The stored 36 differs from NeverAsked, so the next line ends the step, and it is above
        // CCPA.AdultAge, so age alone makes nobody a minor.
        if (data.isGlobalAudience) Preferences.Set("PlayerAge", AgeOfGlobalAudience);
        if (Preferences.GetInt("PlayerAge", NeverAsked) != NeverAsked || data.NumericAgeGate is not { } template) yield break;
        // Made inactive and shown 0.4 seconds later. It has to be active before the loop, which
        // takes an inactive gate as answered.
        var gate = template.Instantiate(Questions, static made => made.Active = false);
        yield return Wait.Seconds(0.4f);
        gate.Active = true;
        while (gate.Active)
        {
            yield return Wait.Seconds(0.3f);
            ShowProgress(0.3f, 0.65f);
        }
        Log.Info("Age step done, minor: " + CCPA.isMinor().ToString(CultureInfo.InvariantCulture));
    }

    private void ShowProgress(float lower, float upper)
    {
        // The slower of real loading and elapsed time counts, then the bounds. With loading at 0.9
        // after 2 seconds the time share is about 0.2, so bounds of 0.25 and 0.55 show 0.25; after
        // 5 seconds they show about 0.5.
        var progress = Math.Min(_load?.Progress ?? 0, (float)(Time.Seconds - startingTime) / LoadSeconds);
        progressBar.Value = progress < lower ? lower : Math.Min(progress, upper);
    }
}

/// <summary>Asks the first questions from within the second scene, when the settings want it so.</summary>
public sealed class LoadSplashPopupsController : Singleton<LoadSplashPopupsController>
{
    private bool startLoading;
    private SplashScreenController? _splash;

    public void Init(SplashScreenController splash)
    {
        _splash = splash;
        SplashScreenController.OnStartLoading += () => startLoading = true;
    }

    /// <summary>
    /// Has to be run by a caller; Init doesn't start it. It ends at once when the setting is off or
    /// Init has given no splash.
    /// </summary>
    public IEnumerator<Wait> WaitToShowPopups()
    {
        if (Resources.Load<BasicSetupData>(BasicSetupData.Path) is not { showPopupsInNextScene: true } || _splash is not { } splash) yield break;
        yield return Wait.For(splash.LoadPopups());
        while (Preferences.GetInt("MySessions") == 0 && !startLoading) yield return Wait.Frame;
        splash.Owner.Destroy();
        Owner.Destroy();
    }
}
