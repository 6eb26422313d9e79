using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Reads the drawn map of the village. Its first line tells the lowest x and y, then come lines "area ID X Y WIDTH HEIGHT" in the order
/// in which the areas open, with X Y WIDTH HEIGHT of a second block for an area with a corner, then the map itself, the top row first:
/// # plot, = path, . grass, T ground under the great tree, blank nothing.
/// </summary>
public sealed class GridMap
{
    private static readonly Dictionary<char, string> _names = new() { ['#'] = "plot", ['='] = "path", ['.'] = "grass", ['T'] = "tree" };

    private readonly Dictionary<Vector3Int, string> _cells = [];

    private GridMap() { }

    public List<(string Id, GridTile[] Tiles)> Areas { get; } = [];

    public IEnumerable<Vector3Int> Plots => _cells.Where(static c => c.Value == "plot").Select(static c => c.Key);

    /// <summary>Where the ground is drawn as a path. Everybody walks on the grass, too.</summary>
    public IEnumerable<Vector3Int> Paths => _cells.Where(static c => c.Value == "path").Select(static c => c.Key);

    public IEnumerable<Vector3Int> Cells => _cells.Keys;

    public bool IsPath(Vector3Int cell) => _cells.GetValueOrDefault(cell) == "path";

    /// <exception cref="FormatException">With file and line.</exception>
    public static GridMap Read(string file)
    {
        var map = new GridMap();
        var lines = ContentFile.ReadLines(file);
        var areas = new List<(string Id, int[][] Boxes)>();
        var (origin, at) = (new Vector3Int(0, 0), 0);
        for (; at < lines.Length && lines[at].Length > 0; at++)
        {
            var words = lines[at].Split(' ');
            try
            {
                if (words[0] == "origin") origin = new Vector3Int(ParseNumber(words[1]), ParseNumber(words[2]));
                else if (words[0] == "area") areas.Add((words[1], [.. words.Skip(2).Select(ParseNumber).Chunk(4)]));
                else throw new FormatException($"unknown word {words[0]}");
            }
            catch (Exception fault) when (fault is FormatException or IndexOutOfRangeException)
            {
                throw new FormatException($"{SourceFile.Of(file)}({at + 1}): {fault.Message}", fault);
            }
        }
        var rows = lines[(at + 1)..];
        for (var row = 0; row < rows.Length; row++)
        {
            for (var x = 0; x < rows[row].Length; x++)
            {
                if (rows[row][x] == ' ') continue;
                if (!_names.TryGetValue(rows[row][x], out var name))
                    throw new FormatException($"{SourceFile.Of(file)}({at + row + 2}): unknown ground '{rows[row][x]}'");
                map._cells.Add(origin + new Vector3Int(x, rows.Length - 1 - row), name);
            }
        }
        foreach (var (id, boxes) in areas)
        {
            var painted = map._cells.Where(c => boxes.Any(b => Contains(b, c.Key))).ToDictionary();
            if (painted.Count == 0) throw new FormatException($"{SourceFile.Of(file)}: area {id} has no cells");
            map.Areas.Add((id, new GridBuilderForTilemap2D { MyTilemap = painted }.BuildTiles()));
        }
        return map;
    }

    private static bool Contains(int[] box, Vector3Int cell) =>
        cell.x >= box[0] && cell.x < box[0] + box[2] && cell.y >= box[1] && cell.y < box[1] + box[3];

    private static int ParseNumber(string text) => int.Parse(text, CultureInfo.InvariantCulture);
}
