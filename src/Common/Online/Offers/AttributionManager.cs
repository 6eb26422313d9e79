namespace Fernhallow;

/// <summary>Connects the service that counts where players come from, and never counts a child.</summary>
public sealed class AttributionManager : Component
{
    private static readonly ResetAtRestart _reset = new(static () => (started, attributionSDKKey) = (false, ""));

    public static bool started { get; private set; }

    public static string attributionSDKKey { get; private set; } = "";

    public IAttribution Service { get; init; } = new LoggedAttribution();

    public IEnumerator<Wait> FirstConnect()
    {
        yield return Wait.Seconds(0.1f);
        if (attributionSDKKey.Length == 0) Log.Info("The attribution key is missing.");
        Connect();
        yield return Wait.Seconds(1.3f);
        Service.Track(revenue: !CCPA.isMinor());
        started = true;
    }

    /// <summary>What a child sees is told to nobody.</summary>
    public void Report(Impression seen)
    {
        if (started && !CCPA.isMinor()) Service.TrackRevenue(seen);
    }

    protected override void OnStarted()
    {
        attributionSDKKey = Resources.Load<BasicSetupData>(BasicSetupData.Path)?.androidAttributionSdkKey ?? "";
        Listen(() => CCPA.Answered += OnAnswered, () => CCPA.Answered -= OnAnswered);
        Run(Begin());
    }

    protected override void OnPause(bool paused)
    {
        if (!paused && started) Connect();
    }

    private IEnumerator<Wait> Begin()
    {
        while (!CCPA.IsAgeKnown) yield return Wait.RealSeconds(1);
        yield return Wait.For(FirstConnect());
    }

    private void OnAnswered()
    {
        if (!started) return;
        Service.SetConsent(AdRules.AllowsPersonalAds);
        Service.Track(revenue: !CCPA.isMinor());
    }

    /// <summary>Whoever wants no films chosen for him isn't followed here, either.</summary>
    private void Connect()
    {
        Service.SetConsent(AdRules.AllowsPersonalAds);
        Service.SetStore("GooglePlay"); // such services know the shops of phones only
        Service.Connect(attributionSDKKey);
    }
}
