namespace Fernhallow.Village;

/// <summary>
/// The floor of the village: grass everywhere, patches on it, then paths and plots whose cells melt together, because all rims
/// are drawn before all fillings. Its object stands on the grid's origin.
/// </summary>
public sealed class Ground : Component
{
    private readonly HashSet<(int X, int Y)> _grass = [];
    private readonly HashSet<(int X, int Y)> _paths = [];
    private readonly HashSet<(int X, int Y)> _plots = [];
    private readonly List<(string Drawing, Vector2 At, bool FlipX)> _patches = [];
    private readonly TileLayer[] _layers = [.. Enumerable.Range(0, 6).Select(order => new TileLayer { SortingLayer = SceneryLayers.Ground, Order = order })];

    public Ground Grass(IEnumerable<(int X, int Y)> cells) => Add(_grass, cells);

    public Ground Path(IEnumerable<(int X, int Y)> cells) => Add(_paths, cells);

    public Ground Plot(IEnumerable<(int X, int Y)> cells) => Add(_plots, cells);

    public bool IsPath((int X, int Y) cell) => _paths.Contains(cell);

    public bool IsPlot((int X, int Y) cell) => _plots.Contains(cell);

    /// <summary>Lays a flat drawing on the grass, such as a pond or a flowery patch.</summary>
    public Ground Patch(string drawing, Vector2 at, bool flipX = false)
    {
        _patches.Add((drawing, at, flipX));
        return this;
    }

    /// <summary>Draws anew what was added since the ground woke up.</summary>
    public void Paint()
    {
        foreach (var layer in _layers) layer.Clear();
        var (grass, patches, pathRims, paths, plotRims, plots) = (_layers[0], _layers[1], _layers[2], _layers[3], _layers[4], _layers[5]);
        Lay(grass, _grass, "tile-grass", "ground", mirrored: true);
        foreach (var (drawing, at, flip) in _patches) patches.Add(Pictures.Get(drawing), at, flip);
        Lay(pathRims, _paths, "tile-path", "pass-1-rim", mirrored: false);
        Lay(paths, _paths, "tile-path", "pass-2-fill", mirrored: false);
        Lay(plotRims, _plots, "tile-plot", "pass-1-rim", mirrored: false);
        Lay(plots, _plots, "tile-plot", "pass-2-fill", mirrored: false);
    }

    protected override void OnCreated()
    {
        Owner.Components.Add(new SortingGroup { SortingLayer = SceneryLayers.Ground, Still = true });
        foreach (var layer in _layers) Owner.Components.Add(layer);
        Paint();
    }

    /// <summary>The same for the same cell, and without a pattern that the eye would find.</summary>
    internal static uint Hash(int x, int y)
    {
        var hash = (uint)(x * 374761393 + y * 668265263);
        hash = (hash ^ (hash >> 13)) * 1274126177;
        return hash ^ (hash >> 16);
    }

    private static void Lay(TileLayer layer, HashSet<(int X, int Y)> cells, string drawing, string part, bool mirrored)
    {
        Picture[] variants = [Pictures.Get($"{drawing}-a/{part}"), Pictures.Get($"{drawing}-b/{part}")];
        foreach (var (x, y) in cells)
        {
            var hash = Hash(x, y);
            layer.Add(variants[hash & 1], IsoGrid.Center(x, y), flipX: mirrored && (hash & 2) != 0);
        }
    }

    private Ground Add(HashSet<(int X, int Y)> to, IEnumerable<(int X, int Y)> cells)
    {
        to.UnionWith(cells);
        return this;
    }
}
