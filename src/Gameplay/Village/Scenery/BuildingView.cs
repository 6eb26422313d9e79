namespace Fernhallow;

/// <summary>Draws a building. Its object stands on the centre of the building's first cell.</summary>
public sealed class BuildingView : Component
{
    private readonly List<SceneObject> _parts = [];
    private SceneObject? _body;

    /// <summary>Offset from the centre of a cell to its lowest corner, which is the pivot of the drawings.</summary>
    private static readonly Vector2 _toCorner = new(0, -IsoGrid.CellHeight / 2);

    /// <summary>Name of the drawing.</summary>
    public string Drawing
    {
        get;
        set
        {
            field = value;
            if (_body != null) Build();
        }
    } = "";

    /// <summary>Name of a second drawing in front of the building, such as a board. Empty if there is none.</summary>
    public string Sign { get; init; } = "";

    /// <summary>
    /// Number of cells that the building covers to the upper right and to the upper left. The building is sorted by the middle of these
    /// cells.
    /// </summary>
    public (int Right, int Left) Cells { get; set; } = (1, 1);

    /// <summary>Parent of everything that is drawn for the building.</summary>
    internal SceneObject Body => _body!;

    /// <summary>The parts of the drawing, from back to front.</summary>
    public IReadOnlyList<SceneObject> Parts => _parts;

    /// <summary>All sprites of the building except its shadow on the ground.</summary>
    internal IEnumerable<SpriteRenderer> StandingSprites =>
        _parts.SelectMany(static part => part.GetBelow<SpriteRenderer>()).Where(static s => s.SortingLayer != SceneryLayers.Shadows);

    /// <summary>
    /// State that the drawing shows, such as "work" or "ripe". Groups of the drawing can be named after a state, such as "state-ripe" or
    /// "state-work-hammer". Only the groups of the current state are visible. An empty state shows the first of these groups.
    /// </summary>
    public string State
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ShowState();
        }
    } = "";

    /// <summary>
    /// Lifts the building a little off the ground when the player picks it up, and lowers it again when the player lets go.
    /// </summary>
    public void Lift(bool isHeld)
    {
        if (_body == null) return;
        Tweens.Kill(_body.Transform);
        _body.Transform.MoveTo(_toCorner + (isHeld ? new Vector2(0, 0.14f) : Vector2.Zero), 0.16f).With(Ease.OutBack);
    }

    /// <summary>Lets a held building glide from its old position on the screen to its cell.</summary>
    /// <param name="place">Old position, in world coordinates.</param>
    internal void GlideFrom(Vector2 place)
    {
        Body.Transform.WorldPosition = place;
        Lift(true);
    }

    protected override void OnCreated() => Build();

    private void Build()
    {
        _body?.Destroy();
        _parts.Clear();
        _body = new SceneObject("Body") { Position = _toCorner };
        _body.Transform.Depth = IsoGrid.ToWorld(Cells.Right / 2f, Cells.Left / 2f).Y;
        DrawnGroups.AddSprites(_body, Drawing, Lights.Lamps);
        if (Sign.Length > 0) DrawnGroups.AddSprites(_body, Sign, Lights.Lamps);
        _parts.AddRange(_body.Children);
        var crown = new List<SpriteRenderer>();
        foreach (var part in _parts)
        {
            var isCrown = part.Name is "part-3-canopy" or "part-4-blossom";
            var isOnCrown = part.Name is "cap" or "acorns" || part.Name.StartsWith("face-", StringComparison.Ordinal);
            if (!isCrown && !isOnCrown) continue;
            crown.Add(part.Get<SpriteRenderer>()!);
            part.Add<Sway>(static s => s.Degrees = 0.3f);
        }
        // the crown of the great tree can become transparent, because houses may stand behind it
        if (crown.Count > 0) _body.Components.Add(new SeeThrough { Parts = crown });
        ShowState();
        Glows.AddGlows(_body, Drawing);
        if (Sprites.Find(Drawing)?.Joints.TryGetValue("smoke", out var chimney) == true) _body.Children.Add(Smoke(chimney));
        Owner.Children.Add(_body);
    }

    /// <summary>
    /// Creates the smoke of a chimney. The smoke belongs to the building, so that objects in front of the building hide it.
    /// </summary>
    private SceneObject Smoke(Vector2 chimney) => new("Smoke")
    {
        Position = Sprites.Get(Drawing).ToLocal(chimney),
        Components =
        {
            new ParticleEmitter
            {
                Sprite = Sprites.Get("building-smoke"), Light = Lights.Lamps,
                PlaysAtStart = true, Rate = 0.9f, Spread = 24, Direction = 80,
                Speed = (0.2f, 0.3f), Lifetime = (2.4f, 3.4f), Width = (0.17f, 0.24f), EndScale = 2, Spin = (-12, 12),
            },
        },
    };

    private void ShowState()
    {
        if (_parts.Find(static p => p.Name == DrawnGroups.States) is not { } states) return;
        var shown = State.Length > 0 ? DrawnGroups.StatePrefix + State : states.Children[0].Name;
        foreach (var group in states.Children)
        {
            group.Active = group.Name.StartsWith(shown, StringComparison.Ordinal)
                && (group.Name.Length == shown.Length || group.Name[shown.Length] == '-');
        }
    }
}
