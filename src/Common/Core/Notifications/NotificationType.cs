namespace Fernhallow;

/// <summary>Events in the village about which a notification can inform the player.</summary>
public enum NotificationType
{
    None = 0,
    VadoTree = 1,
    DailyReward = 2,
    BuildingConstruction = 3,
    FullSafebox = 4,
    ClotheBoxByAd = 11,
    ClothesStoreRefresh = 12,
    CarrotFarm = 20,
    MissYou = 30,
}
