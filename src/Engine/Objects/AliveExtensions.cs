using System.Diagnostics.CodeAnalysis;

namespace Fernhallow.Engine;

/// <summary>The one test for "is still there": a destroyed object or component is never alive, though its reference is not null.</summary>
public static class AliveExtensions
{
    public static bool Alive([NotNullWhen(true)] this SceneObject? sceneObject) => sceneObject is { Destroyed: false };

    public static bool Alive([NotNullWhen(true)] this Component? component) => component is { Destroyed: false };

    /// <summary>The thing itself when it is still there, otherwise null: for use with <c>?.</c> and <c>??</c>.</summary>
    public static T? OrNull<T>(this T? component) where T : Component => component.Alive() ? component : null;

    /// <inheritdoc cref="OrNull{T}(T)"/>
    public static SceneObject? OrNull(this SceneObject? sceneObject) => sceneObject.Alive() ? sceneObject : null;
}
