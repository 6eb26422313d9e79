using SkiaSharp;

namespace Fernhallow.Tools;

/// <summary>One trimmed picture, ready to be packed, and what the game has to know of it.</summary>
/// <param name="Facts">Name, part, size, pivot and so on, as columns of the atlas.</param>
internal sealed record Baked(string Pages, string Facts, float Scale, int Left, int Top, int Width, int Height, byte[] Pixels)
{
    internal static SKImageInfo Info(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    internal void Write(BinaryWriter to)
    {
        to.Write(Pages);
        to.Write(Facts);
        to.Write(Scale);
        to.Write(Left);
        to.Write(Top);
        to.Write(Width);
        to.Write(Height);
        to.Write(Pixels.Length);
        to.Write(Pixels);
    }

    internal static Baked Read(BinaryReader from) =>
        new(from.ReadString(), from.ReadString(), from.ReadSingle(),
            from.ReadInt32(), from.ReadInt32(), from.ReadInt32(), from.ReadInt32(), from.ReadBytes(from.ReadInt32()));
}
