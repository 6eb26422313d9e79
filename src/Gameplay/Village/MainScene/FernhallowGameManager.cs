/*
 * Gives the base class the managers to wait for, and offers the default village data.
 */
namespace Fernhallow;

/// <summary>Initialises the managers of the village one after another.</summary>
public sealed class FernhallowGameManager : GameManagerBase<FernhallowGameManager>
{
    /// <summary>
    /// Loaded on first access and then kept; a null result is loaded again.
    /// </summary>
    public GameDefaultData? DefaultGameData => field ??= Resources.Load<GameDefaultData>(GameDefaultData.FILE_NAME);

    public override IReadOnlyList<ManagerBase> ManagersToWait =>
        [MainSceneDataController.Instance, PlayerProfileManager.Instance, CharactersManager.Instance!, SnuvelDailyTaskManager.Instance];
}
