namespace Fernhallow;

/// <summary>
/// The bones of a figure, which are objects at its joints, and the slots of its drawings. A slot belongs to a bone and has a place in the
/// drawing order. All drawings share a canvas of 256 × 320 pixels and the positions of the joints, so that clothes fit every figure.
/// </summary>
internal sealed class FigureBones
{
    /// <summary>
    /// End of the names of slots for hair that is flat enough for a hat. Under a hat, "fringe-under-hat" replaces "fringe".
    /// </summary>
    internal const string UnderHat = "-under-hat";

    /// <summary>
    /// The slots from back to front, each with its bone. Groups of a drawing are named after their slot. The name of a colour may follow,
    /// as in "head--skin". Within a slot, clothes lie over the figure's own parts.
    /// </summary>
    private static readonly (string Slot, string Bone)[] _slots =
    [
        ("back", "Body/Back"), // wings, capes
        ("tail", "Body/Tail"),
        ("hair-back", "Body/Head"), ("hair-back" + UnderHat, "Body/Head"),
        ("coat", "Body"), // behind the legs
        ("leg-l", "LegL"), ("leg-r", "LegR"),
        ("body", "Body"), ("hips", "Body"), ("body-front", "Body"), // long skirts, bibs, belts over the hips
        // tools; a paw is drawn over the tool that it holds
        ("held", "Body/Held"), ("hand-l", "Body/ArmL/Hand"), ("hand-r", "Body/ArmR/Hand"),
        ("arm-l", "Body/ArmL"), ("arm-r", "Body/ArmR"),
        ("halo", "Body/Head/Top"), // behind ears, hair and head
        ("head-back", "Body/Head"), // in front of the body, behind ears and head
        ("ear-l", "Body/Head/EarL"), ("ear-r", "Body/Head/EarR"), // short ears, which are hidden under a hood
        ("tiny-ear-l", "Body/Head/EarL"), ("tiny-ear-r", "Body/Head/EarR"), // very short ears, which are hidden under any hat
        ("long-ear-l", "Body/Head/EarL"), ("long-ear-r", "Body/Head/EarR"), // long ears, which no hat hides
        ("head", "Body/Head"), ("cheeks", "Body/Head"),
        ("hair", "Body/Head"), // sides and top of the hair
        ("lop-l", "Body/Head/EarL"), ("lop-r", "Body/Head/EarR"), // ears that hang over the cheeks
        ("mouth", "Body/Head/Mouth"), ("mood-mouth", "Body/Head/MoodMouth"), ("nose", "Body/Head"), ("eyes", "Body/Head/Eyes"),
        ("lids", "Body/Head/Lids"), ("brows", "Body/Head/Brows"),
        ("fringe", "Body/Head/Top"), ("fringe" + UnderHat, "Body/Head/Top"),
        // ears of the player's figure, over short hair; hats and long hair ("hair-back") hide them
        ("side-ear-l", "Body/Head/EarL"), ("side-ear-r", "Body/Head/EarR"),
        ("hair-top", "Body/Head/Top"), // tufts, buns and sprouts, which are hidden under a hat
        ("forehead", "Body/Head/Top"), // flat leaves and wreaths, which are hidden under a crown or a hat
        ("head-accessory", "Body/Head/Top"),
        ("crown", "Body/Head/Top"), // like "head-accessory", but hides "forehead"
        ("hat", "Body/Head/Top"), // like "head-accessory", but hides "hair-top"
        ("hood", "Body/Head/Top"), // a wide hat that also hides short ears, because only their tips would stick out
        ("head-front", "Body/Head/Top"),
        ("extra", "Body/Head"), // a drop of sweat, a tear, a heart
    ];

    private static readonly (string Bone, string Joint, Vector2 DefaultPosition)[] _joints =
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
        foreach (var (path, joint, defaultPosition) in _joints)
        {
            var cut = path.LastIndexOf('/');
            var parent = _bones[cut < 0 ? "" : path[..cut]];
            var at = whole.Joints.GetValueOrDefault(joint, defaultPosition);
            var bone = new SceneObject(path[(cut + 1)..]) { Position = Place(at - parent.OwnPosition) };
            parent.Bone.Children.Add(bone);
            _bones[path] = new Joint(bone, at, defaultPosition);
        }
        AddProp("Body/ArmL/Hand", "hand-l");
        AddProp("Body/ArmR/Hand", "hand-r");
        AddProp("Body/Held", "held");
        AddProp("", "Behind", 1);
        AddProp("", "Before", -1);
        // The puppet has to be the first child. When two figures overlap, the first renderer below each of them decides which figure gets
        // the tap, and the shadow is drawn below all figures.
        owner.Children.Add(Puppet);
        owner.Children.Add(Shadow);
    }

    /// <summary>Parent of everything except the shadow. It is mirrored while the figure looks to the left.</summary>
    internal SceneObject Puppet { get; }

    /// <summary>Parent of all bones. Animation clips move this object.</summary>
    internal SceneObject Rig { get; } = new("Rig");

    internal SceneObject Shadow { get; }

    /// <summary>Renderers for the tools that clips show: in each hand, in both hands, behind the figure and in front of it.</summary>
    internal List<SpriteRenderer> Props { get; } = [];

    internal SceneObject Bone(string path) => _bones[path].Bone;

    /// <summary>Attaches a group of a drawing to its joint.</summary>
    /// <param name="worn">Whether the sprite belongs to clothes, hair or a face that all figures share. Such a sprite is moved to this
    /// figure's own joint.</param>
    internal SpriteRenderer Add(Sprite picture, bool worn)
    {
        var group = picture.Name[(picture.Name.IndexOf('/') + 1)..];
        var (slot, tone) = group.Split("--") is [var first, var second] ? (first, second) : (group, null);
        return Add(slot, tone, picture, (worn ? 0.5f : 0) + picture.GroupIndex * 0.01f, worn);
    }

    /// <summary>Adds a renderer to a slot. It is lit by <see cref="Lights.Lamps"/>, so that faces are visible at night.</summary>
    /// <param name="order">Drawing order within the slot, from 0 (back) to 1 (front).</param>
    internal SpriteRenderer Add(string slot, string? tone, Sprite? picture, float order, bool worn)
    {
        var sprite = new SpriteRenderer { Sprite = picture, Palette = _palette, ColorName = tone, Light = Lights.Lamps };
        var slotObject = new SceneObject(slot) { Components = { sprite } };
        if (slot == "shadow")
        {
            sprite.SortingLayer = SceneryLayers.Shadows;
            Shadow.Children.Add(slotObject);
            return sprite;
        }
        var joint = _bones[_slots[Order(slot, picture)].Bone];
        slotObject.Position = Place(_wholeSprite.Pivot - (worn ? joint.DefaultPosition : joint.OwnPosition));
        // Sets the depth instead of the sorting order, so that a clip can bring a whole arm in front of the face by moving its bone nearer.
        slotObject.Transform.Depth = -(Order(slot, picture) + order);
        joint.Bone.Children.Add(slotObject);
        return sprite;
    }

    private static int Order(string slot, Sprite? picture)
    {
        var place = Array.FindIndex(_slots, o => o.Slot == slot);
        return place >= 0 ? place : throw new InvalidOperationException($"Figures have no slot for \"{picture?.Name ?? slot}\".");
    }

    private void AddProp(string bone, string slot, float depth = 0)
    {
        var sprite = new SpriteRenderer { Light = Lights.Lamps };
        var slotObject = new SceneObject(bone.Length == 0 ? slot : "Tool") { Components = { sprite } };
        slotObject.Transform.Depth = depth != 0 ? depth * _slots.Length : -Order(slot, null);
        _bones[bone].Bone.Children.Add(slotObject);
        Props.Add(sprite);
    }

    private Vector2 Place(Vector2 pixels) => new Vector2(pixels.X, -pixels.Y) / _wholeSprite.PixelsPerUnit;

    /// <param name="OwnPosition">Position of the joint in this figure's drawing, in pixels.</param>
    /// <param name="DefaultPosition">Position of the joint for which clothes and faces are drawn, in pixels.</param>
    private sealed record Joint(SceneObject Bone, Vector2 OwnPosition, Vector2 DefaultPosition);
}
