using System.Globalization;

namespace Fernhallow;

/// <summary>The voice of a speaker: its sound, pitch, speed and melody.</summary>
/// <param name="Sound">Name of the sound that is played for each heard word. It is recorded at the pitch c4.</param>
/// <param name="Register">Pitch of the voice, in semitones above c4.</param>
/// <param name="Pace">Highest number of heard words per second. Several numbers change the speed from the start to the end of a
/// line.</param>
/// <param name="Melody">Changes of the pitch, in semitones.</param>
/// <param name="Sways">True if the melody moves on with each word and repeats. False if it is stretched over a whole sentence.</param>
public sealed record VoiceProfile(string Sound, float Register, IReadOnlyList<float> Pace, IReadOnlyList<float> Melody, bool Sways)
{
    private const string Repetition = " …";
    private const string NoteNames = "c d ef g a b";

    /// <summary>The highest speed of any voice, in words per second.</summary>
    internal const float MaxPace = 5;

    public static VoiceProfile Default { get; } = Parse("Voice_Round", "e4", "4.4", "1.5 -1.5");

    /// <summary>The narrator's voice: the scratching of a pencil, always at the same pitch.</summary>
    internal static VoiceProfile Pencil { get; } = Parse("Voice_Pencil", "c4", "0", "0");

    /// <summary>Whether the voice is the narrator's pencil, which is heard only once in a sentence.</summary>
    internal bool IsPencil => Pace[0] == 0;

    /// <summary>Reads a voice from the values in the data tables.</summary>
    /// <param name="register">The pitch as a note and its octave, such as "e4".</param>
    /// <param name="melody">Semitones, such as "1 -2" for a sentence that falls by three. With " …" at the end, the melody repeats with
    /// each word.</param>
    public static VoiceProfile Parse(string sound, string register, string pace, string melody)
    {
        var step = register.Length == 2 ? NoteNames.IndexOf(register[0]) : -1;
        if (step < 0 || !char.IsAsciiDigit(register[1])) throw new FormatException($"\"{register}\" is no note with an octave");
        var sways = melody.EndsWith(Repetition, StringComparison.Ordinal);
        return new VoiceProfile(sound, step + (register[1] - '4') * 12, ParseNumbers(pace),
            ParseNumbers(sways ? melody[..^Repetition.Length] : melody), sways);
    }

    private static float[] ParseNumbers(string text) =>
        [.. text.Split(' ').Select(static n => float.TryParse(n, CultureInfo.InvariantCulture, out var number) ? number
            : throw new FormatException($"\"{n}\" is no number"))];
}
