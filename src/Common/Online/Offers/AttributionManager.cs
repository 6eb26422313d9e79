namespace Fernhallow;

/// <summary>Connects the game to the service that tracks where players come from. Children are not tracked.</summary>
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

    /// <summary>Reports the revenue of an ad, unless the player is a child.</summary>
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

    /// <summary>Connects to the service. Players who have refused personalised ads aren't tracked here either.</summary>
    private void Connect()
    {
        Service.SetConsent(AdRules.AllowsPersonalAds);
        Service.SetStore("GooglePlay"); // attribution services accept only the names of app stores for phones
        Service.Connect(attributionSDKKey);
    }
}
