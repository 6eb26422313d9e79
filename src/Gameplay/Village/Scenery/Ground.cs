namespace Fernhallow;

/// <summary>
/// Ground of the village: grass, flat drawings on the grass, and paths. The rims of all path cells are drawn before their fillings, so that
/// the cells merge into one path. Grass grows over the edges of the paths. The object stands at the origin of the grid.
/// </summary>
public sealed class Ground : Component
{
    /// <summary>Colour of the grass, for backgrounds of small scenes.</summary>
    public static Color Green { get; } = Color.Hex("#9CC963");

    /// <summary>
    /// Additional light on grass at dusk. In the red light of the world alone, grass would look olive. Paths look better without it.
    /// </summary>
    private static readonly Color _evening = Color.Hex("#C8FFFF");

    private readonly HashSet<(int X, int Y)> _grass = [];
    private readonly HashSet<(int X, int Y)> _paths = [];
    private readonly List<(string Drawing, Vector2 At, bool FlipX)> _patches = [];
    private readonly TileLayer[] _layers = [
        .. Enumerable.Range(0, 5).Select(order => new TileLayer { SortingLayer = SceneryLayers.Ground, Order = order })];

    public Ground Grass(IEnumerable<(int X, int Y)> cells) => Add(_grass, cells);

    public Ground Path(IEnumerable<(int X, int Y)> cells) => Add(_paths, cells);

    /// <summary>Adds a flat drawing on the grass, such as a pond or a patch of flowers.</summary>
    public Ground Patch(string drawing, Vector2 at, bool flipX = false)
    {
        _patches.Add((drawing, at, flipX));
        return this;
    }

    /// <summary>Keeps the grass green at dusk, in closed areas as well.</summary>
    /// <param name="dusk">0 by day and at night, 1 at dusk.</param>
    public void StayGreen(float dusk)
    {
        var grass = Color.Mix(Color.White, _evening, dusk);
        foreach (var layer in Owner.GetBelow<TileLayer>())
        {
            if (_layers[2..4].Contains(layer)) continue; // the layers of the paths keep their colour
            var tint = grass with { A = layer.Opacity };
            if (layer.Tint != tint) layer.Tint = tint;
        }
    }

    /// <summary>Draws the whole ground again, including everything that was added after the object was created.</summary>
    public void Paint()
    {
        foreach (var layer in _layers) layer.Clear();
        var (grass, patches, pathRims, paths, edges) = (_layers[0], _layers[1], _layers[2], _layers[3], _layers[4]);
        AddTiles(grass, _grass, "tile-grass", "ground", mirrored: true);
        foreach (var (drawing, at, flip) in _patches) patches.Add(Sprites.Get(drawing), at, flip);
        AddTiles(pathRims, _paths, "tile-path", "pass-1-rim", mirrored: false);
        AddTiles(paths, _paths, "tile-path", "pass-2-fill", mirrored: false);
        foreach (var path in _paths) Overgrow(edges, path);
    }

    protected override void OnCreated()
    {
        Owner.Components.Add(new SortingGroup { SortingLayer = SceneryLayers.Ground, IsStatic = true });
        foreach (var layer in _layers) Owner.Components.Add(layer);
        Paint();
    }

    /// <summary>
    /// Returns a pseudo-random number for a cell. The same cell always gives the same number, and neighbouring cells show no pattern.
    /// </summary>
    internal static uint Hash(int x, int y)
    {
        var hash = (uint)(x * 374761393 + y * 668265263);
        hash = (hash ^ (hash >> 13)) * 1274126177;
        return hash ^ (hash >> 16);
    }

    private static void AddTiles(TileLayer layer, HashSet<(int X, int Y)> cells, string drawing, string part, bool mirrored)
    {
        Sprite[] variants = [.. "abcd".Select(v => Sprites.Find($"{drawing}-{v}/{part}")).OfType<Sprite>()];
        foreach (var (x, y) in cells)
        {
            var hash = Hash(x, y);
            layer.Add(variants[hash % variants.Length], IsoGrid.Center(x, y), flipX: mirrored && (hash & 2) != 0);
        }
    }

    /// <summary>
    /// Draws grass over each side of a cell where a path ends. There are drawings for two sides, and the other two are mirrored.
    /// </summary>
    private void Overgrow(TileLayer edges, (int X, int Y) path)
    {
        (int X, int Y, string Side, bool FlipX)[] sides = [
            (1, 0, "far", false), (0, 1, "far", true), (-1, 0, "near", false), (0, -1, "near", true)];
        foreach (var (x, y, side, flipX) in sides)
        {
            if (_paths.Contains((path.X + x, path.Y + y))) continue;
            var variant = Hash(path.X * 2 + x, path.Y * 2 + y) % 3 == 0 ? "b" : "a";
            edges.Add(Sprites.Get($"tile-edge-{side}-{variant}"), IsoGrid.Center(path.X, path.Y), flipX);
        }
    }

    private Ground Add(HashSet<(int X, int Y)> to, IEnumerable<(int X, int Y)> cells)
    {
        to.UnionWith(cells);
        return this;
    }
}
