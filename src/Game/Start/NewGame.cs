namespace Fernhallow;

/// <summary>Creates a village without the first tutorial, for developers and tests.</summary>
public static class NewGame
{
    /// <summary>Fills an empty save with the values that the first tutorial leaves behind.</summary>
    /// <param name="withFeatureTutorials">Whether the tutorials of later buildings count as finished, too.</param>
    public static void SkipTutorial(bool withFeatureTutorials = true)
    {
        FirstPlay.IsFinished = true;
        var tutorialFlags = withFeatureTutorials ? TutorialsSetup.BuildingTutorials.Select(static l => l().SavedFlag) : [];
        foreach (var flag in (string[])[AvatarManager.ProfileSaved, .. tutorialFlags])
            SaveManager.SetPersistentVariable("Tutorial", flag, true);
        foreach (var step in FirstPlay.Steps) TutorialManager.SetState(step, TutorialBlockStateType.Finished, true);
        if (withFeatureTutorials) TutorialManager.SetState(TutorialKeys.UpgradeResourceFinalDialogue, TutorialBlockStateType.Finished,
            true);
        SaveManager.SetPersistentVariable("Buildings", "VadoTreeIsActive", true);
        DailyGreeting.MarkGreeted();
    }
}
