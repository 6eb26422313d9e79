namespace Fernhallow;

public static partial class Ui
{
    /// <summary>
    /// A drawing with each of its groups as a rectangle of its own, called like the group, so that clips can move it. A group turns and
    /// grows around the joint that the drawing gives it, or around the middle.
    /// </summary>
    public static SceneObject Drawing(string drawing, RectLayout rect) =>
        Container(drawing, rect, Sprites.Parts(drawing).Select(static part =>
    {
        var name = part.Name[(part.Name.IndexOf('/') + 1)..];
        var joint = part.Joints.GetValueOrDefault(name, part.Size / 2);
        var pivot = new Vector2(joint.X, part.Size.Y - joint.Y) / part.Size;
        var made = Image(part, new RectLayout(Vector2.Zero, Vector2.One, pivot, Vector2.Zero, Vector2.Zero));
        made.Name = name;
        return made;
    }));
}
