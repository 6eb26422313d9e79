using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>The machine's default sound device, which follows plugged-in headphones. Every playing source is a stream of its own.</summary>
internal sealed unsafe class SoundDevice : ISoundDevice, IDisposable
{
    private readonly SDL_AudioDeviceID _device;
    private readonly List<Voice> _runningOut = [];

    private SoundDevice(SDL_AudioDeviceID device)
    {
        _device = device;
        Loop.PauseChanged += Pause;
    }

    /// <summary>No device at all leaves the game silent, never stopped.</summary>
    internal static SoundDevice? Open()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) || Connect() is not { } device)
        {
            Log.Info($"No sound device: {SDL_GetError()}");
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
            if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) || Connect() is not { } dummy) return null;
            device = dummy;
        }
        var opened = new SoundDevice(device);
        Sounds.Device = opened;
        return opened;
    }

    ISoundVoice? ISoundDevice.Open()
    {
        for (var i = _runningOut.Count - 1; i >= 0; i--)
        {
            if (_runningOut[i].HasMore) continue;
            _runningOut[i].Dispose();
            _runningOut.RemoveAt(i);
        }
        return new Voice(this);
    }

    public void Dispose()
    {
        Loop.PauseChanged -= Pause;
        Sounds.Device = Sounds.Silence;
        SDL_CloseAudioDevice(_device);
    }

    private static SDL_AudioDeviceID? Connect()
    {
        const SDL_AudioDeviceID standard = (SDL_AudioDeviceID)0xFFFFFFFF;
        var device = SDL_OpenAudioDevice(standard, null);
        return device == 0 ? null : device;
    }

    private void Pause(bool paused)
    {
        if (paused) SDL_PauseAudioDevice(_device);
        else SDL_ResumeAudioDevice(_device);
    }

    private sealed class Voice : ISoundVoice
    {
        private readonly SoundDevice _device;
        private SDL_AudioStream* _stream;
        private int _rate;
        private float _gain = -1;
        private float _pitch = -1;

        internal Voice(SoundDevice device) => _device = device;

        internal bool HasMore => _stream != null && SDL_GetAudioStreamAvailable(_stream) > 0;

        public void Restart(SoundClip clip, double from)
        {
            if (_stream == null || _rate != clip.Rate) Create(clip.Rate);
            SDL_ClearAudioStream(_stream);
            Put(clip, (int)(from * clip.Rate));
        }

        public void KeepFilled(SoundClip clip)
        {
            var halfSecond = clip.Rate; // in bytes
            while (_stream != null && SDL_GetAudioStreamQueued(_stream) < halfSecond && Put(clip, 0))
            {
            }
        }

        public void RunOut()
        {
            if (_stream == null) return;
            SDL_FlushAudioStream(_stream); // or its last samples wait for more to come
            _device._runningOut.Add(this);
        }

        public void Pause(bool paused)
        {
            if (_stream == null) return;
            if (paused) SDL_UnbindAudioStream(_stream);
            else SDL_BindAudioStream(_device._device, _stream);
        }

        public void Tune(float gain, float pitch)
        {
            if (_stream == null) return;
            if (gain != _gain) SDL_SetAudioStreamGain(_stream, _gain = gain);
            if (pitch != _pitch) SDL_SetAudioStreamFrequencyRatio(_stream, _pitch = pitch);
        }

        public void Dispose()
        {
            if (_stream != null) SDL_DestroyAudioStream(_stream);
            _stream = null;
        }

        private void Create(int rate)
        {
            Dispose();
            var spec = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_S16LE, channels = 1, freq = rate };
            _stream = SDL_CreateAudioStream(&spec, null);
            Sdl.Check(_stream != null && SDL_BindAudioStream(_device._device, _stream), "Opening a voice");
            (_rate, _gain, _pitch) = (rate, -1, -1);
        }

        private bool Put(SoundClip clip, int from)
        {
            var samples = clip.Samples;
            if (from >= samples.Length) return false;
            fixed (short* data = samples) return SDL_PutAudioStreamData(_stream, (nint)(data + from), (samples.Length - from) * 2);
        }
    }
}
