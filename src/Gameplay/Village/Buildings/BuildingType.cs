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

/// <summary>What a tap on a special building does.</summary>
public enum SpecialInteractableType
{
    None,
    Request,
    UI,
}
