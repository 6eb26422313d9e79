namespace Fernhallow;

/// <summary>
/// Spreadsheets about buildings and characters, for tools that create assets from them. Developers download the sheets with the console
/// command "sheet", and they are saved in content/sheets. The running game doesn't use them.
/// </summary>
public sealed class CSVContainersData : DataAsset
{
    public const string Path = "CSVContainersData";

    private static readonly ResetAtRestart _reset = new(() => _filled = null);

    private static CSVContainersData? _filled;

    /// <summary>Address of the spreadsheet service, without a slash at the end.</summary>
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

    /// <summary>Returns the spreadsheets with the rows of all saved files.</summary>
    public static CSVContainersData LoadFromResources() => _filled ??= Fill(Resources.Load<CSVContainersData>(Path)!);

    /// <summary>Returns the path of a saved sheet.</summary>
    /// <param name="content">Path of the game's content folder.</param>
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

/// <summary>Rows of one sheet, by their key.</summary>
public abstract class CatalogueContainer<TRow> : CSVDataContainer where TRow : ICatalogueRow, new()
{
    public SerializableDictionary<string, TRow> Data { get; private set; } = [];

    public TRow this[string key] => Data[key];

    /// <summary>
    /// Replaces all rows. If a row has no key, or a key that exists already, the method throws a <see cref="FormatException"/> and keeps
    /// the old rows.
    /// </summary>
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
