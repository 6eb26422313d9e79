namespace Fernhallow.Core;

public enum AdmobContentRating
{
    Teen,
    ParentalGuidance,
    MatureAudience,
    General,
}

/// <summary>How the game starts.</summary>
public sealed class BasicSetupData : DataAsset
{
    internal const string Path = "BasicPackage/BasicSetupData";

    /// <summary>Asks the first questions in the second scene instead of the first.</summary>
    public bool showPopupsInNextScene { get; init; }
    public bool hideZFProgressBar { get; init; }
    public Template? GDPR { get; init; }
    public Template? NumericAgeGate { get; init; }

    /// <summary>Nobody is asked for an age then.</summary>
    public bool isGlobalAudience { get; init; }
    public AdmobContentRating admobRating { get; init; }
}
