namespace Fernhallow;

public static partial class Ui
{
    /// <summary>
    /// Builds a drawing whose groups can be animated. Each group becomes a child with the group's name. It turns and grows around the joint
    /// that is set in the drawing, or around its centre.
    /// </summary>
    public static SceneObject Drawing(string drawing, RectLayout rect) =>
        Container(drawing, rect, Sprites.Parts(drawing).Select(static part =>
    {
        var name = part.Name[(part.Name.IndexOf('/') + 1)..];
        var joint = part.Joints.GetValueOrDefault(name, part.Size / 2);
        var pivot = new Vector2(joint.X, part.Size.Y - joint.Y) / part.Size;
        var created = Image(part, new RectLayout(Vector2.Zero, Vector2.One, pivot, Vector2.Zero, Vector2.Zero));
        created.Name = name;
        return created;
    }));
}
