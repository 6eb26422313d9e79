namespace Fernhallow.Engine;

internal interface ISoundDevice
{
    /// <summary>A voice of its own for one source; null when nothing is to be heard.</summary>
    ISoundVoice? Open();
}

internal interface ISoundVoice : IDisposable
{
    /// <summary>Seconds into the clip at which the voice really is; null when it has not begun.</summary>
    double? Time { get; }

    /// <summary>Plays a clip from a time on.</summary>
    void Restart(SoundClip clip, double from, bool loop);

    /// <summary>Whether it begins anew at its end; can change while it plays.</summary>
    void SetLoop(bool loop);

    /// <summary>Plays what is left and then frees itself; nobody holds it any more.</summary>
    void PlayToEnd();

    void Pause(bool paused);

    /// <param name="pan">From -1, left, to 1.</param>
    void Tune(float gain, float pan, float pitch);
}
