namespace Fernhallow;

/// <summary>
/// Plays the music of a room, such as the wardrobe, once. It starts after a few seconds, so that a short visit doesn't interrupt the
/// village's music. On the next visit it continues where it was interrupted.
/// </summary>
internal sealed class RoomMusic : Component
{
    private const float EnterDelay = 3;
    // seconds before the music of a room fades out: if the next room has the same music, it simply continues
    private const float LeaveDelay = 0.3f;
    private const float FadeSeconds = 1;
    private const float LastSeconds = 5; // if fewer seconds than this remain, the piece starts from its beginning on the next visit

    private SoundSource _source = null!; // set in OnCreated
    private Routine? _steps;

    /// <summary>Whether the music of a room is playing. The village's music is paused meanwhile.</summary>
    internal bool IsAudible { get; private set; }

    internal required MusicHistory History { get; init; }

    /// <summary>Called when the village's music can continue.</summary>
    internal required Action Back { get; init; }

    internal void Enter(AudioPropertiesSO piece, bool atOnce) => Restart(PlayInRoom(piece, atOnce));

    internal void Leave() => Restart(FadeOutLater());

    protected override void OnCreated() => _source = Owner.Add<SoundSource>(static s => (s.Group, s.Priority) = (SoundGroup.Music, 0));

    private void Restart(IEnumerator<Wait> steps)
    {
        _steps?.Stop();
        _steps = Run(steps);
    }

    private IEnumerator<Wait> PlayInRoom(AudioPropertiesSO piece, bool atOnce)
    {
        if (!_source.IsPlaying || _source.Clip != piece.AudioClip)
        {
            if (!atOnce && !IsAudible) yield return Wait.RealSeconds(EnterDelay);
            if (IsAudible) yield return Wait.For(FadeOut());
            var from = History.ResumePositionOf(piece.DataName);
            if (from == 0 && History.RemainingPause(piece.DataName) > 0)
            {
                ReturnToVillageMusic();
                yield break;
            }
            IsAudible = true;
            if (atOnce) Zelt.AudioManager?.StopMusic();
            else Zelt.AudioManager?.PauseMusic();
            yield return Wait.RealSeconds(FadeSeconds);
            if (from == 0) History.RecordStart(piece.DataName);
            else History.RecordStop(piece.DataName, 0); // deletes the position at which the piece was interrupted on an earlier visit
            (_source.Clip, _source.Volume, _source.PlaybackTime) = (piece.AudioClip, from == 0 ? piece.Volume : 0, from);
            // A sound that starts as a loop is faded in very quickly. Without that, the start would click, because the file begins with the
            // echo of its last bar.
            _source.Loop = true;
            _source.Play();
            _source.Loop = false;
        }
        yield return Wait.For(Fade(piece.Volume));
        while (_source.IsPlaying && _source.PlaybackTime < piece.AudioClip!.Seconds - FadeSeconds) yield return Wait.Frame;
        yield return Wait.For(FadeOut());
        ReturnToVillageMusic();
    }

    private IEnumerator<Wait> FadeOutLater()
    {
        yield return Wait.RealSeconds(LeaveDelay);
        if (!IsAudible) yield break;
        yield return Wait.For(FadeOut());
        ReturnToVillageMusic();
    }

    private void ReturnToVillageMusic()
    {
        if (!IsAudible) return;
        IsAudible = false;
        Back();
    }

    private IEnumerator<Wait> FadeOut()
    {
        yield return Wait.For(Fade(0));
        if (_source is { IsPlaying: true, Clip: { } piece })
            History.RecordStop(piece.Name, _source.PlaybackTime < piece.Seconds - LastSeconds ? _source.PlaybackTime : 0);
        _source.Stop();
    }

    private IEnumerator<Wait> Fade(float to)
    {
        for (var from = _source.Volume; _source.Volume != to && _source.IsPlaying;)
        {
            var step = Math.Max(from, to) * Time.UnscaledDelta / FadeSeconds;
            _source.Volume += Math.Clamp(to - _source.Volume, -step, step);
            yield return Wait.Frame;
        }
    }
}
