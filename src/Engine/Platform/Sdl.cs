using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>What all of the platform layer needs of SDL: failures with their reason, and the small services of the desktop.</summary>
internal static unsafe class Sdl
{
    /// <summary>Logs why a call failed, and passes its answer on.</summary>
    internal static bool Check(SDLBool worked, string what)
    {
        if (!worked) Log.Warning($"{what} failed: {SDL_GetError()}");
        return worked;
    }

    internal static void OfferServices()
    {
        App.Open = static address => Check(SDL_OpenURL(address), "Opening an address");
        App.PasteText = static () => SDL_GetClipboardText() ?? "";
        App.CopyText = static text => Check(SDL_SetClipboardText(text), "Copying");
        App.AskBattery = static () =>
        {
            int percent;
            SDL_GetPowerInfo(null, &percent);
            return percent < 0 ? 1 : percent / 100f;
        };
        TextEntry.Paste = static () => App.Clipboard;
        TextEntry.Copy = static text => App.Clipboard = text;
    }
}
