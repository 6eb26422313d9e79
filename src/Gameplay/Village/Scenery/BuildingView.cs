namespace Fernhallow;

/// <summary>Shows a building's drawing. Its object stands on the centre of the building's origin cell.</summary>
public sealed class BuildingView : Component
{
    private readonly List<SceneObject> _parts = [];
    private SceneObject? _body;

    /// <summary>From a cell's centre to its lowest corner, where the drawings have their pivot.</summary>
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

    /// <summary>Name of what stands before it, if anything does.</summary>
    public string Sign { get; init; } = "";

    /// <summary>The cells it covers, to the upper right and to the upper left; things are sorted by the middle of them.</summary>
    public (int Right, int Left) Cells { get; set; } = (1, 1);

    /// <summary>Everything that is seen of it.</summary>
    internal SceneObject Body => _body!;

    /// <summary>What it is drawn of, from the back to the front.</summary>
    public IReadOnlyList<SceneObject> Parts => _parts;

    /// <summary>All sprites that stand on the ground, without the shadow on it.</summary>
    internal IEnumerable<SpriteRenderer> StandingSprites =>
        _parts.SelectMany(static part => part.GetBelow<SpriteRenderer>()).Where(static s => s.SortingLayer != SceneryLayers.Shadows);

    /// <summary>
    /// What the building is doing. Of the groups that are called after a state, such as "state-ripe" or "state-work-hammer", only those
    /// of the present one are seen; without a state it is the first one drawn.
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

    /// <summary>Lifts it a little off the ground, as a thing that is held.</summary>
    public void Lift(bool isHeld)
    {
        if (_body == null) return;
        Tweens.Kill(_body.Transform);
        _body.Transform.MoveTo(_toCorner + (isHeld ? new Vector2(0, 0.14f) : Vector2.Zero), 0.16f).With(Ease.OutBack);
    }

    /// <summary>It is held, was seen there until now, and comes over.</summary>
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
        if (crown.Count > 0) _body.Components.Add(new SeeThrough { Parts = crown }); // houses stand behind it
        ShowState();
        Glows.AddGlows(_body, Drawing);
        if (Sprites.Find(Drawing)?.Joints.TryGetValue("smoke", out var chimney) == true) _body.Children.Add(Smoke(chimney));
        Owner.Children.Add(_body);
    }

    /// <summary>Small clouds from a chimney. They lie with the building, so that what stands in front of it hides them.</summary>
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
        foreach (var thing in states.Children)
        {
            thing.Active = thing.Name.StartsWith(shown, StringComparison.Ordinal)
                && (thing.Name.Length == shown.Length || thing.Name[shown.Length] == '-');
        }
    }
}
