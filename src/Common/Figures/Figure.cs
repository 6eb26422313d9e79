using System.Globalization;

namespace Fernhallow;

/// <summary>
/// An animal, or the player's own figure: parts that turn at their joints, with clothes over them and tones that colour skin, hair and
/// cheeks. Its object stands between the feet. It breathes and blinks by itself; who uses it dresses it, moves it and chooses its clips.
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

    /// <summary>What it wears from the start: names of drawings.</summary>
    public IReadOnlyList<string> Outfit { get; init; } = [];

    /// <summary>
    /// Colours of skin, hair, blush, mouth, tongue and nose. Give one instance to several figures and they change together.
    /// </summary>
    public Palette Palette { get; init; } = new();

    /// <summary>1 is the size of the drawing.</summary>
    public float Size { get; init; } = 1;

    /// <summary>How fast it does everything; 1 is the usual.</summary>
    public float Pace { get; init; } = 1;

    /// <summary>All moods that a head can show.</summary>
    public static IReadOnlyCollection<string> Moods => FigureFace.Moods;

    /// <summary>How the face looks while no clip says otherwise: "Neutral", "Sad" …</summary>
    public string Mood { get => _face.Mood; set => _face.Mood = value; }

    /// <summary>Drawn figures look to the right.</summary>
    public bool LooksLeft
    {
        get => _bones.Puppet.Transform.Scale.X < 0;
        set => _bones.Puppet.Transform.Scale = new Vector2(value ? -Size : Size, Size);
    }

    /// <summary>False where the light of the village doesn't shine: on a stage, in a window.</summary>
    public bool Lit
    {
        get;
        set
        {
            field = value;
            ApplyLight();
        }
    } = true;

    /// <summary>Named numbers for the whole figure, such as "Flash", which turns it white.</summary>
    public SpriteParameters? Parameters
    {
        get;
        set
        {
            field = value;
            ApplyLight();
        }
    }

    /// <summary>The name of the clip that plays.</summary>
    public string Clip => _animator.CurrentState;

    /// <summary>Plays a clip of "Animations/Figure" from its start; an unknown one changes nothing.</summary>
    public void Play(string clip) => _animator.Play(clip);

    /// <summary>
    /// Answers what clips call: "PlaySpatialAudio" with a sound, "PlayEmotion" with an emotion, or without one for its own. Without an
    /// answer nothing happens.
    /// </summary>
    public void On(string operation, Action<string> act) => _animator.On(operation, act);

    /// <summary>Puts a drawing on, in place of another of its kind.</summary>
    /// <param name="drawing">
    /// "clothes-shirt-knit" is of the kind "shirt", "hair-bob" of the kind "hair", "eyes-stars" of the kind "eyes".
    /// </param>
    public void Wear(string drawing)
    {
        var (library, label) = (WearableLibrary.Read(drawing), WearableLibrary.LabelOf(drawing));
        foreach (var category in WearableLibrary.CategoriesOf(WearableLibrary.KindOf(drawing)))
            Wear(category, WearableLibrary.Find(library, category, label));
    }

    /// <summary>Puts pictures on, in place of all others of their category; without any it stays bare.</summary>
    public void Wear(string category, IReadOnlyList<Sprite> pictures)
    {
        if (_worn.TryGetValue(category, out var old))
        {
            if (pictures.SequenceEqual(old.Select(static part => part.Sprite))) return;
            foreach (var part in old) part.Owner.Destroy();
            _worn.Remove(category);
        }
        else if (pictures.Count == 0) return;
        if (pictures.Count > 0) _worn[category] = [.. pictures.Select(picture => _bones.Add(picture, worn: true))];
        foreach (var part in _worn.GetValueOrDefault(category, [])) (part.Lit, part.Parameters) = (Lit, Parameters);
        UpdateVisibleParts();
    }

    /// <summary>Puts on what it came with; where that is nothing, takes off what is worn.</summary>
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
        _bones = new FigureBones(Owner, whole, Palette);
        foreach (var picture in Sprites.Parts(Drawing)) _ownParts.Add(_bones.Add(picture, worn: false));
        _bones.Shadow.Transform.Scale = new Vector2(Size);
        LooksLeft = false;
        foreach (var drawing in Outfit) Wear(drawing);
        _face = new FigureFace(_bones, Drawing);
        _bones.Bone("Body/Head").Components.Add(_face);
        var clips = Resources.Load<AnimationMachine>("Animations/Figure");
        _animator = new Animator { Machine = clips, Offset = Owner.SiblingIndex * 0.37f, Speed = Pace };
        _animator.StateLeft += _ => ResetProps();
        _animator.On("Shadow", part => _bones.Shadow.Transform.Scale = new Vector2(Size * float.Parse(part, CultureInfo.InvariantCulture)));
        _bones.Rig.Components.Add(_animator);
        ApplyLight();
    }

    /// <summary>Whoever is out of sight forgets its clip, and comes back with empty hands.</summary>
    protected override void OnDisabled() => ResetProps();

    private void ApplyLight()
    {
        if (!HasOwner) return;
        foreach (var side in (SceneObject[])[_bones.Shadow, _bones.Puppet])
        {
            foreach (var part in side.GetBelow<SpriteRenderer>(includeInactive: true)) (part.Lit, part.Parameters) = (Lit, Parameters);
        }
    }

    /// <summary>The next clip takes up its own tools and mood.</summary>
    private void ResetProps()
    {
        _bones.Shadow.Transform.Scale = new Vector2(Size);
        foreach (var prop in _bones.Props)
        {
            prop.Sprite = null;
            // A clip that ended out of sight has put nothing back.
            var place = prop.Owner.Transform;
            (place.Position, place.Scale, place.Angle) = (Vector2.Zero, Vector2.One, 0);
        }
        _face.Label = "";
    }

    /// <summary>Hats hide what would stick out of them; worn eyes and hair stand in for the figure's own.</summary>
    private void UpdateVisibleParts()
    {
        var hood = IsSlotFilled("hood");
        var hat = hood || IsSlotFilled("hat");
        var (hair, eyes) = (IsCovered("hair"), IsCovered("eyes"));
        foreach (var part in _ownParts)
        {
            part.Owner.Active = part.Owner.Name switch
            {
                "hair-top" => !hat && !hair,
                "hair" or "hair-back" or "fringe" => !hair,
                "eyes" => !eyes,
                "ear-l" or "ear-r" => !hood,
                "tiny-ear-l" or "tiny-ear-r" => !hat,
                _ => true,
            };
        }
        foreach (var part in _worn.Values.SelectMany(static parts => parts)) part.Owner.Active = part.Owner.Name != "hair-top" || !hat;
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
