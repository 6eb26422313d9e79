namespace Fernhallow.Core;

/// <summary>Tells a first play that was broken off from a village whose save has lost the note that it was finished.</summary>
internal static class FirstPlay
{
    /// <summary>The great tree, a workshop and a place to rest.</summary>
    private const int Buildings = 3;

    /// <summary>Its last step is done, or the village has more than the first play gives.</summary>
    internal static bool IsOver =>
        SaveManager.GetPersistentVariable("Tutorial", $"Finished_{(int)TutorialKeys.FinalMessage}", false)
        || (SaveManager.GetPersistentVariable<MainSceneDataEntity>("MainScene:MainSceneDataEntity") is { } village
            && (village.PlacedBuildingsSaveData.Count > Buildings
                || village.GridAreasSaveData.Count(static a => a.UnlockingState == UnlockingState.UNLOCKED) > 1));
}
