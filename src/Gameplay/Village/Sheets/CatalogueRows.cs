namespace Fernhallow;

/// <summary>A row of a catalogue sheet that knows its columns.</summary>
public interface ICatalogueRow
{
    void SetValues(CSVRowData row);
}

/// <summary>How a visitor is drawn.</summary>
public sealed class CharactersCSVDataDefinition : ICatalogueRow
{
    public string id { get; private set; } = "";
    public string Route { get; private set; } = "";
    public string PSBFilename { get; private set; } = "";

    public void SetValues(CSVRowData row) =>
        (id, Route, PSBFilename) = (row.FirstValue("id") ?? "", row.FirstValue("Route") ?? "", row.FirstValue("PSB Filename") ?? "");
}

/// <summary>How a building is drawn, and how visitors use it.</summary>
public abstract class BuildingCSVDataDefinition : ICatalogueRow
{
    public string Id { get; private set; } = "";
    public string Route { get; private set; } = "";
    public string PSBFilename { get; private set; } = "";
    public string RequestIconFilename { get; private set; } = "";
    public string StoreIconFilename { get; private set; } = "";
    public string WorkAnimation { get; private set; } = "";
    public string WorkTool { get; private set; } = "";

    public void SetValues(CSVRowData row)
    {
        (Id, Route, PSBFilename) = (row.FirstValue("Id") ?? "", row.FirstValue("Route") ?? "", row.FirstValue("PSB Filename") ?? "");
        (RequestIconFilename, StoreIconFilename) =
            (row.FirstValue("Request Icon Filename") ?? "", row.FirstValue("Store Icon Filename") ?? "");
        (WorkAnimation, WorkTool) = (row.FirstValue("Work Animation") ?? "", row.FirstValue("Work Tool") ?? "");
    }
}

public sealed class TaskBuildingsCSVDataDefinition : BuildingCSVDataDefinition;

public sealed class RestStationsCSVDataDefinition : BuildingCSVDataDefinition;

public sealed class SpecialBuildingsCSVDataDefinition : BuildingCSVDataDefinition;

public sealed class EssentialBuildingsCSVDataDefinition : BuildingCSVDataDefinition;
