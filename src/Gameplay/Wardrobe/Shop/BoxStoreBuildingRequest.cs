namespace Fernhallow;

/// <summary>A store in the village. Its bubble tells that there is a box to open for a film.</summary>
public abstract class BoxStoreBuildingRequest : SpecialBuildingRequest
{
    private Subscription? _claims;

    private protected abstract WardrobeStore Store { get; }

    protected override void HandleInitialization() => Store.Loaded.Subscribe(this, () =>
    {
        _claims?.Dispose(); // moved, it is initialized again
        _claims = Listen(Store, s => s.ClaimsChanged += UpdateRequest, s => s.ClaimsChanged -= UpdateRequest, whileEnabled: true);
        UpdateRequest(Store.TotalRemainingClaims);
    });

    private void UpdateRequest(int remainingClaims)
    {
        if (remainingClaims > 0) StartRequest();
        else CompleteRequest();
    }
}
