namespace Fernhallow;

/// <summary>A village without the first play, for developers and tests.</summary>
public static class NewGame
{
    /// <summary>Writes into an empty save what the first play would leave behind.</summary>
    /// <param name="withFeatureTutorials">As if also the buildings that come later had been explained.</param>
    public static void SkipTutorial(bool withFeatureTutorials = true)
    {
        FirstPlay.IsFinished = true;
        var lessons = withFeatureTutorials ? TutorialsSetup.BuildingTutorials.Select(static l => l().SavedFlag) : [];
        foreach (var flag in (string[])[AvatarManager.ProfileSaved, .. lessons])
            SaveManager.SetPersistentVariable("Tutorial", flag, true);
        foreach (var step in FirstPlay.Steps) TutorialManager.SetState(step, TutorialBlockStateType.Finished, true);
        if (withFeatureTutorials) TutorialManager.SetState(TutorialKeys.UpgradeResourceFinalDialogue, TutorialBlockStateType.Finished,
            true);
        SaveManager.SetPersistentVariable("Buildings", "VadoTreeIsActive", true);
        DailyGreeting.MarkGreeted();
    }
}
