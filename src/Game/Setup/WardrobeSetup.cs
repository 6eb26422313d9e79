/*
 * Puts the wardrobe together in one pass: balance, catalogues and stores register themselves, then
 * the avatar pool, managers, buttons and windows are added to the shared lists of the game.
 * CustomizeSetup adds its own share before the menu entry.
 */
namespace Fernhallow;

/// <summary>Registers clothes and looks, with the stores, managers and windows of the wardrobe.</summary>
public static class WardrobeSetup
{
    public static void Register()
    {
        WardrobeBalance.Register();
        ClothesCatalogue.Register();
        LookCatalogue.Register();
        WardrobeStores.Register();
        RarityColorsItemDisplay.Register();
        // The text is looked up inside the factory, so the names come from the language selected
        // when the list is created, not when Register runs.
        Resources.Register(NameList.Path, static () => new NameList(Localization.Get("Player_Names")));
        MainPools.Add(PoolKeys.AvatarPrefab, AvatarTemplate.Compose);
        MainGame.Managers.Add(static () => new AvatarManager());
        MainGame.Managers.Add(static () => new ClothesInventoryController());
        MainGame.Managers.Add(static () => new LooksInventoryController());
        MainGame.Managers.Add(static () => new StoreClothesController());
        MainGame.Managers.Add(static () => new LooksStoreController());
        MainGame.Managers.Add(static () => new LevelManager());
        MainGame.Hud.Add(LevelUpButton.Compose);
        MainGame.Hud.Add(ClothesStoreButton.Compose);
        MainGame.Windows.Add(StoreSuitcaseWindow.Compose);
        MainGame.Windows.Add(ConfirmPurchaseWindow.Compose);
        MainGame.Windows.Add(RevealWindow.Compose);
        CustomizeSetup.Register();
        // The entry refers to its window by ID only.
        MainMenu.Entries.Add(new MenuEntry(10, "icon-clothes", Ui.Key("Menu_Clothes"), WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID));
    }
}
