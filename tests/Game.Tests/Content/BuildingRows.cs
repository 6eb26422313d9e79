/*
 * Compares the table of buildings with the balance tables, the characters and the constants in
 * BuildingIds. Each comparison builds a set of ids and reports what is missing from it, at the row
 * that needs the id or, for a constant, at the table as a whole.
 */
namespace Fernhallow.Tests;

/// <summary>Checks that every building has a row with its prices and times, and that every neighbour belongs to a building.</summary>
public sealed class BuildingRows : IContentCheck
{
    private static readonly (string Kind, string Balance)[] _balances =
        [("Task", "task-buildings"), ("Rest", "rest-stations"), ("Special", "special-buildings"), ("Essential", "essential-buildings")];

    public IEnumerable<string> FindErrors()
    {
        foreach (var row in TableFile.Read("buildings"))
        {
            // For a kind that isn't listed, Find returns a default tuple whose Balance is null, so
            // such a building needs no balance row.
            var balance = Array.Find(_balances, b => b.Kind == row.Text("kind")).Balance;
            if (balance != null && !Ids(balance).Contains(row.Text("id")))
                yield return $"{row.SourceLocation}: {balance}.csv lacks \"{row.Text("id")}\"";
        }
        var guests = TableFile.Read("buildings").Select(static r => r.Text("character")).ToHashSet();
        foreach (var neighbour in TableFile.Read("characters").Where(n => !guests.Contains(n.Text("id"))))
            yield return $"{neighbour.SourceLocation}: no building in buildings.csv brings {neighbour.Text("id")}";
        // Works in one direction only: a building without a constant is no error.
        foreach (var id in typeof(BuildingIds).GetFields().Select(static f => (string)f.GetRawConstantValue()!).Except(Ids("buildings")))
            yield return $"buildings.csv lacks \"{id}\", which the code uses";
    }

    private static HashSet<string> Ids(string table) => [.. TableFile.Read(table).Select(static r => r.Text("id"))];
}
