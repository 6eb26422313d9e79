namespace Fernhallow;

/// <summary>Which side of a scene stays visible when the window has another shape.</summary>
public enum ScaleType
{
    Width,
    Height,
    Middle,

    /// <summary>The height. In windows that are more than twice as high as wide, the width.</summary>
    AspectRatioDepending,
}
