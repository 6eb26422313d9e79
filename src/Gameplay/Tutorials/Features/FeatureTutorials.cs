namespace Fernhallow;

/// <summary>Which of the tutorials of single features runs now. Scenes without them have none.</summary>
public static class FeatureTutorials
{
    public static bool IsClothingTutorialActive =>
        ClothingTutorialController.Instance.Alive() && ClothingTutorialController.Instance.IsClothingTutorialActive;

    public static bool IsClothingTutorialFinished =>
        !ClothingTutorialController.Instance.Alive() || ClothingTutorialController.Instance.IsClothingTutorialFinished;

    /// <summary>The menu has a way to the wardrobe, also for the step that leads there.</summary>
    public static bool IsWardrobeOpen => IsClothingTutorialFinished || IsWardrobeShown;

    /// <summary>The player has left the wardrobe before anybody was dressed, and is shown the way back.</summary>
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
        /// <summary>A tutorial that wants no back key.</summary>
        public bool IsAnyTutorialActive() => GameStates.Is(GameState.MainTutorial) || IsClothingTutorialActive || HasBuildingTutorial;
    }
}
