namespace Fernhallow;

/// <summary>A store in the village. Its bubble tells that there is a box to open for a film.</summary>
public abstract class BoxStoreBuildingRequest : SpecialBuildingRequest
{
    private Listening? _claims;

    private protected abstract WardrobeStore Store { get; }

    protected override void HandleInitialization() => Store.Loaded.WhenDone(this, () =>
    {
        _claims?.Dispose(); // moved, it is initialized again
        _claims = Listen(Store, s => s.ClaimsChanged += Decide, s => s.ClaimsChanged -= Decide, whileEnabled: true);
        Decide(Store.TotalRemainingClaims);
    });

    private void Decide(int remainingClaims)
    {
        if (remainingClaims > 0) StartRequest();
        else CompleteRequest();
    }
}
