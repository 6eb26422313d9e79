/*
 * Links the pool keys of tiles with the methods that build them, and hands a manager, the previews
 * and three windows to the registries of MainGame. It passes delegates instead of finished
 * objects, so the controller isn't constructed by this call.
 */
namespace Fernhallow;

/// <summary>Registers the windows in which neighbours are dressed, with their tiles and previews.</summary>
internal static class CustomizeSetup
{
    internal static void Register()
    {
        MainPools.Add(PoolKeys.CharacterTabSelectButton, TargetTabs.Neighbour);
        MainPools.Add(PoolKeys.CharClothesButton, ChoiceTiles.Clothes);
        MainPools.Add(PoolKeys.CharHairColorButton, ChoiceTiles.HairColor);
        MainPools.Add(PoolKeys.CharHairStyleButton, ChoiceTiles.HairStyle);
        MainPools.Add(PoolKeys.StoreClothesButton, InventoryWindow.Display);
        MainGame.Managers.Add(static () => new CharCustomizeController());
        MainGame.World.Add(WardrobePreviews.Compose);
        MainGame.Windows.Add(WardrobeWindow.Compose);
        MainGame.Windows.Add(InventoryWindow.Compose);
        MainGame.Windows.Add(NameChangeWindow.Compose);
    }
}
