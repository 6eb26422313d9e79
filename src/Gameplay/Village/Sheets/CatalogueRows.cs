/*
 * Turns spreadsheet rows into typed objects. CatalogueContainer creates each row with its
 * parameterless constructor and calls SetValues, which finds a cell by its column title and stores
 * an empty string where the lookup gives null. The building sheets share the columns of one
 * abstract class, whose empty subclasses give each sheet a row type of its own.
 */
namespace Fernhallow;

/// <summary>Row of a spreadsheet that reads its own columns.</summary>
public interface ICatalogueRow
{
    /// <summary>
    /// Called on a new row before the container checks its key. An exception from here ends the
    /// container's SetData, which then keeps its old rows.
    /// </summary>
    void SetValues(CSVRowData row);
}

/// <summary>Spreadsheet row with the drawing of a character.</summary>
public sealed class CharactersCSVDataDefinition : ICatalogueRow
{
    public string id { get; private set; } = "";
    public string Route { get; private set; } = "";
    public string PSBFilename { get; private set; } = "";

    public void SetValues(CSVRowData row) =>
        (id, Route, PSBFilename) = (row.FirstValue("id") ?? "", row.FirstValue("Route") ?? "", row.FirstValue("PSB Filename") ?? "");
}

/// <summary>Spreadsheet row with the drawings of a building, and the animation of neighbours who work there.</summary>
public abstract class BuildingCSVDataDefinition : ICatalogueRow
{
    public string Id { get; private set; } = "";
    public string Route { get; private set; } = "";
    public string PSBFilename { get; private set; } = "";
    public string RequestIconFilename { get; private set; } = "";
    public string StoreIconFilename { get; private set; } = "";
    public string WorkAnimation { get; private set; } = "";
    public string WorkTool { get; private set; } = "";

    /// <summary>
    /// The texts are column titles, not property names: "Request Icon Filename", with spaces, fills
    /// RequestIconFilename.
    /// </summary>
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
