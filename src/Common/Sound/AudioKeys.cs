/*
 * Names a sound by constant, so that callers needn't repeat the string.
 */
namespace Fernhallow;

public static class AudioKeys
{
    public const string BUTTON_CLICK = "FX_Plop";
}
