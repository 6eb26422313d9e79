/*
 * Holds the keys for PoolManager.Pools, which must equal the name of a PoolObject exactly, because
 * GetPrefabPool throws a KeyNotFoundException for an unknown key.
 */
namespace Fernhallow;

/// <summary>Names of the pools that are requested from code.</summary>
public static class PoolKeys
{
    public const string BuildingStoreBuyButton = "BuildingStoreBuyButton";
    public const string StoreClothesButton = "StoreClothesButton";
    public const string BackgroundCrop = "BackgroundCrop";
    public const string ClickableResource = "ClickableResource";
    /// <summary>
    /// The text differs from the constant's name, and the text is what a pool must be registered
    /// under.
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
