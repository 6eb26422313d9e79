/*
 * Renders one SVG drawing at several sizes and packs the PNGs into icon containers. Write loads
 * the picture once and passes it on; Draw rasterises it anew for each size, and the two container
 * writers put headers with lengths or offsets in front of the image bytes.
 */
using System.Buffers.Binary;
using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace Fernhallow.Tools;

/// <summary>
/// Writes the program's icon for file managers: .ico for Windows and .icns for macOS, which contain a PNG for each size, and a single PNG
/// for Linux.
/// </summary>
internal static class IconFiles
{
    private static readonly int[] _windows = [16, 24, 32, 48, 64, 128, 256];

    /// <summary>
    /// The type code tells readers of the .icns file what size to expect, so each pair has to stay
    /// together.
    /// </summary>
    private static readonly (string Type, int Size)[] _mac =
        [("icp4", 16), ("icp5", 32), ("ic12", 64), ("ic07", 128), ("ic08", 256), ("ic09", 512), ("ic10", 1024)];

    /// <param name="target">Path of the icon files, without an extension.</param>
    internal static void Write(string drawing, string target)
    {
        using var svg = new SKSvg();
        var picture = svg.Load(drawing) ?? throw new FormatException($"{drawing}: error: nothing to draw");
        // The full path is taken first because a bare name such as "icon" has an empty folder
        // part, which CreateDirectory rejects.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(target))!);
        WriteMac(picture, target + ".icns");
        BuildOutput.Write(target + ".png", into => into.Write(Draw(picture, 256)));
        WriteWindows(picture, target + ".ico"); // written last, because the build checks the date of this file
    }

    private static void WriteWindows(SKPicture picture, string file)
    {
        var images = Array.ConvertAll(_windows, size => Draw(picture, size));
        BuildOutput.Write(file, into =>
        {
            var writer = new BinaryWriter(into);
            // Three little-endian 16-bit numbers: 0, 1 for an icon, and the count of images.
            writer.Write([0, 0, 1, 0, (byte)images.Length, 0]);
            // Offset of the first PNG, behind the 6-byte header and a 16-byte entry per image: 6 +
            // 16 * 7 = 118. If that PNG has 500 bytes, the next entry gets 618. The images must
            // therefore follow in the same order as their entries.
            var at = 6 + 16 * images.Length;
            foreach (var (size, image) in _windows.Zip(images))
            {
                writer.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]); // 256 is written as 0
                writer.Write(image.Length);
                writer.Write(at);
                at += image.Length;
            }
            foreach (var image in images) writer.Write(image);
        });
    }

    private static void WriteMac(SKPicture picture, string file)
    {
        var images = Array.ConvertAll(_mac, kind => (kind.Type, Png: Draw(picture, kind.Size)));
        BuildOutput.Write(file, into =>
        {
            // The sum covers each PNG with its own 8-byte head; Begin adds the 8 bytes of the
            // outer head.
            Begin(into, "icns", images.Sum(static i => 8 + i.Png.Length));
            foreach (var (type, png) in images)
            {
                Begin(into, type, png.Length);
                into.Write(png);
            }
        });

        // Writes a four-letter type and a big-endian length that includes this head: a PNG of 500
        // bytes is announced as 508.
        static void Begin(Stream into, string type, int length)
        {
            Span<byte> head = stackalloc byte[8];
            Encoding.ASCII.GetBytes(type, head);
            BinaryPrimitives.WriteInt32BigEndian(head[4..], 8 + length);
            into.Write(head);
        }
    }

    private static byte[] Draw(SKPicture picture, int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        // Each axis has its own factor, so the drawing fills the square: one of 512 by 256 is
        // scaled by 0.5 and 1 for size 256.
        surface.Canvas.Scale(size / picture.CullRect.Width, size / picture.CullRect.Height);
        surface.Canvas.DrawPicture(picture);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}
