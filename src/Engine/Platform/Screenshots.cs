/*
 * Encodes a surface or an image as PNG and writes it to a file, replacing an existing one.
 */
using SkiaSharp;

namespace Fernhallow.Engine;

internal static class Screenshots
{
    internal static void Save(SKSurface surface, string file)
    {
        using var picture = surface.Snapshot();
        Save(picture, file);
    }

    internal static void Save(SKImage image, string file)
    {
        using var data = image.Encode(SKEncodedImageFormat.Png, 90);
        // File.Create makes no folders, so a missing one would make it throw.
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }
}
