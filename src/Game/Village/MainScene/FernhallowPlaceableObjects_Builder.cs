/*
 * Takes a building out of the village: a placed one first leaves the grid and is removed, then its
 * object is released.
 */
namespace Fernhallow.Village;

/// <summary>Also takes away what was never placed.</summary>
public sealed class FernhallowPlaceableObjects_Builder : PlaceableObjects_Builder
{
    public override void DespawnPlaceableObject(PlaceableObject? placeableObject)
    {
        if (!placeableObject.Alive())
        {
            Log.Error("Cant despawn placeableObject, placeableObject is null");
            return;
        }
        if (placeableObject.PlacingState == PlacingObjectState.Placed)
        {
            MyGrid.RemoveContent(placeableObject.SavedCoords, placeableObject.ContentMask);
            placeableObject.Remove();
        }
        TemplateReference.Release(placeableObject.Owner);
        // If the builder holds a different object, that one stays in hand.
        if (PlacingObject == null || PlacingObject == placeableObject) LetGo();
    }
}
