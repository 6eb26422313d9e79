/*
 * Holds the name under which a button's click is played.
 */
namespace Fernhallow.Presentation;

public static class AudioKeys
{
    public const string BUTTON_CLICK = "FX_Plop";
}
