namespace Fernhallow;

/// <summary>
/// Places buildings in the village, and handles the payment for them. It can also remove a building that was never placed.
/// </summary>
public sealed class FernhallowPlaceableObjects_Builder : PlaceableObjects_Builder
{
    private static CurrencyData Currency => CurrencyManager.Data;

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
        if (PlacingObject == null || PlacingObject == placeableObject) ReleaseHeld();
    }

    protected override void ReservePrice(int price) => Currency.SetPriceCoinsInQueue(-price);

    protected override void PayReservedPrice() => Currency.ConsumePriceInQueue();

    protected override void ReleaseReservedPrice() => Currency.CancelPriceInQueue();

    // The currency data outlives the scene. Without this call, the player's next purchase would include the price of a building that was
    // never placed.
    protected override void OnDestroyed() => ReleaseReservedPrice();
}
