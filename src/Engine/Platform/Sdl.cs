using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

internal static class Sdl
{
    /// <summary>Logs the reason if a call has failed, and returns its result.</summary>
    internal static bool Check(SDLBool succeeded, string what)
    {
        if (!succeeded) Log.Warning($"{what} failed: {SDL_GetError()}");
        return succeeded;
    }
}
