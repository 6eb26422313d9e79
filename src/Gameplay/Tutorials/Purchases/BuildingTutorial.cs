namespace Fernhallow;

/// <summary>Guided purchase of one building: the steps that lead the player from the store to its place in the village.</summary>
public sealed class BuildingTutorial
{
    [Holds("buildings")]
    public string idBuilding { get; init; } = "";

    /// <summary>Key of the text that says what the building is and what it brings.</summary>
    [Holds("words")]
    public string hint { get; init; } = "";
    public IReadOnlyList<BuildingStep> steps { get; init; } = [];

    /// <summary>Whether the purchase is completed. The value is not saved, because an existing building ends the guide anyway.</summary>
    public bool isFinished { get; set; }
}
