namespace Fernhallow;

/// <summary>
/// Buildings that unlock a feature, such as the clothes store. Neighbours ask for them. The numbers are those of
/// <see cref="CharacterState"/>.
/// </summary>
public enum EssentialTaskType
{
    None = -1,
    BuildClotheStore = 201,
    BuildDailyTasks = 202,
    BuildStylesStore = 203,
    BuildResourceUpgrade = 204,
}

/// <summary>Building that unlocks a feature, such as the clothes store, with the conditions under which neighbours ask for it.</summary>
public sealed class EssentialTaskData : DataAsset
{
    public string Id { get; init; } = "";
    public EssentialTaskType Type { get; init; } = EssentialTaskType.None;
    public int minBuildings { get; init; } = 3;
    public int minUnlockedAreas { get; init; } = 3;

    /// <summary>
    /// Cooldown in seconds before neighbours ask for the next building. It starts when the construction site of this one has been placed.
    /// </summary>
    public int coldownSeconds { get; init; } = 60;

    /// <summary>Construction site that the player places.</summary>
    public ConstructionBuildingData? constructionBuilding { get; init; }

    /// <summary>Dialogue in which a neighbour asks for the building.</summary>
    public TemplateReference initFlowchartPrefab { get; init; } = new("");

    /// <summary>Dialogue after the construction site has been placed.</summary>
    public TemplateReference endFlowchartPrefab { get; init; } = new("");
}

/// <summary>List of all buildings that unlock a feature, in the order in which neighbours ask for them.</summary>
public sealed class EssentialTasksData(EssentialTaskData[] tasks) : DataAsset
{
    public const string Path = "EssentialTasksData";

    public EssentialTaskData[] EssentialTasks => tasks;

    internal static EssentialTasksData Read() => new([.. TableFile.Read("essential-tasks").Select(static row => new EssentialTaskData
    {
        Id = row.Text("id"),
        Name = row.Text("id"),
        Type = TypeOf(row.Text("id")),
        minBuildings = row.Int("minBuildings"),
        minUnlockedAreas = row.Int("minUnlockedAreas"),
        coldownSeconds = row.Int("coldownSeconds"),
        constructionBuilding =
            AssetReferencesData.Instance?.IndexedAssetsById.GetValueOrDefault(row.Text("site")) as ConstructionBuildingData,
        initFlowchartPrefab = new TemplateReference($"{FlowchartFile.Folder}/{row.Text("id")}"),
        endFlowchartPrefab = new TemplateReference($"{FlowchartFile.Folder}/{row.Text("id")}.end"),
    })])
    { Name = Path };

    /// <summary>
    /// Returns the number with which the wish is saved in a neighbour's record. If <see cref="EssentialTaskType"/> has no entry for the id,
    /// the number is calculated from the id. So the id must never change.
    /// </summary>
    private static EssentialTaskType TypeOf(string id) => Enum.TryParse<EssentialTaskType>(id, out var known) ? known
        : (EssentialTaskType)id.Aggregate(1, static (number, letter) => (number * 31 + letter) % 1_000_003 + 1000);
}
