namespace Fernhallow;

public enum BuildingType
{
    None,
    TaskBuilding,
    RestStation,
    SpecialBuilding,
    EssentialBuilding,
    ConstructionBuilding,
}

/// <summary>Reaction of a special building to a tap.</summary>
public enum SpecialInteractableType
{
    None,
    Request,
    UI,
}
