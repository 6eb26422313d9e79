namespace Fernhallow.Engine;

/// <summary>The rows, columns and grids whose children changed. They are laid out once a frame, before drawing.</summary>
public static class Layouts
{
    /// <summary>Lays out an object and everything below it at once, for whoever needs sizes before the frame ends.</summary>
    public static void Now(SceneObject thing) => Touch(thing);

    internal static void Touch(SceneObject? changed) { }

    internal static void Run() { }
}
