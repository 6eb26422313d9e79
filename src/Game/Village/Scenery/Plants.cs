namespace Fernhallow.Village;

/// <summary>Trees, flowers, stones and other things that just stand there.</summary>
public static class Plants
{
    private static readonly string[] _leafy = ["leaves", "flowers", "reeds", "part-3-canopy", "part-4-blossom"];

    /// <summary>A plant with its foot on a point of the world. Its leaves move in the wind.</summary>
    /// <param name="tint">Darkens it, as deep in the wood; white if not given.</param>
    public static SceneObject Plant(string drawing, Vector2 at, float scale = 1, bool flipX = false, Color? tint = null)
    {
        var plant = new SceneObject(drawing) { Position = at };
        plant.Transform.Depth = at.Y;
        plant.Transform.Scale = new Vector2(scale);
        foreach (var sprite in Drawing.Hang(plant, drawing, flipX: flipX)) sprite.Tint = tint ?? Color.White;
        foreach (var part in plant.Children)
        {
            if (_leafy.Contains(part.Name)) part.Add<Sway>();
        }
        Glows.Hang(plant, drawing);
        return plant;
    }
}
