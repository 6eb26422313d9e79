using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>The services of the real desktop, as long as the window is open.</summary>
internal sealed unsafe class SdlServices : DesktopServices
{
    internal override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => Sdl.Check(SDL_SetClipboardText(value), "Copying");
    }

    internal override float Battery
    {
        get
        {
            int percent;
            SDL_GetPowerInfo(null, &percent);
            return percent < 0 ? 1 : percent / 100f;
        }
    }

    internal override bool Open(string address) => Sdl.Check(SDL_OpenURL(address), "Opening an address");
}
