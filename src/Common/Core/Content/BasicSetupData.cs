namespace Fernhallow;

/// <summary>Highest age rating of the ads that may be shown.</summary>
public enum AdmobContentRating
{
    Teen,
    ParentalGuidance,
    MatureAudience,
    General,
}

/// <summary>Settings for the start of the game. The keys of the services are placeholders.</summary>
public sealed class BasicSetupData : DataAsset
{
    internal const string Path = "BasicPackage/BasicSetupData";

    public string gameName { get; init; } = "";

    /// <summary>Shown behind everything after the animation of the logo. None by default.</summary>
    public Template? gameSplashPrefab { get; init; }

    /// <summary>Whether the questions about age and privacy are asked in the second scene instead of the first.</summary>
    public bool showPopupsInNextScene { get; init; }
    public bool hideZFProgressBar { get; init; }
    public Template? GDPR { get; init; }
    public Template? NumericAgeGate { get; init; }

    /// <summary>
    /// Window that prepares the player for the system's question about tracking. Only one phone system asks this question.
    /// </summary>
    public Template? AttPrePrompt { get; init; }
    public string androidAttributionSdkKey { get; init; } = "";
    public string iosAttributionSdkKey { get; init; } = "";
    public string GADApplicationIdentifier { get; init; } = "";

    /// <summary>Whether the game is for all ages. In this case the player is not asked for an age.</summary>
    public bool isGlobalAudience { get; init; }
    public AdmobContentRating admobRating { get; init; }
}
