namespace Fernhallow;

/// <summary>Building of the style store in the village. The store itself is a panel of the wardrobe.</summary>
public sealed class StyleStoreBuildingRequest : BoxStoreBuildingRequest
{
    private protected override WardrobeStore Store => LooksStoreController.Instance;

    public override void OpenUI()
    {
        base.OpenUI();
        Scenes.Find<LooksStoreUI>()?.Show(isVisit: true);
    }
}
