using System.Globalization;

namespace Fernhallow;

/// <summary>How somebody speaks.</summary>
/// <param name="Sound">The colour of the voice. All of them are played on c4.</param>
/// <param name="Register">Half tones between c4 and the speaker's own tone.</param>
/// <param name="Pace">Words a second that are heard at most, from a line's first word to its last.</param>
/// <param name="Melody">Half tones through which each sentence goes.</param>
/// <param name="Sways">From word to word, again and again.</param>
public sealed record Manner(string Sound, float Register, IReadOnlyList<float> Pace, IReadOnlyList<float> Melody, bool Sways)
{
    private const string Again = " …";
    private const string Tones = "c d ef g a b";

    /// <summary>Nobody speaks faster.</summary>
    internal const float Fastest = 5;

    public static Manner Usual { get; } = Of("Voice_Round", "e4", "4.4", "1.5 -1.5");

    /// <summary>A pencil, without a tone.</summary>
    internal static Manner Written { get; } = Of("Voice_Pencil", "c4", "0", "0");

    /// <summary>One stroke a sentence.</summary>
    internal bool IsWritten => Pace[0] == 0;

    /// <summary>As it stands in tables.</summary>
    /// <param name="register">Such as "e4".</param>
    /// <param name="melody">"1 -2" sinks by three half tones, "1 -2 …" goes up and down.</param>
    public static Manner Of(string sound, string register, string pace, string melody)
    {
        var step = register.Length == 2 ? Tones.IndexOf(register[0]) : -1;
        if (step < 0 || !char.IsAsciiDigit(register[1])) throw new FormatException($"\"{register}\" is no tone");
        var sways = melody.EndsWith(Again, StringComparison.Ordinal);
        return new Manner(sound, step + (register[1] - '4') * 12, Numbers(pace), Numbers(sways ? melody[..^Again.Length] : melody), sways);
    }

    private static float[] Numbers(string text) =>
        [.. text.Split(' ').Select(static n => float.TryParse(n, CultureInfo.InvariantCulture, out var number) ? number
            : throw new FormatException($"\"{n}\" is no number"))];
}
