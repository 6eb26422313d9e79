namespace Fernhallow;

/// <summary>
/// Adds the groups of a drawing to an object as separate sprites, so that each group can appear, sway or change by itself.
/// </summary>
public static class DrawnGroups
{
    /// <summary>Name of the child that holds all groups which are named after a state, such as "state-ripe".</summary>
    public const string States = "states";

    internal const string StatePrefix = "state-";

    /// <summary>
    /// Adds one child for each group, from back to front. The shadow gets its own layer, below everything that stands on the ground.
    /// </summary>
    public static IReadOnlyList<SpriteRenderer> AddSprites(SceneObject parent, string drawing, Light? light = null, bool flipX = false)
    {
        var sprites = new List<SpriteRenderer>();
        SceneObject? states = null;
        foreach (var group in Sprites.Parts(drawing))
        {
            var name = group.Name[(drawing.Length + 1)..];
            var sprite = new SpriteRenderer { Sprite = group, Light = light ?? Lights.World, FlipX = flipX && name != "shadow" };
            if (name == "shadow") sprite.SortingLayer = SceneryLayers.Shadows;
            sprites.Add(sprite);
            if (!name.StartsWith(StatePrefix, StringComparison.Ordinal))
            {
                parent.Children.Add(new SceneObject(name) { Components = { sprite } });
                continue;
            }
            if (states == null) parent.Children.Add(states = new SceneObject(States));
            states.Children.Add(StateGroup(name, group, sprite));
        }
        return sprites;
    }

    /// <summary>
    /// Creates the object for a group that is named after a state. If the drawing has a joint for the group, the group can turn around that
    /// joint.
    /// </summary>
    private static SceneObject StateGroup(string name, Sprite group, SpriteRenderer sprite)
    {
        if (!group.Joints.TryGetValue(name, out var joint)) return new SceneObject(name) { Components = { sprite } };
        var toJoint = group.ToLocal(joint);
        return new SceneObject(name)
        {
            Position = toJoint,
            Components = { new WorkAnimation() },
            Children = { new SceneObject("Sprite") { Position = -toJoint, Components = { sprite } } },
        };
    }
}
