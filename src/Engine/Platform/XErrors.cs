using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>
/// Handles errors of X11. By default, X11 ends the program at the first request that fails, such as an OpenGL context without a driver. The
/// game can continue without it. If X11 itself ends, by a crash or at the end of the session, the game is saved and ends as usual.
/// </summary>
internal static unsafe partial class XErrors
{
    /// <summary>Installs the handlers. Call this before the first window is opened, and only on X11.</summary>
    internal static void IgnoreErrors()
    {
        SetErrorHandler(&OnError);
        SetLossHandler(&OnConnectionLost);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnError(nint display, nint error) => 0;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnConnectionLost(nint display)
    {
        Loop.Quit();
        Environment.Exit(0); // if this method returned, X11 would kill the process
        return 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    [LibraryImport("libX11.so.6", EntryPoint = "XSetIOErrorHandler")]
    private static partial nint SetLossHandler(delegate* unmanaged[Cdecl]<nint, int> handler);
}
