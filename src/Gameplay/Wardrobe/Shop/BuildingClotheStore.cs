namespace Fernhallow;

/// <summary>Leads from the building in the village to the store that lies in it.</summary>
public sealed class BuildingClotheStore : Component
{
    public StoreClothesController? _storeClothesController { get; private set; }

    protected override void OnStarted() => _storeClothesController = StoreClothesController.Instance;
}
