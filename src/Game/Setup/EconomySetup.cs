namespace Fernhallow;

/// <summary>Registers money, the inventory, and the sprites of rewards that fly to their counters.</summary>
public static class EconomySetup
{
    public static void Register()
    {
        Resources.Register(CurrencyData.FILE_NAME, static () => new CurrencyData { Name = CurrencyData.FILE_NAME });
        Splash.Services.Add(static () => new InventoryItemStoredDataInitializator());
        FlyingRewards.Add(ParticleUIKeys.COIN_PARTICLE_PREFAB_KEY, "icon-coin", 56);
        FlyingRewards.Add(ParticleUIKeys.GEM_PARTICLE_PREFAB_KEY, "icon-gem", 60);
        FlyingRewards.Add(ParticleUIKeys.ITEM_PARTICLE_PREFAB_KEY, "icon-coin", 90);
    }
}
