namespace Fernhallow.Village;

/// <summary>The catalogue sheets of buildings and visitors, for tools that make assets of them. The running game reads none.</summary>
public sealed class CSVContainersData : DataAsset
{
    public const string Path = "CSVContainersData";

    public TaskBuildingsCSVDataContainer TaskBuildingsCSVDataContainer { get; } = new();
    public RestStationsCSVDataContainer RestStationsCSVDataContainer { get; } = new();
    public SpecialBuildingsCSVDataContainer SpecialBuildingsCSVDataContainer { get; } = new();
    public EssentialBuildingsCSVDataContainer EssentialBuildingsCSVDataContainer { get; } = new();
    public CharactersCSVDataContainer CharactersCSVDataContainer { get; } = new();

    public static CSVContainersData LoadFromResources() => Resources.Load<CSVContainersData>(Path)!;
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
            var key = csvData.key == null ? null : row.First(csvData.key);
            rows.Add(key ?? throw new FormatException("The sheet has no key column."), read);
        }
        Data = rows;
    }
}

public sealed class TaskBuildingsCSVDataContainer : CatalogueContainer<TaskBuildingsCSVDataDefinition>;

public sealed class RestStationsCSVDataContainer : CatalogueContainer<RestStationsCSVDataDefinition>;

public sealed class SpecialBuildingsCSVDataContainer : CatalogueContainer<SpecialBuildingsCSVDataDefinition>;

public sealed class EssentialBuildingsCSVDataContainer : CatalogueContainer<EssentialBuildingsCSVDataDefinition>;

public sealed class CharactersCSVDataContainer : CatalogueContainer<CharactersCSVDataDefinition>;
