namespace Fernhallow.Visitors;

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
        ("back", "Body"), // wings, mantles
        ("tail", "Body/Tail"),
        ("hair-back", "Body/Head"),
        ("coat", "Body"), // behind the legs
        ("leg-l", "LegL"), ("leg-r", "LegR"),
        ("body", "Body"), ("hips", "Body"), ("body-front", "Body"), // long skirts, bibs, belts over the hips
        ("hand-l", "Body/ArmL/Hand"), ("hand-r", "Body/ArmR/Hand"), // tools; the paw that holds them lies over them
        ("arm-l", "Body/ArmL"), ("arm-r", "Body/ArmR"),
        ("head-back", "Body/Head"), // before the body, behind ears and head
        ("ear-l", "Body/Head/EarL"), ("ear-r", "Body/Head/EarR"),
        ("head", "Body/Head"), ("cheeks", "Body/Head"),
        ("hair", "Body/Head"), // sides and top
        ("mouth", "Body/Head/Mouth"), ("nose", "Body/Head"), ("eyes", "Body/Head/Eyes"), ("brows", "Body/Head/Brows"),
        ("fringe", "Body/Head"),
        ("hair-top", "Body/Head"), // tufts, buns, sprouts: whatever a hat would squash
        ("head-accessory", "Body/Head"),
        ("hat", "Body/Head"), // like the accessory, but hides "hair-top"
        ("head-front", "Body/Head"),
    ];

    private static readonly (string Bone, string Joint, Vector2 Usual)[] _joints =
    [
        ("LegL", "leg-l", new(112, 254)), ("LegR", "leg-r", new(144, 254)), ("Body", "body", new(128, 250)),
        ("Body/Tail", "tail", new(146, 246)), ("Body/ArmL", "arm-l", new(102, 204)), ("Body/ArmR", "arm-r", new(154, 204)),
        ("Body/ArmL/Hand", "hand-l", new(88, 240)), ("Body/ArmR/Hand", "hand-r", new(168, 240)), ("Body/Head", "head", new(128, 186)),
        ("Body/Head/EarL", "ear-l", new(80, 84)), ("Body/Head/EarR", "ear-r", new(176, 84)), ("Body/Head/Eyes", "eyes", new(128, 122)),
        ("Body/Head/Brows", "brows", new(128, 100)), ("Body/Head/Mouth", "mouth", new(128, 157)),
    ];

    private readonly Dictionary<string, (SceneObject Bone, Vector2 At)> _bones = new(StringComparer.Ordinal);

    internal FigureBones(SceneObject owner, Picture whole)
    {
        Shadow = new SceneObject("Shadow");
        Puppet = new SceneObject("Puppet") { Components = { new SortingGroup() } };
        _bones[""] = (Puppet, whole.Pivot);
        foreach (var (path, joint, usual) in _joints)
        {
            var cut = path.LastIndexOf('/');
            var (parent, from) = _bones[cut < 0 ? "" : path[..cut]];
            var at = whole.Joints.GetValueOrDefault(joint, usual);
            var bone = new SceneObject(path[(cut + 1)..]) { Position = new Vector2(at.X - from.X, from.Y - at.Y) / whole.PixelsPerUnit };
            parent.Children.Add(bone);
            _bones[path] = (bone, at);
        }
        owner.Children.Add(Shadow);
        owner.Children.Add(Puppet);
    }

    /// <summary>Everything that moves; mirrored when the figure looks left.</summary>
    internal SceneObject Puppet { get; }

    private SceneObject Shadow { get; }

    /// <summary>The slot of a group and its tone, from a name such as "figure-fox/head--skin".</summary>
    internal static (string Slot, string? Tone) Read(string picture)
    {
        var group = picture[(picture.IndexOf('/') + 1)..];
        return group.Split("--") is [var slot, var tone] ? (slot, tone) : (group, null);
    }

    /// <summary>Hangs a group of a drawing on its joint.</summary>
    internal SceneObject Add(Picture picture, Tones tones, bool isClothing)
    {
        var (slot, tone) = Read(picture.Name);
        var sprite = new SpriteRenderer { Picture = picture, Tones = tones, Tone = tone };
        var thing = new SceneObject(slot) { Components = { sprite } };
        if (slot == "shadow")
        {
            sprite.SortingLayer = Village.SceneryLayers.Shadows;
            Shadow.Children.Add(thing);
            return thing;
        }
        var place = Array.FindIndex(_slots, o => o.Slot == slot);
        if (place < 0) throw new InvalidOperationException($"A figure has no place for \"{picture.Name}\".");
        var (bone, at) = _bones[_slots[place].Bone];
        thing.Position = new Vector2(picture.Pivot.X - at.X, at.Y - picture.Pivot.Y) / picture.PixelsPerUnit;
        // Depth, not order: a clip can bring a whole arm before the face by moving its bone nearer.
        thing.Transform.Depth = -(place + (isClothing ? 0.5f : 0) + picture.Part * 0.01f);
        bone.Children.Add(thing);
        return thing;
    }
}
