namespace Fernhallow;

/// <summary>Building of a store in the village. It shows an icon when the player can open a box by watching an ad.</summary>
public abstract class BoxStoreBuildingRequest : SpecialBuildingRequest
{
    private Subscription? _claims;

    private protected abstract WardrobeStore Store { get; }

    protected override void HandleInitialization() => Store.Loaded.Subscribe(this, () =>
    {
        _claims?.Dispose(); // ends an older subscription, because a building is initialised again after it was moved
        _claims = Listen(Store, s => s.ClaimsChanged += UpdateRequest, s => s.ClaimsChanged -= UpdateRequest, whileEnabled: true);
        UpdateRequest(Store.TotalRemainingClaims);
    });

    private void UpdateRequest(int remainingClaims)
    {
        if (remainingClaims > 0) StartRequest();
        else CompleteRequest();
    }
}
