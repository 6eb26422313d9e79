using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

internal static class Sdl
{
    /// <summary>Logs why a call failed, and passes its answer on.</summary>
    internal static bool Check(SDLBool succeeded, string what)
    {
        if (!succeeded) Log.Warning($"{what} failed: {SDL_GetError()}");
        return succeeded;
    }
}
