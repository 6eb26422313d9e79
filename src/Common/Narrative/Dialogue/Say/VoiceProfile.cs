using System.Globalization;

namespace Fernhallow;

/// <summary>How somebody speaks.</summary>
/// <param name="Sound">The colour of the voice. All of them are played on c4.</param>
/// <param name="Register">Half tones between c4 and the speaker's own tone.</param>
/// <param name="Pace">Words a second that are heard at most, from a line's first word to its last.</param>
/// <param name="Melody">Half tones through which each sentence goes.</param>
/// <param name="Sways">From word to word, again and again.</param>
public sealed record VoiceProfile(string Sound, float Register, IReadOnlyList<float> Pace, IReadOnlyList<float> Melody, bool Sways)
{
    private const string Repetition = " …";
    private const string NoteNames = "c d ef g a b";

    /// <summary>Nobody speaks faster.</summary>
    internal const float MaxPace = 5;

    public static VoiceProfile Default { get; } = Parse("Voice_Round", "e4", "4.4", "1.5 -1.5");

    /// <summary>A pencil, without a tone.</summary>
    internal static VoiceProfile Pencil { get; } = Parse("Voice_Pencil", "c4", "0", "0");

    /// <summary>One stroke a sentence.</summary>
    internal bool IsPencil => Pace[0] == 0;

    /// <summary>As it stands in tables.</summary>
    /// <param name="register">Such as "e4".</param>
    /// <param name="melody">"1 -2" sinks by three half tones, "1 -2 …" goes up and down.</param>
    public static VoiceProfile Parse(string sound, string register, string pace, string melody)
    {
        var step = register.Length == 2 ? NoteNames.IndexOf(register[0]) : -1;
        if (step < 0 || !char.IsAsciiDigit(register[1])) throw new FormatException($"\"{register}\" is no tone");
        var sways = melody.EndsWith(Repetition, StringComparison.Ordinal);
        return new VoiceProfile(sound, step + (register[1] - '4') * 12, ParseNumbers(pace),
            ParseNumbers(sways ? melody[..^Repetition.Length] : melody), sways);
    }

    private static float[] ParseNumbers(string text) =>
        [.. text.Split(' ').Select(static n => float.TryParse(n, CultureInfo.InvariantCulture, out var number) ? number
            : throw new FormatException($"\"{n}\" is no number"))];
}
