namespace Fernhallow.Engine;

internal interface ISoundDevice
{
    /// <summary>A voice of its own for one source; null when nothing is to be heard.</summary>
    ISoundVoice? Open();
}

internal interface ISoundVoice : IDisposable
{
    /// <summary>Plays a clip from a time on.</summary>
    void Restart(SoundClip clip, double from);

    /// <summary>Puts the clip behind what is left, so that a loop never runs dry.</summary>
    void KeepFilled(SoundClip clip);

    /// <summary>Plays what is left and then frees itself; nobody holds it any more.</summary>
    void RunOut();

    void Pause(bool paused);

    void Tune(float gain, float pitch);
}
