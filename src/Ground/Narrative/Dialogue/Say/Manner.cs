using System.Globalization;

namespace Fernhallow;

/// <summary>How somebody speaks.</summary>
/// <param name="Sound">The colour of the voice. All of them are played on c4.</param>
/// <param name="Register">Half tones between c4 and the speaker's own tone.</param>
/// <param name="Pace">Words a second that are heard at most, from a line's first word to its last.</param>
/// <param name="Melody">Half tones through which each sentence goes.</param>
public sealed record Manner(string Sound, float Register, IReadOnlyList<float> Pace, IReadOnlyList<float> Melody)
{
    private const string Tones = "c d ef g a b";

    /// <summary>Nobody speaks faster.</summary>
    internal const float Fastest = 5;

    public static Manner Usual { get; } = Of("Voice_Round", "e4", "4.4", "1.5 -1.5");

    /// <summary>A pencil: one stroke a sentence, and no tone.</summary>
    internal static Manner Written { get; } = Of("Voice_Pencil", "c4", "0", "0");

    /// <summary>As it stands in tables.</summary>
    /// <param name="register">Such as "e4".</param>
    public static Manner Of(string sound, string register, string pace, string melody)
    {
        var step = register.Length == 2 ? Tones.IndexOf(register[0]) : -1;
        if (step < 0 || !char.IsAsciiDigit(register[1])) throw new FormatException($"\"{register}\" is no tone");
        return new Manner(sound, step + (register[1] - '4') * 12, Numbers(pace), Numbers(melody));
    }

    private static float[] Numbers(string text) =>
        [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static n => float.Parse(n, CultureInfo.InvariantCulture))];
}
