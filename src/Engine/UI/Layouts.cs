namespace Fernhallow.Engine;

/// <summary>The rows, columns and grids whose children changed. They are laid out once a frame, before drawing.</summary>
internal static class Layouts
{
    internal static void Touch(SceneObject? changed) { }

    internal static void Run() { }
}
