using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Reads the map of the village from a text file. The file begins with "origin X Y", the lowest coordinates. One line "area ID X Y WIDTH
/// HEIGHT" follows for each area, in the order in which the areas are unlocked; an L-shaped area has a second "X Y WIDTH HEIGHT". After an
/// empty line comes the map, top row first: # plot, = path, . grass, T ground under the great tree, blank for no cell.
/// </summary>
public sealed class GridMap
{
    private static readonly Dictionary<char, string> _names = new() { ['#'] = "plot", ['='] = "path", ['.'] = "grass", ['T'] = "tree" };

    private readonly Dictionary<Vector3Int, string> _cells = [];

    private GridMap() { }

    public List<(string Id, GridTile[] Tiles)> Areas { get; } = [];

    public IEnumerable<Vector3Int> Plots => _cells.Where(static c => c.Value == "plot").Select(static c => c.Key);

    /// <summary>Cells on which a path is drawn. Neighbours also walk on grass.</summary>
    public IEnumerable<Vector3Int> Paths => _cells.Where(static c => c.Value == "path").Select(static c => c.Key);

    public IEnumerable<Vector3Int> Cells => _cells.Keys;

    public bool IsPath(Vector3Int cell) => _cells.GetValueOrDefault(cell) == "path";

    /// <exception cref="FormatException">The file is invalid. The message names the file and the line.</exception>
    public static GridMap Read(string file)
    {
        var map = new GridMap();
        var lines = ContentFile.ReadLines(file);
        var areas = new List<(string Id, int[][] Rectangles)>();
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
            catch (Exception exception) when (exception is FormatException or IndexOutOfRangeException)
            {
                throw new FormatException($"{SourceFile.Of(file)}({at + 1}): {exception.Message}", exception);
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
        foreach (var (id, rectangles) in areas)
        {
            var painted = map._cells.Where(c => rectangles.Any(b => Contains(b, c.Key))).ToDictionary();
            if (painted.Count == 0) throw new FormatException($"{SourceFile.Of(file)}: area {id} has no cells");
            map.Areas.Add((id, new GridBuilderForTilemap2D { MyTilemap = painted }.BuildTiles()));
        }
        return map;
    }

    private static bool Contains(int[] rectangle, Vector3Int cell) =>
        cell.x >= rectangle[0] && cell.x < rectangle[0] + rectangle[2] && cell.y >= rectangle[1] && cell.y < rectangle[1] + rectangle[3];

    private static int ParseNumber(string text) => int.Parse(text, CultureInfo.InvariantCulture);
}
