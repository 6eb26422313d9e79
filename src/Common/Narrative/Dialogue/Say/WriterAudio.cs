namespace Fernhallow;

/// <summary>Plays the speaker's voice while a line is typed.</summary>
public sealed class WriterAudio
{
    private IReadOnlyList<HeardWord> _words = [];
    private int _next;

    /// <summary>Name of the sound. If it is empty, the line is typed silently.</summary>
    public string Sound { get; set; } = "";

    public float Volume { get; set; } = 1;

    /// <summary>The voice of the speaker. Setting it changes <see cref="Sound"/>, too.</summary>
    internal VoiceProfile VoiceProfile
    {
        get;
        set => (field, Sound) = (value, value.Sound);
    } = VoiceProfile.Default;

    /// <param name="from">Index of the first letter of the new text.</param>
    internal void Begin(string line, int from, float lettersPerSecond) =>
        (_words, _next) = (Sound.Length > 0 ? Speech.ReadWords(line, from, lettersPerSecond, VoiceProfile) : [], 0);

    /// <param name="letters">Number of letters that are visible now.</param>
    internal void OnTyped(int letters)
    {
        var before = _next;
        while (_next < _words.Count && _words[_next].At < letters) _next++;
        if (_next == before || Volume <= 0) return;
        var word = _words[_next - 1];
        Zelt.AudioManager?.Speak(Sound, MathF.Pow(2, word.Tone / 12), word.Share);
    }

    /// <summary>Stops the voice at once, even in the middle of a word.</summary>
    internal void StopSpeech()
    {
        _words = [];
        Zelt.AudioManager?.StopSpeech();
    }
}
