namespace Fernhallow;

/// <summary>The strongest adverts that may be shown.</summary>
public enum AdmobContentRating
{
    Teen,
    ParentalGuidance,
    MatureAudience,
    General,
}

/// <summary>How the game starts. The keys in it are placeholders.</summary>
public sealed class BasicSetupData : DataAsset
{
    internal const string Path = "BasicPackage/BasicSetupData";

    public string gameName { get; init; } = "";

    /// <summary>Shown behind everything once the logo has been played; none by default.</summary>
    public Template? gameSplashPrefab { get; init; }

    /// <summary>Asks the first questions in the second scene instead of the first.</summary>
    public bool showPopupsInNextScene { get; init; }
    public bool hideZFProgressBar { get; init; }
    public Template? GDPR { get; init; }
    public Template? NumericAgeGate { get; init; }

    /// <summary>Explains the question about tracking that one phone system asks.</summary>
    public Template? AttPrePrompt { get; init; }
    public string androidAttributionSdkKey { get; init; } = "";
    public string iosAttributionSdkKey { get; init; } = "";
    public string GADApplicationIdentifier { get; init; } = "";

    /// <summary>The game is for everybody: nobody is asked for an age then.</summary>
    public bool isGlobalAudience { get; init; }
    public AdmobContentRating admobRating { get; init; }
}
