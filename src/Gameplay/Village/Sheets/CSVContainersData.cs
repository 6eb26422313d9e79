namespace Fernhallow;

/// <summary>
/// The catalogue sheets of buildings and visitors, for tools that make assets of them. Authors fetch them with the command "sheet" of the
/// developers' console, and they are kept in content/sheets. The running game reads none.
/// </summary>
public sealed class CSVContainersData : DataAsset
{
    public const string Path = "CSVContainersData";

    private static readonly ResetAtRestart _reset = new(() => _filled = null);

    private static CSVContainersData? _filled;

    /// <summary>Where the service of the spreadsheets lives, without a slash at the end.</summary>
    public string ServiceAddress { get; set; } = "";

    public TaskBuildingsCSVDataContainer TaskBuildingsCSVDataContainer { get; } = new();
    public RestStationsCSVDataContainer RestStationsCSVDataContainer { get; } = new();
    public SpecialBuildingsCSVDataContainer SpecialBuildingsCSVDataContainer { get; } = new();
    public EssentialBuildingsCSVDataContainer EssentialBuildingsCSVDataContainer { get; } = new();
    public CharactersCSVDataContainer CharactersCSVDataContainer { get; } = new();

    public CSVLoader TaskBuildingsCSVLoader { get; set; } = new();
    public CSVLoader RestStationsCSVLoader { get; set; } = new();
    public CSVLoader SpecialBuildingsCSVLoader { get; set; } = new();
    public CSVLoader EssentialBuildingsCSVLoader { get; set; } = new();
    public CSVLoader CharactersCSVLoader { get; set; } = new();

    internal IReadOnlyList<CSVLoader> Loaders =>
        [TaskBuildingsCSVLoader, RestStationsCSVLoader, SpecialBuildingsCSVLoader, EssentialBuildingsCSVLoader, CharactersCSVLoader];

    /// <summary>With the rows of every page that was kept.</summary>
    public static CSVContainersData LoadFromResources() => _filled ??= Fill(Resources.Load<CSVContainersData>(Path)!);

    /// <summary>Where a page is kept.</summary>
    internal static string FileOf(CSVLoader loader, string content) =>
        System.IO.Path.Combine(content, "sheets", loader.csvDataFileName + ".csv");

    private static CSVContainersData Fill(CSVContainersData data)
    {
        CSVDataContainer[] containers =
        [
            data.TaskBuildingsCSVDataContainer, data.RestStationsCSVDataContainer, data.SpecialBuildingsCSVDataContainer,
            data.EssentialBuildingsCSVDataContainer, data.CharactersCSVDataContainer,
        ];
        foreach (var (loader, container) in data.Loaders.Zip(containers))
        {
            loader.csvDataContainer = container;
            var file = FileOf(loader, GameContent.Folder);
            if (!File.Exists(file)) continue;
            loader.Read(File.ReadAllText(file));
            loader.GenerateData();
        }
        return data;
    }
}

/// <summary>The rows of one sheet by their key.</summary>
public abstract class CatalogueContainer<TRow> : CSVDataContainer where TRow : ICatalogueRow, new()
{
    public SerializableDictionary<string, TRow> Data { get; private set; } = [];

    public TRow this[string key] => Data[key];

    /// <summary>A row without a key, or with one that is there already, is an error and keeps the old rows.</summary>
    public override void SetData(CSVData csvData)
    {
        var rows = new SerializableDictionary<string, TRow>();
        foreach (var row in csvData.rows)
        {
            var read = new TRow();
            read.SetValues(row);
            var key = (csvData.key == null ? null : row.FirstValue(csvData.key))
                ?? throw new FormatException("The sheet has no key column.");
            if (!rows.TryAdd(key, read)) throw new FormatException($"Line {row.Line}: there is another \"{key}\".");
        }
        Data = rows;
    }
}

public sealed class TaskBuildingsCSVDataContainer : CatalogueContainer<TaskBuildingsCSVDataDefinition>;

public sealed class RestStationsCSVDataContainer : CatalogueContainer<RestStationsCSVDataDefinition>;

public sealed class SpecialBuildingsCSVDataContainer : CatalogueContainer<SpecialBuildingsCSVDataDefinition>;

public sealed class EssentialBuildingsCSVDataContainer : CatalogueContainer<EssentialBuildingsCSVDataDefinition>;

public sealed class CharactersCSVDataContainer : CatalogueContainer<CharactersCSVDataDefinition>;
