namespace Fernhallow;

/// <summary>Step of a guided purchase (<see cref="BuildingTutorial"/>): something that the player has to press or do.</summary>
public sealed class BuildingStep
{
    public string idStep { get; init; } = "";

    /// <summary>Whether the spotlight is on the store button.</summary>
    public bool isStoreMask { get; init; }

    /// <summary>Whether the store scrolls to the building.</summary>
    public bool moveStoreToBuilding { get; init; }

    /// <summary>Whether the spotlight is on the tab in the store.</summary>
    public bool isTabMask { get; init; }

    /// <summary>Whether the spotlight is on the building's card in the store.</summary>
    public bool isBuildingMask { get; init; }

    /// <summary>Whether the player has to place the building.</summary>
    public bool isPlacedAStep { get; init; }

    /// <summary>Whether the player has to tap the new building, at which a hand points.</summary>
    public bool isClickBuildingStep { get; init; }

    /// <summary>Position of the spotlight. Zero keeps the default position.</summary>
    public Vector2 positionMask { get; init; }

    /// <summary>Position of the pointing hand. Zero keeps the default position.</summary>
    public Vector2 positionHandUI { get; init; }

    public bool isFinished { get; set; }
}
