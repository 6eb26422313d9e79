/*
 * Answers whether the tutorials of single features run or are finished; except for the resource
 * upgrade answer at the end, each is a constant, so callers cannot change them by playing.
 */
namespace Fernhallow.Tutorials;

/// <summary>Which of the tutorials of single features runs now.</summary>
[Seam("the tutorials of clothes, daily tasks and buildings")]
public static class FeatureTutorials
{
    public static bool IsClothingTutorialActive => false;

    public static bool IsClothingTutorialFinished => true;

    public static bool IsDailyTasksTutorialActive => false;

    public static bool HasBuildingTutorial => false;

    public static bool IsResourceUpgradeTutorialActive => false;

    /// <summary>
    /// Read from the saved variables at each access, with false as the default while nothing is
    /// stored.
    /// </summary>
    public static bool IsResourceUpgradeTutorialFinished =>
        SaveManager.GetPersistentVariable("Tutorial", "hasFinishedResourceUpgradeTutorial", false);
}
