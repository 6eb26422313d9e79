/*
 * Shows the store icon of a game through the loading in ZeltCrossImage.
 */
namespace Fernhallow;

public sealed class ZeltCrossGameIcon : ZeltCrossImage
{
    private protected override string AddressOf(ZeltGame game) => game.storeIcon;
}
