/*
 * Subscribes on start to the unlock event of one area and, when that area opens, spawns an object
 * from a pool on each of its ground tiles.
 */
namespace Fernhallow;

/// <summary>Shows clouds of dust on the ground of an area when it opens.</summary>
public sealed class ParticlesForUnlockingArea : Component
{
    public string areaId { get; init; } = "";
    public string particlePoolKey { get; init; } = "";

    protected override void OnStarted()
    {
        // An area that is unknown or already open gets no listener, so loading a village with open
        // areas raises no dust.
        if (GridController.Instance.GridAreasDictionary.GetValueOrDefault(areaId) is not { IsUnlocked: false } area) return;
        Listen(area, a => a.OnUnlockedStateUpdate += OnAreaUnlockedStateUpdate, a => a.OnUnlockedStateUpdate -= OnAreaUnlockedStateUpdate);
    }

    private void OnAreaUnlockedStateUpdate(GridArea area)
    {
        Log.Info("OnAreaUnlockedStateUpdate of: " + area.Id + ", unlocked: " + area.IsUnlocked);
        if (!area.IsUnlocked || !PoolManager.Instance.Pools.TryGetValue(particlePoolKey, out var pool)) return;
        foreach (var tile in area.GetTilesWithContent(PlaceableContents.Ground)) pool.Spawn(tile.CenterWorldPosition);
    }
}
