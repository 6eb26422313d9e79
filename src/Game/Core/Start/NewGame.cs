namespace Fernhallow.Core;

/// <summary>A village without the first play, for developers and tests.</summary>
public static class NewGame
{
    private static readonly TutorialKeys[] _steps =
    [
        TutorialKeys.InitialCinematic, TutorialKeys.CleanVado, TutorialKeys.BuyTaskBuilding, TutorialKeys.ClaimNewCharacter,
        TutorialKeys.NewCharacterRequest, TutorialKeys.ClaimResourceCoins, TutorialKeys.ForestDialog, TutorialKeys.BuyRestingBuilding,
        TutorialKeys.CharacterRestingRequest, TutorialKeys.RestRewardDialogue, TutorialKeys.ClaimTreeAcorns, TutorialKeys.FinalMessage,
        TutorialKeys.UpgradeResourceFinalDialogue,
    ];

    /// <summary>Writes into an empty save what the first play would leave behind.</summary>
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
