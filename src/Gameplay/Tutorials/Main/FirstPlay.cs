namespace Fernhallow;

/// <summary>Whether the first play is over, also where the save has lost the note of it.</summary>
internal static class FirstPlay
{
    /// <summary>What the player is shown, in this order.</summary>
    internal static readonly TutorialKeys[] Steps =
    [
        TutorialKeys.InitialCinematic, TutorialKeys.CleanVado, TutorialKeys.BuyTaskBuilding, TutorialKeys.ClaimNewCharacter,
        TutorialKeys.NewCharacterRequest, TutorialKeys.ClaimResourceCoins, TutorialKeys.ForestDialog, TutorialKeys.BuyRestingBuilding,
        TutorialKeys.CharacterRestingRequest, TutorialKeys.RestRewardDialogue, TutorialKeys.ClaimTreeAcorns, TutorialKeys.FinalMessage,
    ];

    /// <summary>A workshop and a place to rest.</summary>
    private const int Buildings = 2;

    private static readonly ResetAtRestart _reset = new(static () => HasBegunAnew = false);

    /// <summary>This start has forgotten a story that the player knows.</summary>
    internal static bool HasBegunAnew { get; set; }

    /// <summary>What the save notes at its end.</summary>
    internal static bool IsFinished
    {
        get => SaveManager.GetPersistentVariable("Tutorial", "hasFinishedTutorial", false);
        set => SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", value);
    }

    /// <summary>The player has heard how the story begins.</summary>
    internal static bool IsStoryTold => IsDone(TutorialKeys.InitialCinematic);

    /// <summary>Its last step is done, or the village has more than the first play gives.</summary>
    internal static bool MustBeFinished =>
        IsDone(TutorialKeys.FinalMessage)
        || (SaveManager.GetPersistentVariable<MainSceneDataEntity>(MainSceneDataController.RecordId) is { } village
            && (village.PlacedBuildingsSaveData.Count(static b => !IsInitialBuilding(b.DataId)) > Buildings
                || village.GridAreasSaveData.Count(static a => a.UnlockingState == UnlockingState.UNLOCKED) > 1));

    /// <summary>Such a building stood there before the player did anything.</summary>
    private static bool IsInitialBuilding(string building) =>
        Resources.Load<GameDefaultData>(GameDefaultData.FILE_NAME)!.DefaultPlacedBuildings.Any(b => b.DataId == building);

    private static bool IsDone(TutorialKeys step) => SaveManager.GetPersistentVariable("Tutorial", $"Finished_{(int)step}", false);
}
