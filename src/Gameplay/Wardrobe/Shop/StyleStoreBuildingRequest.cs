namespace Fernhallow;

/// <summary>The style store in the village. It lies in the wardrobe, behind a button of its own.</summary>
public sealed class StyleStoreBuildingRequest : BoxStoreBuildingRequest
{
    private protected override WardrobeStore Store => LooksStoreController.Instance;

    public override void OpenUI()
    {
        base.OpenUI();
        Scenes.Find<LooksStoreUI>()?.Show(isVisit: true);
    }
}
