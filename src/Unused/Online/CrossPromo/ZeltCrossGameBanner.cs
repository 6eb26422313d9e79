/*
 * Shows the social image of a game through the loading in ZeltCrossImage.
 */
namespace Fernhallow;

public sealed class ZeltCrossGameBanner : ZeltCrossImage
{
    private protected override string AddressOf(ZeltGame game) => game.socialImage;
}
