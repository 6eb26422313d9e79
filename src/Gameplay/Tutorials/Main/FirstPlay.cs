namespace Fernhallow;

/// <summary>Progress of the main tutorial. It can also be derived from the village if the saved flag was lost.</summary>
internal static class FirstPlay
{
    /// <summary>Steps of the main tutorial, in their order.</summary>
    internal static readonly TutorialKeys[] Steps =
    [
        TutorialKeys.InitialCinematic, TutorialKeys.CleanVado, TutorialKeys.BuyTaskBuilding, TutorialKeys.ClaimNewCharacter,
        TutorialKeys.NewCharacterRequest, TutorialKeys.ClaimResourceCoins, TutorialKeys.ForestDialog, TutorialKeys.BuyRestingBuilding,
        TutorialKeys.CharacterRestingRequest, TutorialKeys.RestRewardDialogue, TutorialKeys.ClaimTreeAcorns, TutorialKeys.FinalMessage,
    ];

    /// <summary>Number of buildings that the player places during the main tutorial: a workshop and a rest station.</summary>
    private const int Buildings = 2;

    private static readonly ResetAtRestart _reset = new(static () => HasBegunAnew = false);

    /// <summary>Whether the main tutorial starts again, although the player has already seen the opening.</summary>
    internal static bool HasBegunAnew { get; set; }

    /// <summary>Whether the main tutorial has ended. The value is saved.</summary>
    internal static bool IsFinished
    {
        get => SaveManager.GetPersistentVariable("Tutorial", "hasFinishedTutorial", false);
        set => SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", value);
    }

    /// <summary>Whether the player has seen the opening.</summary>
    internal static bool IsStoryTold => IsDone(TutorialKeys.InitialCinematic);

    /// <summary>
    /// Whether the save proves that the main tutorial has ended: its last step is finished, or the village has more buildings or areas than
    /// the tutorial gives.
    /// </summary>
    internal static bool MustBeFinished =>
        IsDone(TutorialKeys.FinalMessage)
        || (SaveManager.GetPersistentVariable<MainSceneDataEntity>(MainSceneDataController.RecordId) is { } village
            && (village.PlacedBuildingsSaveData.Count(static b => !IsInitialBuilding(b.DataId)) > Buildings
                || village.GridAreasSaveData.Count(static a => a.UnlockingState == UnlockingState.UNLOCKED) > 1));

    /// <summary>Whether the building is part of a new village.</summary>
    private static bool IsInitialBuilding(string building) =>
        Resources.Load<GameDefaultData>(GameDefaultData.FILE_NAME)!.DefaultPlacedBuildings.Any(b => b.DataId == building);

    private static bool IsDone(TutorialKeys step) => SaveManager.GetPersistentVariable("Tutorial", $"Finished_{(int)step}", false);
}
