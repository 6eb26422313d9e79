using System.IO.Compression;
using System.Security.Cryptography;
using SkiaSharp;

namespace Fernhallow.Tools;

/// <summary>One trimmed picture, ready to be packed, and what the game has to know of it.</summary>
/// <param name="Facts">Name, part, size, pivot and so on, as columns of the atlas.</param>
/// <param name="Look">The same for pictures whose pixels are.</param>
/// <param name="Pixels">Deflated: all of them together would be half a gigabyte.</param>
internal sealed record BakedSprite(
    string Pages, string Facts, float Scale, int Left, int Top, int Width, int Height, string Look, byte[] Pixels)
{
    internal static SKImageInfo Info(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>Cuts a picture out of a larger one.</summary>
    internal static BakedSprite Cut(
        string pages, string facts, float scale, ReadOnlySpan<byte> from, int lineLength, (int Left, int Top, int Width, int Height) cut)
    {
        using var look = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var packed = new MemoryStream();
        using (var pixels = new DeflateStream(packed, CompressionLevel.Fastest))
        {
            for (var y = cut.Top; y < cut.Top + cut.Height; y++)
            {
                var line = from.Slice(y * lineLength + cut.Left * 4, cut.Width * 4);
                look.AppendData(line);
                pixels.Write(line);
            }
        }
        return new(pages, facts, scale, cut.Left, cut.Top, cut.Width, cut.Height,
            Convert.ToHexString(look.GetHashAndReset()), packed.ToArray());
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
        to.Write(Look);
        to.Write(Pixels.Length);
        to.Write(Pixels);
    }

    internal static BakedSprite Read(BinaryReader from) =>
        new(from.ReadString(), from.ReadString(), from.ReadSingle(),
            from.ReadInt32(), from.ReadInt32(), from.ReadInt32(), from.ReadInt32(), from.ReadString(), from.ReadBytes(from.ReadInt32()));
}
