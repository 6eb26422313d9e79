namespace Fernhallow;

/// <summary>
/// First screen for games that ask no questions at the start. The logo gets smaller and disappears while the next scene is loading.
/// </summary>
public class SplashSceneLoader : Component
{
    private const string ageDesignationPref = "USER_AGE";
    private const int UnknownAge = 1800;
    private const float Ready = 0.9f;

    private bool zeltDudeLoadingFinished;

    public static SplashSceneLoader? Instance => Scenes.The<SplashSceneLoader>();

    /// <summary>Background behind the logo, in a single colour.</summary>
    public required Image colorScreen { get; init; }

    /// <summary>The game's own picture. Without one, only the logo is shown.</summary>
    public Group? gameSplashImage { get; init; }
    public Slider? progressBar { get; init; }
    public int sceneToLoad { get; init; } = 1;

    /// <summary>Whether the next scene is about to begin.</summary>
    public bool canContinue { get; private set; }

    public Image LogoRenderer => field ??= Require<Image>();

    /// <summary>Starts to load the next scene.</summary>
    public virtual void LoadGame() => Run(gameSplashImage == null ? EmpthyLoadRoutine() : GameLoadRoutine());

    /// <summary>Has to be called when the logo was visible for long enough.</summary>
    public void CanLoadNextScene() => zeltDudeLoadingFinished = true;

    protected virtual IEnumerator<Wait> GameLoadRoutine()
    {
        var picture = gameSplashImage!;
        var load = Scenes.LoadAdditive(Scenes.NameOf(sceneToLoad), holdActivation: true);
        while (!zeltDudeLoadingFinished) yield return Wait.FixedStep;
        picture.Owner.Active = true;
        LogoRenderer.Owner.Transform.Scale = new Vector2(1.08f);
        yield return Wait.For(Shrink(0.12f));
        yield return Wait.For(Fade(0.15f));
        if (!Preferences.Has(ageDesignationPref)) Preferences.Set(ageDesignationPref, UnknownAge);
        canContinue = true;
        load.AllowActivation = true;
        while (!load.IsDone)
        {
            progressBar?.Value = load.Progress;
            yield return Wait.Frame;
        }
        progressBar?.Value = 1;
        yield return Wait.Seconds(0.5f);
        yield return Wait.Frame;
        while (picture.Opacity > 0)
        {
            picture.Opacity -= 3 * Time.Delta;
            yield return Wait.FixedStep;
        }
        yield return Wait.RealSeconds(0.15f);
        Scenes.Merge(Scenes.Loaded[0], Scenes.Loaded[1]);
        (Owner.Parent ?? Owner).Destroy();
    }

    private IEnumerator<Wait> EmpthyLoadRoutine()
    {
        var load = Scenes.LoadAdditive(Scenes.NameOf(sceneToLoad), holdActivation: true);
        while (load.Progress < Ready)
        {
            Log.Info(NumberText.Of(load.Progress));
            yield return Wait.Frame;
        }
        yield return Wait.For(Shrink(0.1f));
        load.AllowActivation = true;
        yield return Wait.For(Fade(0.06f));
        yield return Wait.FixedStep;
    }

    /// <summary>Makes the logo smaller, slowly at first and then faster.</summary>
    private IEnumerator<Wait> Shrink(float step)
    {
        var logo = LogoRenderer.Owner.Transform;
        for (var part = 0f; part <= 1;)
        {
            part += step;
            logo.Scale -= logo.Scale * Math.Clamp(part, 0, 1);
            yield return Wait.FixedStep;
        }
    }

    private IEnumerator<Wait> Fade(float step)
    {
        while (colorScreen.Tint.A > 0)
        {
            colorScreen.Tint = colorScreen.Tint with { A = colorScreen.Tint.A - step };
            yield return Wait.FixedStep;
        }
    }
}
