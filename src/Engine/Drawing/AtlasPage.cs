using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>A texture with many pictures. Its pixels are loaded when they are first needed, or before that in the background.</summary>
public sealed class AtlasPage(string name, Func<SKImage?> load)
{
    private readonly Lazy<SKImage?> _image = new(load);

    public string Name { get; } = name;

    public SKImage? Image => _image.Value;

    public bool IsLoaded => _image.IsValueCreated;

    /// <summary>Loads the pixels on another thread, so that the first drawing doesn't wait for them.</summary>
    public void Prepare()
    {
        if (!IsLoaded) Task.Run(() => _image.Value);
    }
}
