namespace Fernhallow.Core;

/// <summary>How a new game begins.</summary>
[Seam("the first play: until it comes, a new game begins as if it was over")]
public static class NewGame
{
    private static readonly TutorialKeys[] _steps =
    [
        TutorialKeys.InitialCinematic, TutorialKeys.CleanVado, TutorialKeys.BuyTaskBuilding, TutorialKeys.ClaimNewCharacter, TutorialKeys.NewCharacterRequest,
        TutorialKeys.ClaimResourceCoins, TutorialKeys.ForestDialog, TutorialKeys.BuyRestingBuilding, TutorialKeys.CharacterRestingRequest,
        TutorialKeys.RestRewardDialogue, TutorialKeys.ClaimTreeAcorns, TutorialKeys.FinalMessage, TutorialKeys.UpgradeResourceFinalDialogue,
    ];

    /// <summary>Prepares a save that holds nothing yet.</summary>
    public static void Begin()
    {
        SaveManager.Initialize();
        if (SaveManager.LoadedEmpty) SkipTutorial();
    }

    /// <summary>Writes into an empty save what the first tutorial would leave behind.</summary>
    public static void SkipTutorial()
    {
        foreach (var flag in (string[])["hasFinishedTutorial", "hasFinishedFirstProfile", "hasFinishedResourceUpgradeTutorial"])
        {
            SaveManager.SetPersistentVariable("Tutorial", flag, true);
        }
        foreach (var step in _steps) TutorialManager.SetState(step, TutorialBlockStateType.Finished, true);
        SaveManager.SetPersistentVariable("Buildings", "VadoTreeIsActive", true);
    }
}
