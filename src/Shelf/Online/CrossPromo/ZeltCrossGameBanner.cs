/*
 * Has the base class load its picture from the game's socialImage.
 */
namespace Fernhallow;

public sealed class ZeltCrossGameBanner : ZeltCrossPicture
{
    private protected override string AddressOf(ZeltGame game) => game.socialImage;
}
