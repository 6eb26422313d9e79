using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// The machine's default sound device, which follows plugged-in headphones. Its own thread asks the mixer for more. It is opened, paused
/// and closed on another one, and opened anew when its service went away or comes late. SDL would rather have that on the main thread, but
/// a service that hangs would hold the game there; here it costs the sounds, and nothing else. The price is <see cref="PollSafely"/>.
/// </summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int PollMilliseconds = 500; // milliseconds between two looks at the device
    private const int MaxSilenceMilliseconds = 2000; // in which nobody asks for sounds: the service is gone without a word
    private const int MaxRetryMilliseconds = 16_000;

    /// <summary>For a service that needs a moment to close.</summary>
    private static readonly TimeSpan _closeTimeout = TimeSpan.FromSeconds(1);

    /// <summary>For which events wait while SDL opens or closes.</summary>
    private static readonly TimeSpan _eventTimeout = TimeSpan.FromSeconds(0.25);

    private static Mixer? _mixer;
    private static volatile bool _isAsked;

    private readonly Lock _gate = new();
    private readonly Lock _door = new();
    private readonly AutoResetEvent _wakeUp = new(false);
    private readonly Thread _thread;
    private long _entered;
    private volatile int _polls;
    private volatile bool _isPaused;
    private volatile bool _isOver;

    internal SoundDevice()
    {
        SDL_SetHint("SDL_AUDIO_DEVICE_SAMPLE_FRAMES", "4096"); // fewer leave gaps where a thread wakes late
        Loop.PauseChanged += Pause;
        _thread = new Thread(RunThread) { IsBackground = true, Name = "Sound device" };
        _thread.Start();
    }

    /// <summary>A test can let the service hang here.</summary>
    internal static Action? Opening { get; set; }

    /// <summary>The service still keeps its thread after the end. Whoever waits for it may wait for ever.</summary>
    internal bool IsHanging => _thread.IsAlive;

    public void Dispose()
    {
        Loop.PauseChanged -= Pause;
        lock (_gate)
        {
            _isOver = true;
            Sounds.Device = Sounds.Silence;
        }
        _wakeUp.Set();
        if (!_thread.Join(_closeTimeout)) Log.Warning("The sound device doesn't close, and is left to the system.");
    }

    /// <summary>Whoever asks SDL for events also passes its list of sound devices, and crashes if that comes or goes meanwhile. So events
    /// wait for a few frames then, but not for a service that hangs.</summary>
    internal void PollSafely(Action poll)
    {
        var isFree = _door.TryEnter();
        var since = Interlocked.Read(ref _entered);
        if (!isFree && (since == 0 || Stopwatch.GetElapsedTime(since) < _eventTimeout))
        {
            SDL_Delay(1);
            return;
        }
        try
        {
            poll();
        }
        finally
        {
            _polls++;
            if (isFree) _door.Exit();
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void FillStream(nint user, SDL_AudioStream* stream, int bytes, int total)
    {
        const int most = 4096;
        _isAsked = true;
        var pairs = stackalloc float[most];
        for (var left = (bytes + 7) / 8 * 2; left > 0; left -= most)
        {
            var count = Math.Min(left, most);
            _mixer?.Mix(new Span<float>(pairs, count));
            SDL_PutAudioStreamData(stream, (nint)pairs, count * sizeof(float));
        }
    }

    /// <summary>Devices named like the one that plays. When it is lost, SDL goes on asking for its sounds, but it is missing here; others
    /// may come and go.</summary>
    private static int CountLike(SDL_AudioStream* stream)
    {
        var name = SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(stream));
        using var devices = SDL_GetAudioPlaybackDevices();
        var count = 0;
        for (var i = 0; i < devices?.Count; i++) count += SDL_GetAudioDeviceName(devices[i]) == name ? 1 : 0;
        return count;
    }

    /// <summary>Linux's own library tells in eight lines that there is no device. Once is enough.</summary>
    private static void SilenceAlsaErrors()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var alsa)) return;
        if (!NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out var handle)) return;
        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, int, nint, int, nint, void>, int>)handle)(&IgnoreAlsaError);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void IgnoreAlsaError(nint file, int line, nint function, int error, nint format)
    {
    }

    /// <summary>No device at all leaves the game silent, never stopped. Tries that find none grow rarer.</summary>
    private void RunThread()
    {
        for (var delay = PollMilliseconds; !_isOver; delay = Math.Min(delay * 2, MaxRetryMilliseconds))
        {
            Opening?.Invoke();
            if (_isOver) return;
            var isOpen = false;
            Enter(() => isOpen = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO));
            if (isOpen && Play(MaxSilenceMilliseconds + delay)) delay = PollMilliseconds;
            else if (delay == PollMilliseconds) SilenceAlsaErrors();
            if (!_isOver) _wakeUp.WaitOne(delay);
            // SDL tells the main thread of each device that is lost, and crashes there when it was closed before that.
            for (var polls = _polls; isOpen && !_isOver && _polls - polls < 2;) _wakeUp.WaitOne(PollMilliseconds / 10);
            if (isOpen) Enter(static () => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO));
        }
    }

    /// <summary>Until the end, or until the device is lost.</summary>
    /// <param name="timeout">Milliseconds in which nobody asks for sounds.</param>
    /// <returns>Whether anything was heard.</returns>
    private bool Play(int timeout)
    {
        const SDL_AudioDeviceID standard = (SDL_AudioDeviceID)0xFFFFFFFF;
        var spec = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Mixer.Rate };
        var stream = SDL_OpenAudioDeviceStream(standard, &spec, &FillStream, 0);
        if (stream == null) return false;
        _mixer = new Mixer(live: true);
        lock (_gate)
        {
            if (!_isOver) Sounds.Device = _mixer; // what plays already is heard from where it is by now
        }
        var (wasHeard, devices) = (false, CountLike(stream));
        for (var silent = 0; !_isOver && silent < timeout && CountLike(stream) is var now && now >= devices; devices = now)
        {
            _isAsked = false;
            if (_isPaused) SDL_PauseAudioStreamDevice(stream);
            else SDL_ResumeAudioStreamDevice(stream);
            _wakeUp.WaitOne(_isPaused ? Timeout.Infinite : PollMilliseconds);
            silent = _isAsked || _isPaused ? 0 : silent + PollMilliseconds;
            wasHeard |= _isAsked;
        }
        lock (_gate)
        {
            if (!_isOver) Sounds.Device = Sounds.Silence;
        }
        SDL_DestroyAudioStream(stream); // waits for its thread
        _mixer.Dispose();
        _mixer = null;
        return wasHeard;
    }

    private void Enter(Action action)
    {
        lock (_door)
        {
            Interlocked.Exchange(ref _entered, Stopwatch.GetTimestamp());
            action();
            Interlocked.Exchange(ref _entered, 0);
        }
    }

    private void Pause(bool paused)
    {
        _isPaused = paused;
        _wakeUp.Set();
    }
}
