using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>The machine's default sound device, which follows plugged-in headphones. Its own thread asks the mixer for more.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private static Mixer? _mixer;

    private readonly SDL_AudioStream* _stream;

    private SoundDevice(SDL_AudioStream* stream)
    {
        _stream = stream;
        Loop.PauseChanged += Pause;
        Sounds.Device = _mixer!;
        SDL_ResumeAudioStreamDevice(stream);
    }

    /// <summary>No device at all leaves the game silent, never stopped.</summary>
    internal static SoundDevice? Open()
    {
        _mixer = new Mixer(live: true);
        var stream = Connect();
        if (stream == null)
        {
            Log.Info($"No sound device: {SDL_GetError()}");
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
            stream = Connect();
        }
        if (stream != null) return new SoundDevice(stream);
        _mixer.Dispose();
        _mixer = null;
        return null;
    }

    public void Dispose()
    {
        Loop.PauseChanged -= Pause;
        Sounds.Device = Sounds.Silence;
        SDL_DestroyAudioStream(_stream); // waits for its thread
        _mixer?.Dispose();
        _mixer = null;
    }

    private static SDL_AudioStream* Connect()
    {
        const SDL_AudioDeviceID standard = (SDL_AudioDeviceID)0xFFFFFFFF;
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return null;
        var spec = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Mixer.Rate };
        return SDL_OpenAudioDeviceStream(standard, &spec, &Ask, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ask(nint user, SDL_AudioStream* stream, int bytes, int total)
    {
        const int most = 4096;
        var pairs = stackalloc float[most];
        for (var left = (bytes + 7) / 8 * 2; left > 0; left -= most)
        {
            var count = Math.Min(left, most);
            _mixer?.Mix(new Span<float>(pairs, count));
            SDL_PutAudioStreamData(stream, (nint)pairs, count * sizeof(float));
        }
    }

    private void Pause(bool paused)
    {
        if (paused) SDL_PauseAudioStreamDevice(_stream);
        else SDL_ResumeAudioStreamDevice(_stream);
    }
}
