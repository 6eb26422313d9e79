/*
 * Asks the tutorial controllers anew at each call and stores nothing, so callers need no check of
 * their own for a scene that lacks one.
 */
namespace Fernhallow;

/// <summary>Which of the tutorials of single features runs now. Scenes without them have none.</summary>
public static class FeatureTutorials
{
    public static bool IsClothingTutorialActive =>
        ClothingTutorialController.Instance.Alive() && ClothingTutorialController.Instance.IsClothingTutorialActive;

    /// <summary>
    /// A missing controller counts as finished, so nobody is held up by a tutorial that can't run
    /// here.
    /// </summary>
    public static bool IsClothingTutorialFinished =>
        !ClothingTutorialController.Instance.Alive() || ClothingTutorialController.Instance.IsClothingTutorialFinished;

    public static bool IsDailyTasksTutorialActive =>
        DailyTasksTutorialController.Instance.Alive() && DailyTasksTutorialController.Instance.IsDailyTasksTutorialActive;

    public static bool HasBuildingTutorial => BuildingsTutorialsSnuvel.Instance.OrNull()?.CurrentTutorial != null;

    public static bool IsResourceUpgradeTutorialActive =>
        ResourceUpgradeTutorialController.Instance.Alive() && ResourceUpgradeTutorialController.Instance.IsResourceUpgradeTutorialActive;

    /// <summary>
    /// True without a controller, too: it doesn't prove that the tutorial was ever played.
    /// </summary>
    public static bool IsResourceUpgradeTutorialFinished => !ResourceUpgradeTutorialController.Instance.Alive()
        || ResourceUpgradeTutorialController.Instance.IsUpgradeResourceTutorialFinished;

    /// <summary>
    /// The receiver is unused. Daily tasks and resource upgrades don't count: if only they run,
    /// outside Taught mode, the answer is false.
    /// </summary>
    extension(MenuController _)
    {
        /// <summary>A tutorial that wants no back key.</summary>
        public bool IsAnyTutorialActive() => Play.Is(PlayMode.Taught) || IsClothingTutorialActive || HasBuildingTutorial;
    }
}
