using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Fernhallow.Bench;

/// <summary>
/// A copy of this process in its present state, in which something can be tried without changing the original. Only the calling thread
/// exists in the copy, so the copy can't use background threads. Works only on Linux, and only if the runtime was started with
/// <see cref="RequiredVariables"/>.
/// </summary>
internal static partial class ForkedProcess
{
    /// <summary>Environment variables with which the runtime does all its work on the calling thread.</summary>
    internal static readonly (string Name, string Value)[] RequiredVariables =
    [
        ("DOTNET_gcConcurrent", "0"), ("DOTNET_TieredCompilation", "0"), ("DOTNET_EnableWriteXorExecute", "0"),
        ("DOTNET_PROCESSOR_COUNT", "1"),
        // the runtime still reads the stacks of threads that don't exist in the copy, so they must stay in memory
        ("GLIBC_TUNABLES", "glibc.pthread.stack_cache_size=1000000000000"),
    ];

    private const int SigAlrm = 14;
    private const int SigKill = 9;
    private const int ParentDeathSignal = 1;
    private const int NoWait = 1;
    private const int MaxTries = 9;
    private const int GarbageCollectionSeconds = 20;
    private const int Megabyte = 1 << 20;

    private static int _stack = 8 * Megabyte;

    /// <summary>Compiles all methods now. Otherwise each copy would have to do this again.</summary>
    internal static void Prepare(params IEnumerable<Assembly> programs)
    {
        const BindingFlags All =
            BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;
        foreach (var type in programs.SelectMany(static p => p.GetTypes()).Where(static t => !t.ContainsGenericParameters))
        {
            foreach (var method in type.GetMethods(All).Cast<MethodBase>().Concat(type.GetConstructors(All & ~BindingFlags.Static)))
            {
                if (method.IsAbstract || method.ContainsGenericParameters
                    || method.Attributes.HasFlag(MethodAttributes.PinvokeImpl)) continue;
                try
                {
                    RuntimeHelpers.PrepareMethod(method.MethodHandle);
                }
                catch (Exception fault) when (fault is PlatformNotSupportedException or DllNotFoundException)
                {
                    // the method can't be compiled here, because it belongs to another operating system
                }
            }
        }
    }

    /// <param name="seconds">Seconds after which the copy is killed, because it may wait for a thread that it doesn't have. 0 for no
    /// limit.</param>
    /// <returns>Process ID of the copy, for <see cref="Await"/>.</returns>
    internal static int Start(Action act, int seconds = 0)
    {
        var copyId = Fork();
        if (copyId != 0) return copyId;
        _ = Prctl(ParentDeathSignal, SigKill);
        _ = SetAlarm(seconds);
        EnlargeDefaultStack();
        var code = 0;
        try
        {
            act();
        }
        catch (Exception fault)
        {
            Console.Error.WriteLine(fault);
            code = 1;
        }
        Exit(code); // ends at once, without closing files and threads of the original process
        return 0;
    }

    /// <summary>
    /// Starts a copy, and replaces it if it hangs or crashes at its first garbage collection. This happens when another thread held a lock
    /// at the moment of copying, because nothing releases that lock in the copy.
    /// </summary>
    internal static int StartWithRetries(Action act, int seconds)
    {
        var markerFile = Path.GetTempFileName();
        for (var tries = 0; ; tries++)
        {
            var copyId = Start(
                () =>
                {
                    GC.Collect(); // needs most of the locks; if another thread held one of them, the copy hangs here and is replaced
                    File.Delete(markerFile);
                    _ = SetAlarm(seconds);
                    act();
                }, GarbageCollectionSeconds);
            while (File.Exists(markerFile) && WaitPid(copyId, out _, NoWait) == 0) Sleep(50);
            if (!File.Exists(markerFile) || tries == MaxTries) return copyId;
        }
    }

    /// <summary>Gives other threads time to finish their work. A copy that is made before would wait for them for ever.</summary>
    internal static void Sleep(int milliseconds)
    {
#pragma warning disable RS0030 // blocks this thread on purpose, because the game must not go on while other threads finish
        Thread.Sleep(milliseconds);
#pragma warning restore RS0030
    }

    /// <returns>Reason why the copy has failed. Empty if it succeeded.</returns>
    internal static string Await(int copyId)
    {
        if (WaitPid(copyId, out var status, 0) != copyId) return "the process is unknown";
        return (status & 0x7f, status >> 8) switch
        {
            (0, 0) => "",
            (0, _) => "exception",
            (SigAlrm, _) => "took too long",
            var (signal, _) => string.Create(CultureInfo.InvariantCulture, $"signal {signal}"),
        };
    }

    /// <summary>
    /// Gives new threads in the copy larger stacks than all threads had before, so that no new thread reuses an old stack. The runtime
    /// still reads the stacks of threads that exist only in the original process, and crashes if they have changed.
    /// </summary>
    private static void EnlargeDefaultStack()
    {
        _stack += Megabyte;
        var attributes = new long[8];
        _ = PthreadAttrInit(attributes);
        _ = PthreadAttrSetStackSize(attributes, _stack);
        _ = PthreadSetAttrDefault(attributes);
    }

    [LibraryImport("libc", EntryPoint = "pthread_attr_init")]
    private static partial int PthreadAttrInit([In, Out] long[] attributes);

    [LibraryImport("libc", EntryPoint = "pthread_attr_setstacksize")]
    private static partial int PthreadAttrSetStackSize([In, Out] long[] attributes, nint size);

    [LibraryImport("libc", EntryPoint = "pthread_setattr_default_np")]
    private static partial int PthreadSetAttrDefault([In] long[] attributes);

    [LibraryImport("libc", EntryPoint = "fork")]
    private static partial int Fork();

    [LibraryImport("libc", EntryPoint = "prctl")]
    private static partial int Prctl(int what, nint value);

    [LibraryImport("libc", EntryPoint = "_exit")]
    private static partial void Exit(int code);

    [LibraryImport("libc", EntryPoint = "alarm")]
    private static partial int SetAlarm(int seconds);

    [LibraryImport("libc", EntryPoint = "waitpid")]
    private static partial int WaitPid(int process, out int status, int options);
}
