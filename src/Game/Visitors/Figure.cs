namespace Fernhallow.Visitors;

/// <summary>
/// An animal made of parts that turn at their joints, with clothes over them and tones that colour skin, hair and cheeks.
/// Its object stands between the feet. It breathes, blinks and sways by itself, and walks while <see cref="Walking"/> is set.
/// </summary>
public sealed class Figure : Component
{
    private readonly Dictionary<string, List<SceneObject>> _clothes = new(StringComparer.Ordinal);
    private readonly List<SceneObject> _own = [];
    private FigureBones _bones = null!; // set in OnCreated
    private Animator _animator = null!;

    /// <summary>Name of the drawing, for example "figure-fox".</summary>
    public required string Drawing { get; init; }

    /// <summary>What it wears from the start: names of drawings.</summary>
    public IReadOnlyList<string> Outfit { get; init; } = [];

    /// <summary>Colours of skin, hair and blush. Give one instance to several figures and they change together.</summary>
    public Tones Tones { get; init; } = new();

    public bool Walking { get => _animator.GetBool("Walking"); set => _animator.SetBool("Walking", value); }

    /// <summary>Drawn figures look to the right.</summary>
    public bool LooksLeft { get => _bones.Puppet.Transform.Scale.X < 0; set => _bones.Puppet.Transform.Scale = new Vector2(value ? -1 : 1, 1); }

    /// <summary>Plays a gesture: "Wave", "Jump" or "Nod".</summary>
    public void Do(string gesture) => _animator.Play(gesture);

    /// <summary>Puts a drawing on, in place of another of its kind.</summary>
    /// <param name="drawing">
    /// "clothes-shirt-knit" is of the kind "shirt", "hair-bob" of the kind "hair", "eyes-stars" of the kind "eyes".
    /// </param>
    public void Wear(string drawing) => Wear(KindOf(drawing), drawing);

    /// <inheritdoc cref="Wear(string)"/>
    public void Wear(string kind, string drawing)
    {
        TakeOff(kind);
        _clothes[kind] = [.. Pictures.Parts(drawing).Select(picture => _bones.Add(picture, Tones, isClothing: true))];
        ShowWhatIsFree();
    }

    public void TakeOff(string kind)
    {
        if (!_clothes.Remove(kind, out var parts)) return;
        foreach (var part in parts) part.Destroy();
        ShowWhatIsFree();
    }

    protected override void OnCreated()
    {
        var whole = Pictures.Get(Drawing);
        foreach (var (name, color) in whole.Tones)
        {
            if (!Tones.Has(name)) Tones[name] = color;
        }
        _bones = new FigureBones(Owner, whole);
        foreach (var picture in Pictures.Parts(Drawing)) _own.Add(_bones.Add(picture, Tones, isClothing: false));
        foreach (var drawing in Outfit) Wear(drawing);
        _animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Figure"), Offset = Owner.SiblingIndex * 0.37f };
        _bones.Puppet.Components.Add(_animator);
    }

    private static string KindOf(string drawing) => drawing.Split('-') is ["clothes", var kind, ..] ? kind : drawing.Split('-')[0];

    /// <summary>A hat hides tufts that would stick out of it; worn eyes and hair stand in for those that the figure was drawn with.</summary>
    private void ShowWhatIsFree()
    {
        var hat = Wears("hat");
        foreach (var part in _own)
        {
            part.Active = part.Name switch
            {
                "hair-top" => !hat && !_clothes.ContainsKey("hair"),
                "hair" or "hair-back" or "fringe" => !_clothes.ContainsKey("hair"),
                "eyes" => !_clothes.ContainsKey("eyes"),
                _ => true,
            };
        }
        foreach (var part in _clothes.GetValueOrDefault("hair", [])) part.Active = part.Name != "hair-top" || !hat;
    }

    private bool Wears(string slot)
    {
        foreach (var parts in _clothes.Values)
        {
            if (parts.Exists(p => p.Name == slot)) return true;
        }
        return false;
    }
}
