/*
 * Has the base class load its picture from the game's storeIcon.
 */
namespace Fernhallow;

public sealed class ZeltCrossGameIcon : ZeltCrossPicture
{
    private protected override string AddressOf(ZeltGame game) => game.storeIcon;
}
