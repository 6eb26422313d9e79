/*
 * Holds the strings by which flying rewards find their templates and their places on the screen. A
 * template key must occur in the manager's prefabsDictionary, or SpawnParticles logs an error and
 * spawns nothing.
 */
namespace Fernhallow;

public static class ParticleUIKeys
{
    public const string COIN_PARTICLE_PREFAB_KEY = "CoinParticle";
    public const string GEM_PARTICLE_PREFAB_KEY = "GemParticle";
    public const string RESOURCE_PARTICLE_PREFAB_KEY = "ResourceParticle";
    /// <summary>Template for rewards that have a sprite of their own.</summary>
    public const string ITEM_PARTICLE_PREFAB_KEY = "ThingParticle";
    /// <summary>
    /// From here on the strings name spots: each must equal the Id of an enabled ParticleUISpot, or
    /// GetSpotById throws and Find returns null.
    /// </summary>
    public const string INGAME_COINS_TARGET_SPOT_KEY = "InGameCoins";
    public const string INGAME_GEMS_TARGET_SPOT_KEY = "InGameGems";
    public const string BUILDING_STORE_SPAWN_SPOT_KEY = "BuildingStoreSpawnPoint";
    public const string BUILDING_STORE_TARGET_COINS_SPOT_KEY = "BuildingStoreTargetCoins";
    public const string GEM_STORE_SPAWN_SPOT_KEY = "GemStoreSpawnPoint";
    public const string GEM_STORE_TARGET_COINS_SPOT_KEY = "GemStoreTargetCoins";
    public const string GEM_STORE_TARGET_GEMS_SPOT_KEY = "GemStoreTargetGems";
    public const string RESOURCE_BAR_TARGET_SPOT_KEY = "ResourceBarTargetSpot";
    public const string DAILY_TASK_FINAL_REWARD_TARGET_SPOT_KEY = "DailyTaskFinalReward";
}
