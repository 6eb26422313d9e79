using System.Diagnostics.CodeAnalysis;

namespace Fernhallow.Engine;

/// <summary>The one test for "is still there": a destroyed object or component is never alive, though its reference is not null.</summary>
public static class AliveExtensions
{
    public static bool Alive([NotNullWhen(true)] this SceneObject? thing) => thing is { Destroyed: false };

    public static bool Alive([NotNullWhen(true)] this Component? part) => part is { Destroyed: false };

    /// <summary>The thing itself when it is still there, otherwise null: for use with <c>?.</c> and <c>??</c>.</summary>
    public static T? OrNull<T>(this T? part) where T : Component => part.Alive() ? part : null;

    /// <inheritdoc cref="OrNull{T}(T)"/>
    public static SceneObject? OrNull(this SceneObject? thing) => thing.Alive() ? thing : null;
}
