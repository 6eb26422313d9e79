namespace Fernhallow;

/// <summary>The window "PlacingBuilding" with the buttons for confirming and cancelling beside the object that the player places.</summary>
public interface IPlacingWindow
{
    void SetBuildingObject(PlaceableObject placeableObject);
}
