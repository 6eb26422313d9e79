using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Types a line letter by letter. A tap shows all of it, the next one ends it.</summary>
public partial class Writer : Component
{
    private const float PauseAfterSentence = 0.16f;
    private const float PauseAfterEllipsis = 0.32f;

    /// <summary>Seconds after the last letter.</summary>
    private const double JustFinishedSeconds = 0.3;

    private bool _hasInput;
    private double _finishedAt;

    /// <summary>Line feeds at the end count when something is written behind them; until then they would push the words up.</summary>
    private string _pendingLineFeeds = "";

    /// <summary>Reaches all writers, whoever raised it.</summary>
    public static event Action<Writer, WriterState>? OnWriterState;

    /// <inheritdoc cref="OnWriterState"/>
    public static event Action<Writer>? OnWriterInput;

    public Label Text { get; init; } = null!; // composed with it

    /// <summary>Letters a second; 0 shows all at once.</summary>
    public float WritingSpeed { get; set; } = 45;

    public WriterAudio Audio { get; init; } = new();

    /// <summary>From the first letter until the line is over, with the wait for a tap.</summary>
    public bool IsWriting { get; private set; }

    public bool IsWaitingForInput { get; set; }

    /// <summary>The last letter has only just come: whoever taps now wanted the rest of the line, and has not read it.</summary>
    internal bool HasJustFinished => IsWaitingForInput && Time.PresentedSeconds < _finishedAt + JustFinishedSeconds;

    /// <summary>The player wants to go on.</summary>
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

    /// <summary>Leaves the line as it is.</summary>
    public void Stop()
    {
        if (IsWriting) Audio.StopSpeech();
        (IsWriting, IsWaitingForInput, _hasInput) = (false, false, false);
    }

    protected void NotifyInput() => OnWriterInput.Raise(this);

    protected void SetInput() => _hasInput = true;

    /// <summary>Shows one letter after the other, until a tap wants them all.</summary>
    protected virtual IEnumerator<Wait> Type(int from)
    {
        if (WritingSpeed <= 0) yield break;
        var plain = Tags().Replace(Text.Text, "");
        var (shown, breath) = ((float)from, 0f);
        Audio.Begin(plain, from, WritingSpeed);
        while (shown < plain.Length && !_hasInput)
        {
            yield return Wait.Frame;
            if (breath > 0)
            {
                breath -= Time.Delta;
                continue;
            }
            var last = (int)shown;
            shown = MathF.Min(plain.Length, shown + Time.Delta * WritingSpeed);
            for (var i = last; i < (int)shown && breath == 0; i++)
            {
                breath = PauseAfter(plain, i);
                if (breath > 0) shown = i + 1;
            }
            Audio.OnTyped((int)shown);
            Text.VisibleCharacters = (int)shown;
        }
        if (_hasInput) Audio.StopSpeech();
    }

    private static bool IsVoicePlaying(string? voice) =>
        voice is { Length: > 0 } && Zelt.AudioManager?.GetAudioSourceOfAudioPlayingByName(voice) is { IsPlaying: true };

    /// <summary>Seconds in which nothing is typed.</summary>
    internal static float PauseAfter(string text, int at) => at + 1 >= text.Length || text[at + 1] != ' ' ? 0 : text[at] switch
    {
        '…' => PauseAfterEllipsis,
        '.' or '!' or '?' => PauseAfterSentence,
        _ => 0,
    };

    [GeneratedRegex(@"<(?!\u2060)[^<>]+>")] // what stands in a name is no tag
    private static partial Regex Tags();
}
