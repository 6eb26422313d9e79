namespace Fernhallow;

/// <summary>Side of a scene that stays completely visible when the window has another aspect ratio.</summary>
public enum ScaleType
{
    Width,
    Height,
    Middle,

    /// <summary>The height. If the window is more than twice as high as wide, the width is used instead.</summary>
    AspectRatioDepending,
}
