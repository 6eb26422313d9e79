/*
 * Holds the names under which pools are looked up, and a component that hands its own object back
 * to one of them. Each time the component is enabled it starts a wait, then looks its pool up in
 * PoolManager and despawns its Owner there. An object that is enabled again therefore gets a new
 * countdown.
 */
namespace Fernhallow.Core;

/// <summary>The pools that code asks for by name.</summary>
public static class PoolKeys
{
    public const string BuildingStoreBuyButton = "BuildingStoreBuyButton";
    public const string StoreClothesButton = "StoreClothesButton";
    public const string BackgroundCrop = "BackgroundCrop";
    public const string ClickableResource = "ClickableResource";
    /// <summary>
    /// The text is the key, not the constant's name: here the two differ, as in SpawnParticleBasic.
    /// </summary>
    public const string SpawnerCrop = "BackgroundCropSpawner";
    public const string SpawnParticleBasic = "BuildingElementSpawnBasicParticle";
    public const string AvatarPrefab = "AvatarPrefab";
    public const string CharHairColorButton = "CharHairColorButton";
    public const string CharHairStyleButton = "CharHairStyleButton";
    public const string CharClothesButton = "CharClothesButton";
    public const string CharacterTabSelectButton = "CharacterTabSelectButton";
    public const string ResourceBarIconButton = "ResourceBarIconButton";
    public const string UpgradeResourceUI = "UpgradeResourceUI";
}

/// <summary>Gives a pooled effect back after a while.</summary>
public sealed class ParticlePoolBehavior : Component
{
    public string poolKey { get; set; } = "";

    public float despawnDelay { get; set; } = 3;

    protected override void OnEnabled() => Run(GoBack());

    private IEnumerator<Wait> GoBack()
    {
        yield return Wait.Seconds(despawnDelay);
        // The key is read only after the wait, so it may be set after enabling. With an unknown
        // key nothing happens and the object stays.
        if (PoolManager.Instance.Pools.TryGetValue(poolKey, out var pool)) pool.Despawn(Owner);
    }
}
