namespace Fernhallow;

/// <summary>One thing to press, or to do, on the way.</summary>
public sealed class BuildingStep
{
    public string idStep { get; init; } = "";

    /// <summary>The light falls on the store's button.</summary>
    public bool isStoreMask { get; init; }

    /// <summary>The store scrolls to the building.</summary>
    public bool moveStoreToBuilding { get; init; }

    /// <summary>The light falls on the store's tab.</summary>
    public bool isTabMask { get; init; }

    /// <summary>The light falls on the building's card.</summary>
    public bool isBuildingMask { get; init; }

    /// <summary>It has to be placed.</summary>
    public bool isPlacedAStep { get; init; }

    /// <summary>A hand over the new building wants to be tapped.</summary>
    public bool isClickBuildingStep { get; init; }

    /// <summary>Where the hole lies instead; zero leaves it where it is.</summary>
    public Vector2 positionMask { get; init; }

    /// <inheritdoc cref="positionMask"/>
    public Vector2 positionHandUI { get; init; }

    public bool isFinished { get; set; }
}
