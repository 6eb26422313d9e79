namespace Fernhallow;

/// <summary>Hangs the groups of a drawing under an object, each as a sprite of its own, so that they can pop up, sway or change.</summary>
public static class DrawnGroups
{
    /// <summary>The part that holds all groups called after a state.</summary>
    public const string States = "states";

    internal const string StatePrefix = "state-";

    /// <summary>Adds one child for each group, from the back to the front. The shadow goes to the layer of shadows, below everything that
    /// stands.</summary>
    public static IReadOnlyList<SpriteRenderer> AddSprites(SceneObject parent, string drawing, Light? light = null, bool flipX = false)
    {
        var sprites = new List<SpriteRenderer>();
        SceneObject? states = null;
        foreach (var picture in Sprites.Parts(drawing))
        {
            var name = picture.Name[(drawing.Length + 1)..];
            var sprite = new SpriteRenderer { Sprite = picture, Light = light ?? Lights.World, FlipX = flipX && name != "shadow" };
            if (name == "shadow") sprite.SortingLayer = SceneryLayers.Shadows;
            sprites.Add(sprite);
            if (!name.StartsWith(StatePrefix, StringComparison.Ordinal))
            {
                parent.Children.Add(new SceneObject(name) { Components = { sprite } });
                continue;
            }
            if (states == null) parent.Children.Add(states = new SceneObject(States));
            states.Children.Add(AtWork(name, picture, sprite));
        }
        return sprites;
    }

    /// <summary>A group that moves turns around its joint, if the drawing gives it one.</summary>
    private static SceneObject AtWork(string name, Sprite picture, SpriteRenderer sprite)
    {
        if (!picture.Joints.TryGetValue(name, out var joint)) return new SceneObject(name) { Components = { sprite } };
        var toJoint = picture.ToLocal(joint);
        return new SceneObject(name)
        {
            Position = toJoint,
            Components = { new WorkAnimation() },
            Children = { new SceneObject("Sprite") { Position = -toJoint, Components = { sprite } } },
        };
    }
}
