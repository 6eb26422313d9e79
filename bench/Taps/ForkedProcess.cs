using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Fernhallow.Bench;

/// <summary>
/// A copy of this process as it is now, in which something can be tried that never happened here. Only the calling thread lives on in it,
/// so it can't begin work on others; Linux alone can do it, and the runtime has to be started as <see cref="RequiredVariables"/> says.
/// </summary>
internal static partial class ForkedProcess
{
    /// <summary>With these the runtime does everything on the calling thread.</summary>
    internal static readonly (string Name, string Value)[] RequiredVariables =
    [
        ("DOTNET_gcConcurrent", "0"), ("DOTNET_TieredCompilation", "0"), ("DOTNET_EnableWriteXorExecute", "0"),
        ("DOTNET_PROCESSOR_COUNT", "1"),
        ("GLIBC_TUNABLES", "glibc.pthread.stack_cache_size=1000000000000"), // stacks of threads that a copy hasn't got are never given back
    ];

    private const int SigAlrm = 14;
    private const int SigKill = 9;
    private const int ParentDeathSignal = 1;
    private const int NoWait = 1;
    private const int MaxTries = 9;
    private const int GarbageCollectionSeconds = 20;
    private const int Megabyte = 1 << 20;

    private static int _stack = 8 * Megabyte;

    /// <summary>Makes the code of all methods ready, which each copy would otherwise do for itself.</summary>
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
                    // belongs to another system
                }
            }
        }
    }

    /// <param name="seconds">After which it is ended, as when it waits for a thread that it hasn't got; 0 for never.</param>
    /// <returns>The number of the copy, for <see cref="Await"/>.</returns>
    internal static int Start(Action act, int seconds = 0)
    {
        var twin = Fork();
        if (twin != 0) return twin;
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
        Exit(code); // without a word to files and threads that belong to the first one
        return 0;
    }

    /// <summary>What another thread holds at that moment is never given back in the copy, so it may wait for ever, or break off: then
    /// there is another one.</summary>
    internal static int StartWithRetries(Action act, int seconds)
    {
        var sign = Path.GetTempFileName();
        for (var tries = 0; ; tries++)
        {
            var twin = Start(
                () =>
                {
                    GC.Collect(); // it needs most of what others may hold
                    File.Delete(sign);
                    _ = SetAlarm(seconds);
                    act();
                }, GarbageCollectionSeconds);
            while (File.Exists(sign) && WaitPid(twin, out _, NoWait) == 0) Sleep(50);
            if (!File.Exists(sign) || tries == MaxTries) return twin;
        }
    }

    /// <summary>Other threads may end what they are doing; a copy that is made meanwhile would wait for them in vain.</summary>
    internal static void Sleep(int milliseconds)
    {
#pragma warning disable RS0030 // the game must stand still meanwhile
        Thread.Sleep(milliseconds);
#pragma warning restore RS0030
    }

    /// <returns>Why it has not done its work; nothing if it has.</returns>
    internal static string Await(int twin)
    {
        if (WaitPid(twin, out var status, 0) != twin) return "nobody knows it";
        return (status & 0x7f, status >> 8) switch
        {
            (0, 0) => "",
            (0, _) => "fault",
            (SigAlrm, _) => "took too long",
            var (signal, _) => string.Create(CultureInfo.InvariantCulture, $"signal {signal}"),
        };
    }

    /// <summary>The runtime still reads the stacks of threads that live on in the first process alone, and breaks off when a new thread has
    /// written over one. Whoever needs a bigger one than they all are gets its own.</summary>
    private static void EnlargeDefaultStack()
    {
        _stack += Megabyte;
        var wishes = new long[8];
        _ = PthreadAttrInit(wishes);
        _ = PthreadAttrSetStackSize(wishes, _stack);
        _ = PthreadSetAttrDefault(wishes);
    }

    [LibraryImport("libc", EntryPoint = "pthread_attr_init")]
    private static partial int PthreadAttrInit([In, Out] long[] wishes);

    [LibraryImport("libc", EntryPoint = "pthread_attr_setstacksize")]
    private static partial int PthreadAttrSetStackSize([In, Out] long[] wishes, nint size);

    [LibraryImport("libc", EntryPoint = "pthread_setattr_default_np")]
    private static partial int PthreadSetAttrDefault([In] long[] wishes);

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
