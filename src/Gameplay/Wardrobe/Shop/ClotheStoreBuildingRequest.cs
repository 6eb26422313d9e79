namespace Fernhallow;

/// <summary>Building of the clothes store in the village.</summary>
public sealed class ClotheStoreBuildingRequest : BoxStoreBuildingRequest
{
    private protected override WardrobeStore Store => StoreClothesController.Instance;
}
