/*
 * Asks the startup questions after the second scene has been entered. SplashScreenController
 * creates this component and calls Init at once, which stores the splash screen and subscribes to
 * the two events that set startLoading. SnuvelSplashscreenController later waits for
 * WaitToShowPopups, which runs the questions and then destroys both objects.
 */
namespace Fernhallow;

/// <summary>Asks the first questions in the second scene, if <see cref="BasicSetupData"/> says so.</summary>
public sealed class LoadSplashPopupsController : Singleton<LoadSplashPopupsController>
{
    private bool startLoading;
    private SplashScreenController? _splash;

    public void Init(SplashScreenController splash)
    {
        _splash = splash;
        Listen(() => SplashScreenController.OnStartLoading += OnStartLoading,
            () => SplashScreenController.OnStartLoading -= OnStartLoading);
        Listen(() => CrossPromoItem.OnCloseCrossPromo += OnStartLoading, () => CrossPromoItem.OnCloseCrossPromo -= OnStartLoading);
    }

    public IEnumerator<Wait> WaitToShowPopups()
    {
        if (Resources.Load<BasicSetupData>(BasicSetupData.Path) is not { } data)
        {
            Log.Warning("SplashImageData not found in Resources/BasicPackage. "
                + "Please create one using the Vantorel/BasicPackage/Create Basic Setup Data menu");
            yield break;
        }
        // When this ends early, neither object is destroyed here.
        if (!data.showPopupsInNextScene || !_splash.Alive()) yield break;
        yield return Wait.For(_splash.LoadPopups());
        var willShowCrossPromo = SplashScreenController.IsTimeForCrossPromo;
        // CountStart stores 2 when the counter is missing, so a counter it has written doesn't
        // read as 0.
        var firstSession = Preferences.GetInt(SplashScreenController.SessionsKey) == 0;
        Log.Info(
            "willShowCrossPromo : " + willShowCrossPromo + ", MySessions: " + Preferences.GetInt(SplashScreenController.SessionsKey, 1));
        while ((willShowCrossPromo || firstSession) && !startLoading) yield return Wait.Frame;
        // In this mode, the splash screen's own routine stops without destroying its object.
        _splash.Owner.Destroy();
        Owner.Destroy();
    }

    private void OnStartLoading() => startLoading = true;
}
