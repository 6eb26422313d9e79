/*
 * Passes on the news that a promotion was closed, through a static event whose listeners a restart
 * drops.
 */
namespace Fernhallow.Online;

/// <summary>One other game.</summary>
[Seam("the item itself")]
public static class CrossPromoItem
{
    private static readonly ResetAtRestart _reset = new(() => OnCloseCrossPromo = null);

    public static event Action? OnCloseCrossPromo;

    internal static void RaiseClosed() => OnCloseCrossPromo.Raise();
}
