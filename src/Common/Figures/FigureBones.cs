namespace Fernhallow;

/// <summary>
/// The joints of a figure as objects, and the slots of its drawings: which group hangs on which joint and lies over which other.
/// All drawings share the canvas of 256 × 320 and its joints, so that every piece fits everybody.
/// </summary>
internal sealed class FigureBones
{
    /// <summary>
    /// The slots from the back to the front, each with its bone. A group of a drawing is called after its slot; a tone may follow, as in
    /// "head--skin". Within a slot the figure's own groups lie below clothes.
    /// </summary>
    private static readonly (string Slot, string Bone)[] _slots =
    [
        ("back", "Body/Back"), // wings, mantles
        ("tail", "Body/Tail"),
        ("hair-back", "Body/Head"),
        ("coat", "Body"), // behind the legs
        ("leg-l", "LegL"), ("leg-r", "LegR"),
        ("body", "Body"), ("hips", "Body"), ("body-front", "Body"), // long skirts, bibs, belts over the hips
        ("held", "Body/Held"), ("hand-l", "Body/ArmL/Hand"), ("hand-r", "Body/ArmR/Hand"), // tools; the paw that holds them lies over them
        ("arm-l", "Body/ArmL"), ("arm-r", "Body/ArmR"),
        ("halo", "Body/Head/Top"), // behind everything that grows on a head
        ("head-back", "Body/Head"), // before the body, behind ears and head
        ("ear-l", "Body/Head/EarL"), ("ear-r", "Body/Head/EarR"), // short ears, which a hood hides
        ("tiny-ear-l", "Body/Head/EarL"), ("tiny-ear-r", "Body/Head/EarR"), // any hat hides them
        ("long-ear-l", "Body/Head/EarL"), ("long-ear-r", "Body/Head/EarR"), // they look out from under anything
        ("head", "Body/Head"), ("cheeks", "Body/Head"),
        ("hair", "Body/Head"), // sides and top
        ("lop-l", "Body/Head/EarL"), ("lop-r", "Body/Head/EarR"), // ears that hang over the cheeks
        ("mouth", "Body/Head/Mouth"), ("mood-mouth", "Body/Head/MoodMouth"), ("nose", "Body/Head"), ("eyes", "Body/Head/Eyes"),
        ("lids", "Body/Head/Lids"), ("brows", "Body/Head/Brows"),
        ("fringe", "Body/Head/Top"),
        ("hair-top", "Body/Head/Top"), // tufts, buns, sprouts: whatever a hat would squash
        ("head-accessory", "Body/Head/Top"),
        ("hat", "Body/Head/Top"), // like the accessory, but hides "hair-top"
        ("hood", "Body/Head/Top"), // a hat so wide that only the tips of short ears would stick out: it hides them, too
        ("head-front", "Body/Head/Top"),
        ("extra", "Body/Head"), // a drop, a tear, a heart
    ];

    private static readonly (string Bone, string Joint, Vector2 Usual)[] _joints =
    [
        ("LegL", "leg-l", new(112, 254)), ("LegR", "leg-r", new(144, 254)), ("Body", "body", new(128, 250)),
        ("Body/Tail", "tail", new(146, 246)), ("Body/Back", "back", new(128, 206)),
        ("Body/ArmL", "arm-l", new(102, 204)), ("Body/ArmR", "arm-r", new(154, 204)),
        ("Body/ArmL/Hand", "hand-l", new(89, 241)), ("Body/ArmR/Hand", "hand-r", new(167, 241)), ("Body/Held", "held", new(128, 236)),
        ("Body/Head", "head", new(128, 186)), ("Body/Head/EarL", "ear-l", new(80, 84)), ("Body/Head/EarR", "ear-r", new(176, 84)),
        ("Body/Head/Eyes", "eyes", new(128, 122)), ("Body/Head/Lids", "eyes", new(128, 122)), ("Body/Head/Brows", "brows", new(128, 100)),
        ("Body/Head/Mouth", "mouth", new(128, 157)), ("Body/Head/MoodMouth", "mouth", new(128, 157)),
        ("Body/Head/Top", "top", new(128, 62)),
    ];

    private readonly Sprite _wholeSprite;
    private readonly Palette _palette;
    private readonly Dictionary<string, Joint> _bones = new(StringComparer.Ordinal);

    internal FigureBones(SceneObject owner, Sprite whole, Palette palette)
    {
        (_wholeSprite, _palette) = (whole, palette);
        Shadow = new SceneObject("Shadow");
        Puppet = new SceneObject("Puppet") { Components = { new SortingGroup() }, Children = { Rig } };
        _bones[""] = new Joint(Rig, whole.Pivot, whole.Pivot);
        foreach (var (path, joint, usual) in _joints)
        {
            var cut = path.LastIndexOf('/');
            var parent = _bones[cut < 0 ? "" : path[..cut]];
            var at = whole.Joints.GetValueOrDefault(joint, usual);
            var bone = new SceneObject(path[(cut + 1)..]) { Position = Place(at - parent.At) };
            parent.Bone.Children.Add(bone);
            _bones[path] = new Joint(bone, at, usual);
        }
        AddProp("Body/ArmL/Hand", "hand-l");
        AddProp("Body/ArmR/Hand", "hand-r");
        AddProp("Body/Held", "held");
        AddProp("", "Behind", 1);
        AddProp("", "Before", -1);
        owner.Children.Add(Puppet); // first: it stands for the figure where a tap looks who is in front, not what lies on the ground
        owner.Children.Add(Shadow);
    }

    /// <summary>Everything but the shadow; mirrored when the figure looks left.</summary>
    internal SceneObject Puppet { get; }

    /// <summary>What clips move: the bones hang on it.</summary>
    internal SceneObject Rig { get; } = new("Rig");

    internal SceneObject Shadow { get; }

    /// <summary>Places for tools and things, which clips fill: in each hand, in both, behind and before the figure.</summary>
    internal List<SpriteRenderer> Props { get; } = [];

    internal SceneObject Bone(string path) => _bones[path].Bone;

    /// <summary>Hangs a group of a drawing on its joint.</summary>
    /// <param name="worn">Drawn for all figures, and so moved to where this one has its eyes or mouth.</param>
    internal SpriteRenderer Add(Sprite picture, bool worn)
    {
        var group = picture.Name[(picture.Name.IndexOf('/') + 1)..];
        var (slot, tone) = group.Split("--") is [var first, var second] ? (first, second) : (group, null);
        return Add(slot, tone, picture, (worn ? 0.5f : 0) + picture.GroupIndex * 0.01f, worn);
    }

    /// <summary>A sprite in a slot. It has the light of houses, which leaves faces to be seen at night.</summary>
    /// <param name="order">From 0 to 1: what lies over what within the slot.</param>
    internal SpriteRenderer Add(string slot, string? tone, Sprite? picture, float order, bool worn)
    {
        var sprite = new SpriteRenderer { Sprite = picture, Palette = _palette, ColorName = tone, Light = Lights.Lamps };
        var thing = new SceneObject(slot) { Components = { sprite } };
        if (slot == "shadow")
        {
            sprite.SortingLayer = SceneryLayers.Shadows;
            Shadow.Children.Add(thing);
            return sprite;
        }
        var joint = _bones[_slots[Order(slot, picture)].Bone];
        thing.Position = Place(_wholeSprite.Pivot - (worn ? joint.Usual : joint.At));
        // Depth, not order: a clip can bring a whole arm before the face by moving its bone nearer.
        thing.Transform.Depth = -(Order(slot, picture) + order);
        joint.Bone.Children.Add(thing);
        return sprite;
    }

    private static int Order(string slot, Sprite? picture)
    {
        var place = Array.FindIndex(_slots, o => o.Slot == slot);
        return place >= 0 ? place : throw new InvalidOperationException($"A figure has no place for \"{picture?.Name ?? slot}\".");
    }

    private void AddProp(string bone, string slot, float depth = 0)
    {
        var sprite = new SpriteRenderer { Light = Lights.Lamps };
        var thing = new SceneObject(bone.Length == 0 ? slot : "Tool") { Components = { sprite } };
        thing.Transform.Depth = depth != 0 ? depth * _slots.Length : -Order(slot, null);
        _bones[bone].Bone.Children.Add(thing);
        Props.Add(sprite);
    }

    private Vector2 Place(Vector2 pixels) => new Vector2(pixels.X, -pixels.Y) / _wholeSprite.PixelsPerUnit;

    /// <param name="At">Where this figure has it on the canvas.</param>
    /// <param name="Usual">Where clothes and faces expect it.</param>
    private sealed record Joint(SceneObject Bone, Vector2 At, Vector2 Usual);
}
