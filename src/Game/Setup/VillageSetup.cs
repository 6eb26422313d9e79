/*
 * Hands the village's parts to shared registries, mostly as factories or method references, so the
 * managers and windows named here are not created while it runs. Register is the entry point: it
 * sets up content, data and the save migration, then calls AddManagers, AddWindows and AddPools,
 * and adds a console command last.
 */
namespace Fernhallow;

/// <summary>Registers the village: its drawing layers, animations, buildings, managers, windows and pools.</summary>
public static class VillageSetup
{
    public static void Register()
    {
        SceneryLayers.Define();
        AnimationMachine.Register(Path.Combine(App.Folder, "content", "animations"));
        // The path is the key and the reader is passed uncalled, so code that loads this data has
        // to ask for the same path.
        Resources.Register(BalanceReferencesData.Path, BalanceReferencesData.Read);
        BuildingCatalogue.Register();
        VariableTable.Sources.Add(SpecialBuildingParts.Variables);
        VariableTable.Sources.Add(HiddenReward.Variables);
        // Bound to the saved record under RecordId. Versions compare number by number, so "1.10"
        // is later than "1.1", not equal to it.
        SaveMigrations.Add<MainSceneDataEntity>(MainSceneDataController.RecordId, version: "1.1", AreaNameMigration.Apply);
        AddManagers();
        AddWindows();
        AddPools();
        // The lambda uses MainSceneController.Instance without a null check. It can, because
        // VillageCommands.Add tests on each call that the village is loaded and otherwise answers
        // with a message.
        VillageCommands.Add("buildings", "lists the buildings in the village", static _ =>
            "Buildings: " + string.Join(' ', MainSceneController.Instance.PlacedBuildings.Select(static b => b.MySaveData.DataId)));
    }

    private static void AddManagers()
    {
        // Goes to the services of Splash, whereas the managers below go to MainGame.
        Splash.Services.Add(static () => new TimersManager());
        MainGame.Managers.Add(static () => new ResourcesManager());
        MainGame.Managers.Add(static () => new BalanceManager());
        MainGame.Managers.Add(static () => new SpawnBuildingParticlesManager());
        MainGame.Managers.Add(static () => new HoldToMove());
        MainGame.Managers.Add(static () => new VillageSounds());
        MainGame.Managers.Add(static () => new FreeCoinsADController());
        MainGame.Managers.Add(static () => new FreeGemsADController());
        MainGame.World.Add(static () => new SceneObject("Ground rewards") { Components = { new BackgroundRewardsController() } });
    }

    private static void AddWindows()
    {
        MainGame.Hud.Add(ObjectiveSign.Compose);
        MainGame.Hud.Add(ResourceBar.Compose);
        MainGame.Hud.Add(QuickUpgrade.Compose);
        MainGame.Hud.Add(StoreButton.Compose);
        MainGame.Windows.Add(BuildingStoreWindow.Compose);
        MainGame.Windows.Add(PlacingBuildingWindow.Compose);
        MainGame.Windows.Add(ExpandForestWindow.Compose);
        MainGame.Windows.Add(ResourceUpgradeWindow.Compose);
        FlyingRewards.Add(ParticleUIKeys.RESOURCE_PARTICLE_PREFAB_KEY, "icon-coin", 66, hidesUnderWindows: true);
    }

    private static void AddPools()
    {
        MainPools.Add(PoolKeys.BuildingStoreBuyButton, StoreCards.Compose);
        MainPools.Add(PoolKeys.ResourceBarIconButton, ResourceIcons.ComposeIcon);
        MainPools.Add(PoolKeys.UpgradeResourceUI, ResourceIcons.ComposeRow);
        Crops.AddPools();
        GrowthClouds.AddPools();
    }
}
