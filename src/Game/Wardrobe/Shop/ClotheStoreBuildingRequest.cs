namespace Fernhallow.Wardrobe;

/// <summary>The clothes store in the village. Its bubble tells that there is a box to open for a film.</summary>
public sealed class ClotheStoreBuildingRequest : SpecialBuildingRequest
{
    private Listening? _claims;

    private static StoreClothesController Store => StoreClothesController.Instance;

    protected override void HandleInitialization() => Store.Loaded.WhenDone(this, () =>
    {
        _claims?.Dispose(); // moved, it is initialized again
        _claims = Listen(Store, s => s.OnUpdateClotheBoxRemainingClaims += Decide, s => s.OnUpdateClotheBoxRemainingClaims -= Decide,
            whileEnabled: true);
        Decide(Store.TotalRemainingClaims);
    });

    private void Decide(int remainingClaims)
    {
        if (remainingClaims > 0) StartRequest();
        else CompleteRequest();
    }
}
