namespace Fernhallow.Visitors;

/// <summary>The joints of a figure as objects, and the rules which part hangs on which joint and lies over which other.</summary>
internal sealed class FigureBones
{
    /// <summary>Parts from the back to the front, each with its bone.</summary>
    private static readonly (string Part, string Bone)[] _order =
    [
        ("tail", "Body/Tail"), ("leg-l", "LegL"), ("leg-r", "LegR"), ("body", "Body"), ("hips", "Body"),
        ("arm-l", "Body/ArmL"), ("arm-r", "Body/ArmR"), ("head", "Body/Head"), ("cheeks", "Body/Head"), ("hair", "Body/Head"),
        ("mouth", "Body/Head"), ("nose", "Body/Head"), ("eyes", "Body/Head/Eyes"), ("head-accessory", "Body/Head"),
    ];

    private readonly Picture _whole;
    private readonly List<SceneObject> _hair = [];

    internal FigureBones(SceneObject owner, Picture whole)
    {
        _whole = whole;
        Shadow = new SceneObject("Shadow");
        Puppet = new SceneObject("Puppet") { Components = { new SortingGroup() } };
        var head = Bone("Head", "head", new Vector2(128, 186), from: new Vector2(128, 250));
        head.Children.Add(Bone("Eyes", "eyes", new Vector2(128, 122), from: Joint("head", new Vector2(128, 186))));
        var body = Bone("Body", "body", new Vector2(128, 250), from: whole.Pivot);
        var hips = new Vector2(128, 250);
        body.Children.Add(Bone("Tail", "tail", new Vector2(146, 246), hips));
        body.Children.Add(Bone("ArmL", "arm-l", new Vector2(102, 204), hips));
        body.Children.Add(Bone("ArmR", "arm-r", new Vector2(154, 204), hips));
        body.Children.Add(head);
        Puppet.Children.Add(Bone("LegL", "leg-l", new Vector2(112, 254), whole.Pivot));
        Puppet.Children.Add(Bone("LegR", "leg-r", new Vector2(144, 254), whole.Pivot));
        Puppet.Children.Add(body);
        owner.Children.Add(Shadow);
        owner.Children.Add(Puppet);
    }

    /// <summary>Everything that moves; mirrored when the figure looks left.</summary>
    internal SceneObject Puppet { get; }

    private SceneObject Shadow { get; }

    /// <summary>Hangs a group of a drawing on its joint. The words after "--" name its tone.</summary>
    internal SceneObject Add(Picture picture, Tones tones, bool isClothing)
    {
        var group = picture.Name[(picture.Name.IndexOf('/') + 1)..];
        var (part, tone) = group.Split("--") is [var first, var second] ? (first, second) : (group, null);
        var sprite = new SpriteRenderer { Picture = picture, Tones = tones, Tone = tone };
        var thing = new SceneObject(group) { Components = { sprite } };
        if (part == "shadow")
        {
            sprite.SortingLayer = Village.SceneryLayers.Shadows;
            Shadow.Children.Add(thing);
            return thing;
        }
        var place = Array.FindIndex(_order, o => o.Part == part);
        if (place < 0) throw new InvalidOperationException($"A figure has no place for \"{picture.Name}\".");
        // Clothes lie over the limb they cover; within a place the drawing's own order holds.
        sprite.Order = place * 100 + (isClothing ? 50 : 0) + picture.Part;
        var bone = Puppet.Child(_order[place].Bone)!;
        thing.Position = -Offset(_order[place].Bone);
        bone.Children.Add(thing);
        if (part == "hair") _hair.Add(thing);
        return thing;
    }

    internal void ShowHair(bool shown)
    {
        foreach (var hair in _hair) hair.Active = shown;
    }

    /// <summary>Where a bone lies, from the point between the feet.</summary>
    private Vector2 Offset(string path)
    {
        var at = Vector2.Zero;
        for (var bone = Puppet.Child(path); bone != null && bone != Puppet; bone = bone.Parent) at += bone.Position;
        return at;
    }

    private SceneObject Bone(string name, string joint, Vector2 usual, Vector2 from)
    {
        var at = Joint(joint, usual);
        return new SceneObject(name) { Position = new Vector2(at.X - from.X, from.Y - at.Y) / _whole.PixelsPerUnit };
    }

    private Vector2 Joint(string name, Vector2 usual) => _whole.Joints.GetValueOrDefault(name, usual);
}
