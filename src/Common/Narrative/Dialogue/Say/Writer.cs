using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Types a line letter by letter. The first tap shows the whole line, and the next tap ends it.</summary>
public partial class Writer : Component
{
    private const float PauseAfterSentence = 0.16f;
    private const float PauseAfterEllipsis = 0.32f;

    /// <summary>Seconds after the last letter in which the line counts as just finished.</summary>
    private const double JustFinishedSeconds = 0.3;

    private bool _hasInput;
    private double _finishedAt;

    /// <summary>
    /// Line feeds from the end of the text. They are added only when more text follows, because they would move the visible text up.
    /// </summary>
    private string _pendingLineFeeds = "";

    /// <summary>Raised when any writer changes its state.</summary>
    public static event Action<Writer, WriterState>? OnWriterState;

    /// <summary>Raised when the player taps during a line of any writer.</summary>
    public static event Action<Writer>? OnWriterInput;

    public Label Text { get; init; } = null!; // set in DialogTemplates

    /// <summary>Letters per second. 0 shows the whole line at once.</summary>
    public float WritingSpeed { get; set; } = 45;

    public WriterAudio Audio { get; init; } = new();

    /// <summary>Whether a line is being typed or waits for a tap.</summary>
    public bool IsWriting { get; private set; }

    public bool IsWaitingForInput { get; set; }

    /// <summary>
    /// Whether the last letter appeared only a moment ago. A tap at this time was meant to show the rest of the line, which the player
    /// hasn't read yet.
    /// </summary>
    internal bool HasJustFinished => IsWaitingForInput && Time.PresentedSeconds < _finishedAt + JustFinishedSeconds;

    /// <summary>Handles a tap: shows the rest of the line, or ends the line.</summary>
    public virtual void OnNextLineEvent()
    {
        if (!IsWriting) return;
        _hasInput = true;
        NotifyInput();
    }

    public IEnumerator<Wait> Write(SayDialogEventArgs line, Action completed)
    {
        (IsWriting, IsWaitingForInput, _hasInput) = (true, false, false);
        var before = line.ClearPrevious ? 0 : Text.CharacterCount;
        var written = line.ClearPrevious ? line.TextToWrite : Text.Text + _pendingLineFeeds + line.TextToWrite;
        Text.Text = written.TrimEnd('\n');
        _pendingLineFeeds = written[Text.Text.Length..];
        Text.VisibleCharacters = before;
        if (line.VoiceOverClip is { Length: > 0 } clip) Zelt.AudioManager?.PlaySoundOneShotByName(clip);
        OnWriterState.Raise(this, WriterState.Start);
        yield return Wait.For(Type(before));
        Text.VisibleCharacters = int.MaxValue;
        OnWriterState.Raise(this, WriterState.Pause);
        if (line.WaitForInput)
        {
            _finishedAt = _hasInput || WritingSpeed <= 0 ? double.NegativeInfinity : Time.PresentedSeconds;
            (IsWaitingForInput, _hasInput) = (true, false);
            while (!_hasInput) yield return Wait.Frame;
        }
        while (line.WaitForVO && IsVoicePlaying(line.VoiceOverClip)) yield return Wait.Frame;
        (IsWriting, IsWaitingForInput) = (false, false);
        OnWriterState.Raise(this, WriterState.End);
        completed();
    }

    /// <summary>Stops typing. The text on the screen stays as it is.</summary>
    public void Stop()
    {
        if (IsWriting) Audio.StopSpeech();
        (IsWriting, IsWaitingForInput, _hasInput) = (false, false, false);
    }

    protected void NotifyInput() => OnWriterInput.Raise(this);

    protected void SetInput() => _hasInput = true;

    /// <summary>Shows the letters one after another, until the line is complete or the player taps.</summary>
    protected virtual IEnumerator<Wait> Type(int from)
    {
        if (WritingSpeed <= 0) yield break;
        var plain = Tags().Replace(Text.Text, "");
        var (shown, pause) = ((float)from, 0f);
        Audio.Begin(plain, from, WritingSpeed);
        while (shown < plain.Length && !_hasInput)
        {
            yield return Wait.Frame;
            if (pause > 0)
            {
                pause -= Time.Delta;
                continue;
            }
            var last = (int)shown;
            shown = MathF.Min(plain.Length, shown + Time.Delta * WritingSpeed);
            for (var i = last; i < (int)shown && pause == 0; i++)
            {
                pause = PauseAfter(plain, i);
                if (pause > 0) shown = i + 1;
            }
            Audio.OnTyped((int)shown);
            Text.VisibleCharacters = (int)shown;
        }
        if (_hasInput) Audio.StopSpeech();
    }

    private static bool IsVoicePlaying(string? voice) =>
        voice is { Length: > 0 } && Zelt.AudioManager?.GetAudioSourceOfAudioPlayingByName(voice) is { IsPlaying: true };

    /// <summary>Returns the seconds of pause after a character.</summary>
    internal static float PauseAfter(string text, int at) => at + 1 >= text.Length || text[at + 1] != ' ' ? 0 : text[at] switch
    {
        '…' => PauseAfterEllipsis,
        '.' or '!' or '?' => PauseAfterSentence,
        _ => 0,
    };

    [GeneratedRegex(@"<(?!\u2060)[^<>]+>")] // a "<" in a typed name has an invisible character behind it, and starts no tag
    private static partial Regex Tags();
}
