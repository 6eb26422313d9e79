namespace Fernhallow;

/// <summary>State of the tutorials about single features. In scenes without these tutorials none is active.</summary>
public static class FeatureTutorials
{
    public static bool IsClothingTutorialActive =>
        ClothingTutorialController.Instance.Alive() && ClothingTutorialController.Instance.IsClothingTutorialActive;

    public static bool IsClothingTutorialFinished =>
        !ClothingTutorialController.Instance.Alive() || ClothingTutorialController.Instance.IsClothingTutorialFinished;

    /// <summary>Whether the player can open the wardrobe from the menu.</summary>
    public static bool IsWardrobeOpen => IsClothingTutorialFinished || IsWardrobeShown;

    /// <summary>Whether the player has left the wardrobe too early, and a hand points at the menu to lead back.</summary>
    public static bool IsWardrobeShown => Scenes.Find<DressRozaClothing_TutorialBlock>() is { ShowsWay: true };

    public static bool IsDailyTasksTutorialActive =>
        DailyTasksTutorialController.Instance.Alive() && DailyTasksTutorialController.Instance.IsDailyTasksTutorialActive;

    public static bool HasBuildingTutorial => BuildingsTutorialsSnuvel.Instance.OrNull()?.CurrentTutorial != null;

    public static bool IsResourceUpgradeTutorialActive =>
        ResourceUpgradeTutorialController.Instance.Alive() && ResourceUpgradeTutorialController.Instance.IsResourceUpgradeTutorialActive;

    public static bool IsResourceUpgradeTutorialFinished => !ResourceUpgradeTutorialController.Instance.Alive()
        || ResourceUpgradeTutorialController.Instance.IsUpgradeResourceTutorialFinished;

    extension(MenuController _)
    {
        /// <summary>Whether a tutorial is running that blocks the back key.</summary>
        public bool IsAnyTutorialActive() => GameStates.Is(GameState.MainTutorial) || IsClothingTutorialActive || HasBuildingTutorial;
    }
}
