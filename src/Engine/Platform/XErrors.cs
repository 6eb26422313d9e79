using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>X ends a program at the first request that it refuses, such as an OpenGL context without a driver. The game has other ways
/// then. When X itself is gone, after a crash or as the session ends, the game ends as always, and saved.</summary>
internal static unsafe partial class XErrors
{
    /// <summary>Call it when the window system is X11, before the first window.</summary>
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
        Environment.Exit(0); // whoever returns from here is ended without a word
        return 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    [LibraryImport("libX11.so.6", EntryPoint = "XSetIOErrorHandler")]
    private static partial nint SetLossHandler(delegate* unmanaged[Cdecl]<nint, int> handler);
}
