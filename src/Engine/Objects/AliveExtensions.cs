using System.Diagnostics.CodeAnalysis;

namespace Fernhallow.Engine;

/// <summary>
/// Tests whether an object or component still exists. A reference doesn't become null when its object is destroyed, so a null check alone
/// is not enough.
/// </summary>
public static class AliveExtensions
{
    public static bool Alive([NotNullWhen(true)] this SceneObject? sceneObject) => sceneObject is { Destroyed: false };

    public static bool Alive([NotNullWhen(true)] this Component? component) => component is { Destroyed: false };

    /// <summary>Returns the component, or null if it was destroyed. Useful with <c>?.</c> and <c>??</c>.</summary>
    public static T? OrNull<T>(this T? component) where T : Component => component.Alive() ? component : null;

    /// <summary>Returns the object, or null if it was destroyed. Useful with <c>?.</c> and <c>??</c>.</summary>
    public static SceneObject? OrNull(this SceneObject? sceneObject) => sceneObject.Alive() ? sceneObject : null;
}
