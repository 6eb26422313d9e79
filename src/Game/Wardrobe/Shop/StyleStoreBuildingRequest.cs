namespace Fernhallow.Wardrobe;

/// <summary>The style store in the village. It lies in the wardrobe, behind a button of its own.</summary>
public sealed class StyleStoreBuildingRequest : SpecialBuildingRequest
{
    private Listening? _claims;

    private static LooksStoreController Store => LooksStoreController.Instance;

    public override void OpenUI()
    {
        base.OpenUI();
        Scenes.Find<LooksStoreUI>()?.Show();
    }

    protected override void HandleInitialization() => Store.Loaded.WhenDone(this, () =>
    {
        _claims?.Dispose();
        _claims = Listen(Store, s => s.OnUpdateLooksBoxRemainingClaims += Decide, s => s.OnUpdateLooksBoxRemainingClaims -= Decide,
            whileEnabled: true);
        Decide(Store.TotalRemainingClaims);
    });

    private void Decide(int remainingClaims)
    {
        if (remainingClaims > 0) StartRequest();
        else CompleteRequest();
    }
}
