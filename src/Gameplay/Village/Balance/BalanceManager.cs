/*
 * Holds the balance data in a component that is found or created on demand. Instance and
 * BalanceReferencesData both load the data before they return, so callers need no set-up call, and
 * the getters below read through that property.
 */
namespace Fernhallow;

/// <summary>Loads the balance tables and gives access to them.</summary>
public sealed class BalanceManager : Component
{
    private BalanceReferencesData? _balanceReferencesData;

    public static BalanceManager Instance
    {
        get
        {
            var instance = Scenes.TheOrNew<BalanceManager>();
            instance.LoadBalanceReferencesDataIfNotLoaded();
            return instance;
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
    /// Safe to repeat: the right side of ??= runs only while the field is null, so later calls keep
    /// the same object.
    /// </summary>
    public void LoadBalanceReferencesDataIfNotLoaded() => _balanceReferencesData ??= BalanceReferencesData.LoadFromResources();

    public GeneralTimers GetGeneralTimers() => BalanceReferencesData.GeneralTimers;

    public LevelsData GetLevelsData() => BalanceReferencesData.LevelsData;

    public TaskBuildings GetTaskBuildingsData() => BalanceReferencesData.TaskBuildingsData;

    public RestStations GetRestStationsData() => BalanceReferencesData.RestStationsData;

    public CharactersBalance GetCharactersBalance() => BalanceReferencesData.CharactersBalance;
}
