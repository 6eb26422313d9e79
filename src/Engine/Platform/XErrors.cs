using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>X ends a program at the first request that it refuses, such as an OpenGL context without a driver. The game has other ways
/// then.</summary>
internal static unsafe partial class XErrors
{
    /// <summary>Call it when the window system is X11, before the first window.</summary>
    internal static void Survive() => SetErrorHandler(&GoOn);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GoOn(nint display, nint error) => 0;

    [LibraryImport("libX11.so.6", EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);
}
