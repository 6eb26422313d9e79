namespace Fernhallow;

/// <summary>Gives the building of the clothes store access to <see cref="StoreClothesController"/>.</summary>
public sealed class BuildingClotheStore : Component
{
    public StoreClothesController? _storeClothesController { get; private set; }

    protected override void OnStarted() => _storeClothesController = StoreClothesController.Instance;
}
