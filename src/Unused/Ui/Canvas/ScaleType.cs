namespace Fernhallow;

/// <summary>What a camera keeps in sight when the window has another shape than the scene was made for.</summary>
public enum ScaleType
{
    Width,
    Height,
    Middle,

    /// <summary>The height, but the width in windows that are more than twice as high as wide.</summary>
    AspectRatioDepending,
}
