namespace Fernhallow;

/// <summary>List of the buildings with a guided purchase, and their steps.</summary>
public sealed class BuildingsTutorialsData : DataAsset
{
    public const string Path = "Tutorials/BuildingsTutorialsData";

    public IReadOnlyList<BuildingTutorial> triggeredTutorials { get; init; } = [];

    public IReadOnlyList<BuildingTutorial> TriggeredTutorials => triggeredTutorials;
}
