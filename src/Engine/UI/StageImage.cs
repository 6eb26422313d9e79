using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Something that draws itself into a texture, such as a camera looking at a stage.</summary>
public interface ITexture
{
    /// <summary>The last picture, or null before the first.</summary>
    SKImage? Image { get; }
}

/// <summary>Shows a texture in the UI.</summary>
public sealed class StageImage : Graphic
{
    public ITexture? Texture { get; set; }
}
