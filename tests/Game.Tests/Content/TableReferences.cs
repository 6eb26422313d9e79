/*
 * Follows names from one table to another, and from tables to windows, dialogues and constants in
 * the code. FindErrors-style results are yielded one by one: first the plain references between
 * tables, then the window and balance table of each building, then the dialogues of essential
 * tasks, and finally the ids in BuildingIds. Ids supplies the known ids of a table for these
 * comparisons.
 */
namespace Fernhallow.Tests;

/// <summary>What one table names, another one has; and every building has its prices and times.</summary>
public sealed class TableReferences : IContentCheck
{
    /// <summary>
    /// Each entry means that a value in Column of Table must be an id in Target. A new reference
    /// between tables needs only another entry here.
    /// </summary>
    private static readonly (string Table, string Column, string Target)[] _references =
    [
        ("buildings", "resource", "resources"), ("buildings", "character", "characters"),
        ("buildings", "needed", "buildings"), ("buildings", "constructs", "buildings"),
        ("task-buildings", "id", "buildings"), ("rest-stations", "id", "buildings"),
        ("special-buildings", "id", "buildings"), ("essential-buildings", "id", "buildings"),
        ("essential-tasks", "site", "buildings"), ("area-finds", "area", "area-prices"),
    ];

    /// <summary>
    /// Connects the kind of a building with the table that must have a line for its id.
    /// </summary>
    private static readonly (string Kind, string Balance)[] _balances =
        [("Task", "task-buildings"), ("Rest", "rest-stations"), ("Special", "special-buildings"), ("Essential", "essential-buildings")];

    public IEnumerable<string> Faults()
    {
        foreach (var (table, column, target) in _references)
        {
            var known = Ids(target);
            foreach (var row in TableFile.Read(table))
            {
                // An empty cell refers to nothing and is no error.
                if (row.Text(column) is { Length: > 0 } id && !known.Contains(id))
                    yield return $"{row.Place}: {target}.csv has no \"{id}\"";
            }
        }
        // The known windows are the texts that the code passes to Ui.Hold.
        var windows = CodeText.All.Where(static t => t is { Type: nameof(Ui), Member: nameof(Ui.Hold) }).Select(static t => t.Text).ToHashSet();
        foreach (var row in TableFile.Read("buildings"))
        {
            if (row.Text("window") is { Length: > 0 } window && !windows.Contains(window))
                yield return $"{row.Place}: there is no window \"{window}\"";
            // For a kind that isn't in the list, Find returns a default tuple whose Balance is
            // null, so the building needs no line in another table.
            var balance = Array.Find(_balances, b => b.Kind == row.Text("kind")).Balance;
            if (balance != null && !Ids(balance).Contains(row.Text("id")))
                yield return $"{row.Place}: {balance}.csv lacks \"{row.Text("id")}\"";
        }
        foreach (var wish in TableFile.Read("essential-tasks"))
        {
            // A task needs three dialogues: one with its id, one with ".end" added to the id, and
            // one named after its site.
            foreach (var talk in (string[])[wish.Text("id"), wish.Text("id") + ".end", wish.Text("site")])
            {
                if (Resources.Load<Template>($"{FlowchartFile.Folder}/{talk}") == null)
                    yield return $"{wish.Place}: there is no dialogue {talk}.json";
            }
        }
        // GetRawConstantValue works only for constants, so each public field of BuildingIds must
        // be a const string.
        foreach (var named in typeof(BuildingIds).GetFields().Select(static f => (string)f.GetRawConstantValue()!).Except(Ids("buildings")))
            yield return $"buildings.csv lacks \"{named}\", which the code asks for";
    }

    private static HashSet<string> Ids(string table) => [.. TableFile.Read(table).Select(static r => r.Text("id"))];
}
