namespace Fernhallow.Engine;

internal interface ISoundDevice
{
    /// <summary>Returns a voice for one sound source. Null if sounds can't be heard.</summary>
    ISoundVoice? Open();
}

internal interface ISoundVoice : IDisposable
{
    /// <summary>Position in the clip, in seconds. Null if the voice hasn't started.</summary>
    double? Time { get; }

    /// <summary>Plays a clip from a position, in seconds.</summary>
    void Restart(SoundClip clip, double from, bool loop);

    /// <summary>Sets whether the clip starts again at its end. This may change while it is playing.</summary>
    void SetLoop(bool loop);

    /// <summary>Plays the rest of the clip, and then releases the voice. Don't use the voice after this call.</summary>
    void PlayToEnd();

    void Pause(bool paused);

    /// <param name="pan">Side of the sound, from -1 (left) to 1 (right).</param>
    void Tune(float gain, float pan, float pitch);
}
