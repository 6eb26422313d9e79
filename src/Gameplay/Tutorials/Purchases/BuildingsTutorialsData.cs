namespace Fernhallow;

/// <summary>Which buildings the player is led to, and how.</summary>
public sealed class BuildingsTutorialsData : DataAsset
{
    public const string Path = "Tutorials/BuildingsTutorialsData";

    public IReadOnlyList<BuildingTutorial> triggeredTutorials { get; init; } = [];

    public IReadOnlyList<BuildingTutorial> TriggeredTutorials => triggeredTutorials;
}
