using System.Globalization;

namespace Fernhallow;

/// <summary>
/// An animal, or the player's own figure: body parts that turn at their joints, the clothes over them, and a palette for skin, hair and
/// cheeks. The figure breathes and blinks by itself. The position of its object is the point between the feet.
/// </summary>
public sealed class Figure : Component
{
    private readonly Dictionary<string, List<SpriteRenderer>> _worn = new(StringComparer.Ordinal);
    private readonly List<SpriteRenderer> _ownParts = [];
    private FigureBones _bones = null!; // set in OnCreated
    private FigureFace _face = null!;
    private Animator _animator = null!;

    /// <summary>Name of the drawing, for example "figure-fox".</summary>
    public required string Drawing { get; init; }

    /// <summary>Names of the drawings of clothes, hair and eyes that the figure wears at first.</summary>
    public IReadOnlyList<string> Outfit { get; init; } = [];

    /// <summary>
    /// Colours of skin, hair, blush, mouth, tongue and nose. "lines" darkens brows and closed eyes on dark skin, and "shine" is the colour
    /// of the highlights on dark hair. Figures that share one instance change their colours together.
    /// </summary>
    public Palette Palette { get; init; } = new();

    /// <summary>Scale of the figure; 1 is the size of the drawing.</summary>
    public float Size { get; init; } = 1;

    /// <summary>Speed of all animations; 1 is normal.</summary>
    public float Pace { get; init; } = 1;

    /// <summary>Clip that the figure plays until another one is started.</summary>
    public string FirstClip { get; init; } = FigureClips.Stand;

    /// <summary>Names of all moods that a face can show.</summary>
    public static IReadOnlyCollection<string> Moods => FigureFace.Moods;

    /// <summary>Name of the mood that the face shows unless a clip sets another one: "Neutral", "Sad" …</summary>
    public string Mood { get => _face.Mood; set => _face.Mood = value; }

    /// <summary>Whether the figure looks to the left. The drawings look to the right.</summary>
    public bool LooksLeft
    {
        get => _bones.Puppet.Transform.Scale.X < 0;
        set => _bones.Puppet.Transform.Scale = new Vector2(value ? -Size : Size, Size);
    }

    /// <summary>Whether the light of the village falls on the figure. False on a stage and in windows.</summary>
    public bool Lit
    {
        get;
        set
        {
            field = value;
            ApplyLight();
        }
    } = true;

    /// <summary>Named numbers for all sprites of the figure, such as "Flash", which turns them white.</summary>
    public SpriteParameters? Parameters
    {
        get;
        set
        {
            field = value;
            ApplyLight();
        }
    }

    /// <summary>Name of the clip that is playing.</summary>
    public string Clip => _animator.CurrentState;

    /// <summary>Plays a clip of "Animations/Figure" from its start. An unknown name changes nothing.</summary>
    public void Play(string clip) => _animator.Play(clip);

    /// <summary>Continues the current clip at another time, in seconds from its start.</summary>
    public void ContinueAt(float seconds) => _animator.ContinueAt(seconds);

    /// <summary>
    /// Sets the callback for an operation that clips call. "PlaySpatialAudio" passes the name of a sound. "PlayEmotion" passes the name of
    /// an emotion, or an empty string for the figure's own emotion. Operations without a callback are ignored.
    /// </summary>
    public void On(string operation, Action<string> act) => _animator.On(operation, act);

    /// <summary>Puts on clothes, hair or eyes, in place of those of the same kind.</summary>
    /// <param name="drawing">Name of the drawing. Its kind follows from the name: "shirt" for "clothes-shirt-knit", "hair" for "hair-bob",
    /// "eyes" for "eyes-stars".</param>
    public void Wear(string drawing)
    {
        var (library, label) = (WearableLibrary.Read(drawing), WearableLibrary.LabelOf(drawing));
        foreach (var category in WearableLibrary.CategoriesOf(WearableLibrary.KindOf(drawing)))
            Wear(category, WearableLibrary.Find(library, category, label));
    }

    /// <summary>Puts on sprites, in place of all other sprites of their category. An empty list leaves the category bare.</summary>
    public void Wear(string category, IReadOnlyList<Sprite> sprites)
    {
        if (_worn.TryGetValue(category, out var old))
        {
            if (sprites.SequenceEqual(old.Select(static part => part.Sprite))) return;
            foreach (var part in old) part.Owner.Destroy();
            _worn.Remove(category);
        }
        else if (sprites.Count == 0) return;
        if (sprites.Count > 0) _worn[category] = [.. sprites.Select(sprite => _bones.Add(sprite, worn: true))];
        foreach (var part in _worn.GetValueOrDefault(category, [])) (part.Lit, part.Parameters) = (Lit, Parameters);
        UpdateVisibleParts();
    }

    /// <summary>
    /// Puts on the piece of this kind that belongs to <see cref="Outfit"/>. If there is none, takes off what the figure wears.
    /// </summary>
    public void WearOwn(string kind)
    {
        if (Outfit.FirstOrDefault(d => WearableLibrary.KindOf(d) == kind) is { } own) Wear(own);
        else TakeOff(kind);
    }

    public bool IsWearing(string drawing) =>
        _worn.Values.Any(parts => parts[0].Sprite!.Name.StartsWith(drawing + "/", StringComparison.Ordinal));

    public void TakeOff(string kind)
    {
        foreach (var category in WearableLibrary.CategoriesOf(kind)) Wear(category, []);
    }

    protected override void OnCreated()
    {
        var whole = Sprites.Get(Drawing);
        foreach (var (name, color) in whole.DefaultColors)
        {
            if (!Palette.Has(name)) Palette[name] = color;
        }
        if (!Palette.Has("shine")) Palette["shine"] = Color.Clear; // only dark hair needs the highlights
        _bones = new FigureBones(Owner, whole, Palette);
        foreach (var sprite in Sprites.Parts(Drawing)) _ownParts.Add(_bones.Add(sprite, worn: false));
        _bones.Shadow.Transform.Scale = new Vector2(Size);
        LooksLeft = false;
        foreach (var drawing in Outfit) Wear(drawing);
        _face = new FigureFace(_bones, Drawing);
        _bones.Bone("Body/Head").Components.Add(_face);
        var clips = Resources.Load<AnimationMachine>("Animations/Figure");
        _animator = new Animator { Machine = clips, FirstState = FirstClip, Offset = Owner.SiblingIndex * 0.37f, Speed = Pace };
        _animator.StateLeft += _ => ResetProps();
        _animator.On("Shadow", part => _bones.Shadow.Transform.Scale = new Vector2(Size * float.Parse(part, CultureInfo.InvariantCulture)));
        _bones.Rig.Components.Add(_animator);
        ApplyLight();
    }

    /// <summary>Removes the tools and the mood that the current clip has set, because the clip ends when the figure is disabled.</summary>
    protected override void OnDisabled() => ResetProps();

    private void ApplyLight()
    {
        if (!HasOwner) return;
        foreach (var side in (SceneObject[])[_bones.Shadow, _bones.Puppet])
        {
            foreach (var part in side.GetBelow<SpriteRenderer>(includeInactive: true)) (part.Lit, part.Parameters) = (Lit, Parameters);
        }
    }

    /// <summary>Removes the tools and the mood of the last clip. The next clip sets its own.</summary>
    private void ResetProps()
    {
        _bones.Shadow.Transform.Scale = new Vector2(Size);
        foreach (var prop in _bones.Props)
        {
            prop.Sprite = null;
            // If the clip ended while the figure was disabled, the tool has not returned to its normal position, size and angle.
            var transform = prop.Owner.Transform;
            (transform.Position, transform.Scale, transform.Angle) = (Vector2.Zero, Vector2.One, 0);
        }
        _face.Label = "";
    }

    /// <summary>Hides parts that would stick out of a hat, and the figure's own eyes and hair while it wears others.</summary>
    private void UpdateVisibleParts()
    {
        var hood = IsSlotFilled("hood");
        var hat = hood || IsSlotFilled("hat");
        var crown = IsSlotFilled("crown");
        var (hair, eyes) = (IsCovered("hair"), IsCovered("eyes"));
        foreach (var part in _ownParts)
        {
            part.Owner.Active = part.Owner.Name switch
            {
                "hair-top" => !hat && !hair,
                "forehead" => !hat && !crown,
                "hair" or "hair-back" or "fringe" => !hair,
                "eyes" => !eyes,
                "ear-l" or "ear-r" => !hood,
                "tiny-ear-l" or "tiny-ear-r" => !hat,
                "side-ear-l" or "side-ear-r" => !hat && !IsSlotFilled("hair-back"),
                _ => true,
            };
        }
        foreach (var part in _worn.Values.SelectMany(static parts => parts))
        {
            var slot = part.Owner.Name;
            part.Owner.Active = slot == "forehead" ? !hat && !crown
                : hat ? slot != "hair-top" && !IsSlotFilled(slot + FigureBones.UnderHat)
                : !slot.EndsWith(FigureBones.UnderHat, StringComparison.Ordinal);
        }
    }

    private bool IsCovered(string kind) => WearableLibrary.CategoriesOf(kind).Any(_worn.ContainsKey);

    private bool IsSlotFilled(string slot)
    {
        foreach (var parts in _worn.Values)
        {
            if (parts.Exists(p => p.Owner.Name == slot)) return true;
        }
        return false;
    }
}
