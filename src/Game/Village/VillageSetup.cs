namespace Fernhallow.Village;

/// <summary>Makes known what the village is drawn and moved with. It belongs to the start of the process.</summary>
public static class VillageSetup
{
    public static void Register()
    {
        SceneryLayers.Define();
        AnimationMachine.Register(Path.Combine(AppContext.BaseDirectory, "content", "animations"));
        Resources.Register(BalanceReferencesData.Path, BalanceReferencesData.Read);
        Resources.Register(CSVContainersData.Path, static () => new CSVContainersData { Name = CSVContainersData.Path });
        BuildingCatalogue.Register();
    }
}
