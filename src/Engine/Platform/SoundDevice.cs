using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// Default sound device of the computer. When headphones are plugged in, the sound moves to them. SDL requests samples from the
/// <see cref="Mixer"/> on a thread of its own. A second thread opens, pauses and closes the device, and opens it again if the sound service
/// was lost or starts late. SDL recommends the main thread for this. But a sound service that hangs would stop the whole game there, and on
/// the second thread it only silences the game. Because of the second thread, the events of SDL must be read with <see cref="PollSafely"/>.
/// </summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int PollMilliseconds = 500; // time between two checks of the device
    private const int MaxSilenceMilliseconds = 2000; // the sound service counts as lost if it requests no samples for this time
    private const int MaxRetryMilliseconds = 16_000;

    /// <summary>Time that the sound service gets to close the device.</summary>
    private static readonly TimeSpan _closeTimeout = TimeSpan.FromSeconds(1);

    /// <summary>Longest time for which events wait while SDL opens or closes the device.</summary>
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
        SDL_SetHint("SDL_AUDIO_DEVICE_SAMPLE_FRAMES", "4096"); // smaller buffers leave gaps if the thread wakes up late
        Loop.PauseChanged += Pause;
        _thread = new Thread(RunThread) { IsBackground = true, Name = "Sound device" };
        _thread.Start();
    }

    /// <summary>Called before the device is opened. Tests use it to simulate a service that hangs.</summary>
    internal static Action? Opening { get; set; }

    /// <summary>
    /// Whether the sound service still blocks the thread after <see cref="Dispose"/>. Don't wait for this thread, because it may never end.
    /// </summary>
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
        if (!_thread.Join(_closeTimeout)) Log.Warning("The sound device doesn't close in time. The game ends without waiting for it.");
    }

    /// <summary>
    /// Reads the events of SDL. This also reads SDL's list of sound devices, and crashes if the list changes meanwhile. So events wait for
    /// a few frames while the device is opened or closed, but not longer, in case the sound service hangs.
    /// </summary>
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

    /// <summary>
    /// Returns the number of devices with the same name as the one that is playing. If this number becomes smaller, the device was probably
    /// lost. SDL doesn't show this in another way, because it still requests samples.
    /// </summary>
    private static int CountLike(SDL_AudioStream* stream)
    {
        var name = SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(stream));
        using var devices = SDL_GetAudioPlaybackDevices();
        var count = 0;
        for (var i = 0; i < devices?.Count; i++) count += SDL_GetAudioDeviceName(devices[i]) == name ? 1 : 0;
        return count;
    }

    /// <summary>Turns off the error messages of the Linux sound library, which writes eight lines whenever there is no device.</summary>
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

    /// <summary>
    /// Opens the device and plays until the game ends. Without a device, the game is silent, and the attempts to open one become less
    /// frequent.
    /// </summary>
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
            // Waits until the main thread has read the events twice. SDL reports each lost device to the main thread, and would crash there
            // if its sound system had been closed before.
            for (var polls = _polls; isOpen && !_isOver && _polls - polls < 2;) _wakeUp.WaitOne(PollMilliseconds / 10);
            if (isOpen) Enter(static () => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO));
        }
    }

    /// <summary>Plays until the game ends or the device is lost.</summary>
    /// <param name="timeout">Milliseconds without a request for samples after which the device counts as lost.</param>
    /// <returns>Whether any samples were requested.</returns>
    private bool Play(int timeout)
    {
        const SDL_AudioDeviceID standard = (SDL_AudioDeviceID)0xFFFFFFFF;
        var spec = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Mixer.Rate };
        var stream = SDL_OpenAudioDeviceStream(standard, &spec, &FillStream, 0);
        if (stream == null) return false;
        _mixer = new Mixer(live: true);
        lock (_gate)
        {
            if (!_isOver) Sounds.Device = _mixer; // sounds that are already playing continue at their current position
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
        SDL_DestroyAudioStream(stream); // waits for the thread of SDL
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
