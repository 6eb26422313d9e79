/*
 * Ties one place on the map to at most one pooled crop. SpawnCrop borrows the crop and subscribes
 * to its end; OnCropDespawn, raised by the crop or called directly by BackgroundRewardsController,
 * returns it and lowers the controller's count.
 */
namespace Fernhallow;

/// <summary>Place on the map where a crop can grow.</summary>
public sealed class BackgroundCropSpawnPosition : Component
{
    private BackgroundCropBehavior? _CropBehavior;

    public bool IsOccupied { get; private set; }

    public Vector3Int Cell { get; set; }

    public Transform PositionToSpawn => Owner.Transform;

    public void SpawnCrop(int coinsToGive)
    {
        if (_CropBehavior != null) return;
        IsOccupied = true;
        var crop = PoolManager.Instance.GetPrefabPool(PoolKeys.BackgroundCrop).Spawn(PositionToSpawn.WorldPosition);
        crop.Transform.WorldDepth = PositionToSpawn.WorldPosition.Y;
        _CropBehavior = crop.Get<BackgroundCropBehavior>()!;
        _CropBehavior.Spawn(coinsToGive);
        _CropBehavior.OnCropDespawn += OnCropDespawn;
    }

    public void OnCropDespawn()
    {
        if (_CropBehavior is not { } crop) return;
        // A pooled crop can serve another place next, and a handler left on it would then clear
        // this place too early.
        crop.OnCropDespawn -= OnCropDespawn;
        IsOccupied = false;
        PoolManager.Instance.GetPrefabPool(PoolKeys.BackgroundCrop).Despawn(crop.Owner);
        _CropBehavior = null;
        BackgroundRewardsController.Instance.OrNull()?.UpdateRewardsInScene(1);
    }
}
