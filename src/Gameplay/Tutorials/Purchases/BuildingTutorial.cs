namespace Fernhallow;

/// <summary>The way to one building.</summary>
public sealed class BuildingTutorial
{
    [Holds("buildings")]
    public string idBuilding { get; init; } = "";

    /// <summary>The text that says what it is and what it brings.</summary>
    [Holds("words")]
    public string hint { get; init; } = "";
    public IReadOnlyList<BuildingStep> steps { get; init; } = [];

    /// <summary>For this run: whoever has the building is not led there again anyway.</summary>
    public bool isFinished { get; set; }
}
