namespace Fernhallow;

/// <summary>The window "PlacingBuilding": confirm and cancel beside what is held.</summary>
public interface IPlacingWindow
{
    void SetBuildingObject(PlaceableObject placeableObject);
}
