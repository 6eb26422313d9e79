using System.IO.Compression;
using System.Security.Cryptography;
using SkiaSharp;

namespace Fernhallow.Tools;

/// <summary>A trimmed sprite that is ready for the texture atlas.</summary>
/// <param name="Facts">The sprite's columns in the atlas list: name, part, size, pivot and so on.</param>
/// <param name="PixelHash">Hash of the pixels. Sprites with the same hash share one place in the atlas.</param>
/// <param name="Pixels">Compressed pixels. Without compression, all sprites together would take half a gigabyte.</param>
/// <param name="Pages">Name of the atlas pages that the sprite shares with others.</param>
internal sealed record BakedSprite(
    string Pages, string Facts, float Scale, int Left, int Top, int Width, int Height, string PixelHash, byte[] Pixels)
{
    internal static SKImageInfo Info(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>Cuts a sprite out of a larger image.</summary>
    internal static BakedSprite Cut(
        string pages, string facts, float scale, ReadOnlySpan<byte> from, int lineLength, (int Left, int Top, int Width, int Height) cut)
    {
        using var pixelHash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var packed = new MemoryStream();
        using (var pixels = new DeflateStream(packed, CompressionLevel.Fastest))
        {
            for (var y = cut.Top; y < cut.Top + cut.Height; y++)
            {
                var line = from.Slice(y * lineLength + cut.Left * 4, cut.Width * 4);
                pixelHash.AppendData(line);
                pixels.Write(line);
            }
        }
        return new(pages, facts, scale, cut.Left, cut.Top, cut.Width, cut.Height,
            Convert.ToHexString(pixelHash.GetHashAndReset()), packed.ToArray());
    }

    internal void Draw(Span<byte> onto, int lineLength, int x, int y)
    {
        using var pixels = new DeflateStream(new MemoryStream(Pixels), CompressionMode.Decompress);
        for (var line = y; line < y + Height; line++) pixels.ReadExactly(onto.Slice(line * lineLength + x * 4, Width * 4));
    }

    internal void Write(BinaryWriter to)
    {
        to.Write(Pages);
        to.Write(Facts);
        to.Write(Scale);
        to.Write(Left);
        to.Write(Top);
        to.Write(Width);
        to.Write(Height);
        to.Write(PixelHash);
        to.Write(Pixels.Length);
        to.Write(Pixels);
    }

    internal static BakedSprite Read(BinaryReader from) =>
        new(from.ReadString(), from.ReadString(), from.ReadSingle(),
            from.ReadInt32(), from.ReadInt32(), from.ReadInt32(), from.ReadInt32(), from.ReadString(), from.ReadBytes(from.ReadInt32()));
}
