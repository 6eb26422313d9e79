/*
 * Gives access to the balance tables through one shared manager. Instance finds a manager in the
 * scenes or adds a new one, and loads the tables before returning it; the getters go through
 * BalanceReferencesData, which loads them too if needed.
 */
namespace Fernhallow.Village;

/// <summary>Hands out the balance tables.</summary>
public sealed class BalanceManager : Component
{
    private static readonly ResetAtRestart _reset = new(() => _instance = null);

    private static BalanceManager? _instance;

    private BalanceReferencesData? _balanceReferencesData;

    public static BalanceManager Instance
    {
        get
        {
            // Also true for a manager that was destroyed, not only for one that was never set.
            if (!_instance.Alive())
            {
                _instance = Scenes.Find<BalanceManager>();
                // The assignment inside the initialiser sets _instance before the object is added
                // to the scenes.
                if (_instance == null) Scenes.Add(new SceneObject(nameof(BalanceManager)) { Components = { (_instance = new BalanceManager()) } });
            }
            _instance.LoadBalanceReferencesDataIfNotLoaded();
            return _instance;
        }
    }

    public BalanceReferencesData BalanceReferencesData
    {
        get
        {
            LoadBalanceReferencesDataIfNotLoaded();
            return _balanceReferencesData!;
        }
    }

    /// <summary>
    /// Loads once for each manager; a new manager loads again.
    /// </summary>
    public void LoadBalanceReferencesDataIfNotLoaded() => _balanceReferencesData ??= BalanceReferencesData.LoadFromResources();

    public GeneralTimers GetGeneralTimers() => BalanceReferencesData.GeneralTimers;

    public LevelsData GetLevelsData() => BalanceReferencesData.LevelsData;

    public TaskBuildings GetTaskBuildingsData() => BalanceReferencesData.TaskBuildingsData;

    public RestStations GetRestStationsData() => BalanceReferencesData.RestStationsData;

    public CharactersBalance GetCharactersBalance() => BalanceReferencesData.CharactersBalance;

    /// <summary>
    /// An unknown id gives null instead of an exception.
    /// </summary>
    public DailyTasksBalance? GetDailyTaskBalance(string id) => BalanceReferencesData.DailyTasksBalanceDict.GetValueOrDefault(id);
}
