namespace Fernhallow;

/// <summary>
/// Kind of plant or stone that a <see cref="Grid_PrefabSpawner"/> places on the map. Each kind has its own random points.
/// </summary>
/// <param name="spawnRatio">Share of these points at which an object is placed, from 0 to 1.</param>
public sealed record Grid_Prefab(string nameTemplate, Template template, float spawnRatio = 0.5f);

/// <summary>Places plants and stones at random points in a part of the map. They are only decoration.</summary>
public sealed class Grid_PrefabSpawner : Component
{
    public const float POINTS_PER_UNIT_AREA = 2;
    public const float MIN_POINTS_DISTANCE = 0.7f;

    private readonly List<SceneObject> _spawnedList = [];

    /// <summary>Seed of the random points. Another seed gives other points.</summary>
    public int Seed { get; init; }

    /// <summary>Corners of the polygon in which objects are placed.</summary>
    public IReadOnlyList<Vector2> PolygonCollider { get; init; } = [];

    /// <summary>Corners of a hole in the polygon that stays empty.</summary>
    public IReadOnlyList<Vector2> ExclusionCollider { get; init; } = [];

    /// <summary>Share of the random points at which an object is placed, from 0 to 1.</summary>
    public float FillRatio { get; init; } = 0.5f;
    public IReadOnlyList<Grid_Prefab> Prefabs { get; init; } = [];
    public IReadOnlyList<Vector2> RandomPoints { get; set; } = [];

    public SceneObject SpawnedContainer
    {
        get
        {
            if (field == null) Owner.Children.Add(field = new SceneObject("SpawnedContainer"));
            return field;
        }
        set;
    }

    public IReadOnlyList<SceneObject> SpawnedList => _spawnedList;

    /// <summary>Chooses the random points. The same seed always gives the same points.</summary>
    /// <param name="fits">Returns whether an object may lie at a point. Null allows every point.</param>
    public Grid_PrefabSpawner ScatterPoints(Func<Vector2, bool>? fits = null)
    {
        const int TriesEach = 12;
        var (source, points) = (new Random(Seed), new List<Vector2>());
        var wanted = (int)(_CalculatePolygonArea(PolygonCollider) * POINTS_PER_UNIT_AREA);
        for (var tries = wanted * TriesEach; tries > 0 && points.Count < wanted; tries--)
        {
            var point = _GetRandomPointInPolygon(PolygonCollider, ExclusionCollider, source);
            if ((fits?.Invoke(point) ?? true) && !points.Exists(p => Vector2.Distance(p, point) < MIN_POINTS_DISTANCE)) points.Add(point);
        }
        RandomPoints = points;
        return this;
    }

    public void GeneratePrefabs()
    {
        if (RandomPoints.Count == 0)
        {
            Log.Error("RandomPoints array is empty. Please generate random points first.");
            return;
        }
        DespawnAll();
        var perEntry = Prefabs.Count == 0 ? 0 : (int)(FillRatio * RandomPoints.Count) / Prefabs.Count;
        for (var i = 0; i < Prefabs.Count; i++)
        {
            var (_, template, ratio) = Prefabs[i];
            for (var at = i * perEntry; at < i * perEntry + (int)(ratio * perEntry); at++)
            {
                var spawned = SimplePool.Spawn(template, RandomPoints[at], 0);
                spawned.Name = template.Name;
                spawned.SetParent(SpawnedContainer, keepWorld: true);
                spawned.Transform.WorldDepth = RandomPoints[at].Y;
                _spawnedList.Add(spawned);
            }
        }
    }

    public void DespawnAll()
    {
        foreach (var spawned in _spawnedList)
        {
            if (spawned.Alive()) SimplePool.Despawn(spawned);
        }
        _spawnedList.Clear();
    }

    protected override void OnEnabled() => GeneratePrefabs();

    protected override void OnDisabled() => DespawnAll();

    internal static Vector2 _GetRandomPointInPolygon(
        IReadOnlyList<Vector2> polygonCollider, IReadOnlyList<Vector2> exclusionCollider, Random source)
    {
        if (polygonCollider.Count == 0)
        {
            Log.Error("The polygon has no paths");
            return Vector2.Zero;
        }
        var (least, most) = (polygonCollider.Aggregate(Vector2.Min), polygonCollider.Aggregate(Vector2.Max));
        while (true)
        {
            var x = least.X + (most.X - least.X) * source.NextSingle();
            var point = new Vector2(x, least.Y + (most.Y - least.Y) * source.NextSingle());
            if (_IsPointInPolygon(point, polygonCollider) && !_IsPointInPolygon(point, exclusionCollider)) return point;
        }
    }

    internal static bool _IsPointInPolygon(Vector2 point, IReadOnlyList<Vector2> polygonVertices)
    {
        var inside = false;
        for (int i = 0, j = polygonVertices.Count - 1; i < polygonVertices.Count; j = i++)
        {
            var (a, b) = (polygonVertices[i], polygonVertices[j]);
            if (point.Y < b.Y != point.Y < a.Y && point.X < a.X + (point.Y - a.Y) * (b.X - a.X) / (b.Y - a.Y)) inside = !inside;
        }
        return inside;
    }

    internal static float _CalculatePolygonArea(IReadOnlyList<Vector2> polygonVertices)
    {
        var sum = 0f;
        for (var i = 0; i < polygonVertices.Count; i++)
            sum += _Vect2Cross(polygonVertices[i], polygonVertices[(i + 1) % polygonVertices.Count]);
        return MathF.Abs(sum) / 2;
    }

    internal static float _Vect2Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
