namespace Fernhallow.Village;

/// <summary>Hangs the groups of a drawing under an object, each as a sprite of its own, so that they can pop up, sway or change.</summary>
public static class Drawing
{
    /// <summary>Adds one child for each group, from the back to the front. The shadow goes to the layer of shadows, below everything that stands.</summary>
    public static IReadOnlyList<SpriteRenderer> Hang(SceneObject parent, string drawing, Light? light = null, bool flipX = false)
    {
        var sprites = new List<SpriteRenderer>();
        foreach (var picture in Pictures.Parts(drawing))
        {
            var name = picture.Name[(drawing.Length + 1)..];
            var sprite = new SpriteRenderer { Picture = picture, Light = light ?? Lights.World, FlipX = flipX && name != "shadow" };
            if (name == "shadow") sprite.SortingLayer = SceneryLayers.Shadows;
            parent.Children.Add(new SceneObject(name) { Components = { sprite } });
            sprites.Add(sprite);
        }
        return sprites;
    }
}
