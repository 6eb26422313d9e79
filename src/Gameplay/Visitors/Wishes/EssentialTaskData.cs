namespace Fernhallow;

/// <summary>The buildings that neighbours ask for. The numbers are those of <see cref="CharacterState"/>.</summary>
public enum EssentialTaskType
{
    None = -1,
    BuildClotheStore = 201,
    BuildDailyTasks = 202,
    BuildStylesStore = 203,
    BuildResourceUpgrade = 204,
}

/// <summary>One feature building, and from when on it is asked for.</summary>
public sealed class EssentialTaskData : DataAsset
{
    public string Id { get; init; } = "";
    public EssentialTaskType Type { get; init; } = EssentialTaskType.None;
    public int minBuildings { get; init; } = 3;
    public int minUnlockedAreas { get; init; } = 3;

    /// <summary>Pause before the next one, once this one's site stands.</summary>
    public int coldownSeconds { get; init; } = 60;

    /// <summary>The site that the player places.</summary>
    public ConstructionBuildingData? constructionBuilding { get; init; }

    /// <summary>The dialogue in which it is asked for.</summary>
    public TemplateReference initFlowchartPrefab { get; init; } = new("");

    /// <summary>The dialogue when the site stands.</summary>
    public TemplateReference endFlowchartPrefab { get; init; } = new("");
}

/// <summary>All of them, in the order in which they are asked for.</summary>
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

    /// <summary>Neighbours are saved with the number of their wish. One without a name above gets its own from its id, which therefore
    /// never changes.</summary>
    private static EssentialTaskType TypeOf(string id) => Enum.TryParse<EssentialTaskType>(id, out var known) ? known
        : (EssentialTaskType)id.Aggregate(1, static (number, letter) => (number * 31 + letter) % 1_000_003 + 1000);
}
