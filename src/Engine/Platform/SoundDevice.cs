using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// The machine's default sound device, which follows plugged-in headphones. Its own thread asks the mixer for more. It is opened, paused
/// and closed on another one: a sound service that hangs costs the game its sounds, and nothing else.
/// </summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>For a service that needs a moment to close.</summary>
    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(1);

    private static Mixer? _mixer;

    private readonly Lock _gate = new();
    private readonly AutoResetEvent _isTold = new(false);
    private readonly Thread _thread;
    private volatile bool _isPaused;
    private volatile bool _isOver;

    internal SoundDevice()
    {
        Loop.PauseChanged += Pause;
        _thread = new Thread(Serve) { IsBackground = true, Name = "Sound device" };
        _thread.Start();
    }

    /// <summary>A test can let the service hang here.</summary>
    internal static Action? Opening { get; set; }

    /// <summary>The service still keeps its thread after the end. Whoever waits for it may wait for ever.</summary>
    internal bool Hangs => _thread.IsAlive;

    public void Dispose()
    {
        Loop.PauseChanged -= Pause;
        lock (_gate)
        {
            _isOver = true;
            Sounds.Device = Sounds.Silence;
        }
        _isTold.Set();
        if (!_thread.Join(_patience)) Log.Warning("The sound device doesn't close, and is left to the system.");
    }

    /// <summary>No device at all leaves the game silent, never stopped.</summary>
    private SDL_AudioStream* Open()
    {
        Opening?.Invoke();
        var stream = _isOver ? null : Connect();
        if (stream != null || _isOver) return stream;
        Log.Info($"No sound device: {SDL_GetError()}");
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
        return Connect();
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

    private void Serve()
    {
        var stream = Open();
        if (stream == null) return;
        _mixer = new Mixer(live: true);
        lock (_gate)
        {
            if (!_isOver) Sounds.Device = _mixer; // what plays already is heard from where it is by now
        }
        while (!_isOver)
        {
            if (_isPaused) SDL_PauseAudioStreamDevice(stream);
            else SDL_ResumeAudioStreamDevice(stream);
            _isTold.WaitOne();
        }
        SDL_DestroyAudioStream(stream); // waits for its thread
        _mixer.Dispose();
        _mixer = null;
    }

    private void Pause(bool paused)
    {
        _isPaused = paused;
        _isTold.Set();
    }
}
