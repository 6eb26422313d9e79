/*
 * Fills the registries with the online features: services for every scene go to Splash.Services,
 * those that belong to the village go to MainGame. FirebaseManager gets its knowledge of the game
 * through two delegates, which are set before its factory is added. Two services also get built-in
 * handlers, which produce their replies in the program.
 */
namespace Fernhallow;

/// <summary>Registers the online services: accounts, the cloud save, ads, codes for presents, and sharing.</summary>
public static class OnlineSetup
{
    public static void Register()
    {
        Splash.Services.Add(static () => new ShareManager());
        // The pattern is false both when there is no main scene and when it isn't initialized yet,
        // so the delegate can be called in any scene.
        FirebaseManager.HasVillage = static () => Scenes.The<MainSceneController>() is { Initialized: true };
        // Gives null as long as no tutorial block is finished.
        FirebaseManager.LastStep = static () => TutorialManager.LastFinishedBlock?.Order;
        // The addresses are checked when the factory runs, not during registration, so messaging
        // and the database are each switched on only if their own address is set by then.
        Splash.Services.Add(static () => new FirebaseManager
        {
            usesMessaging = ServiceAddresses.IsSet(Messaging.Service), usesDatabase = ServiceAddresses.IsSet(DeviceSettings.Service),
        });
        Splash.Services.Add(static () => new ToolAnalitycsManager());
        BuiltInAccounts.Register();
        MainGame.Managers.Add(static () => new GraphqlServices());
        MainGame.Managers.Add(static () => new ZeltAuthenticationManager());
        MainGame.Managers.Add(static () => new PlayGamesSetup());
        MainGame.Managers.Add(static () => new PlayGamesManager());
        MainGame.Managers.Add(static () => new LocalData());
        MainGame.World.Add(Cloud);
        MainGame.World.Add(CloudDifferenceManager.Compose);
        MainGame.Windows.Add(AccountWindow.Compose);
        MainGame.Windows.Add(CopyDeletionWindow.Compose);
        ServiceClient.SetBuiltInHandler("rewards", SecretWordTable.Answer);
        // Every request gets the same reply, with null as the application.
        ServiceClient.SetBuiltInHandler("crosspromo", static _ => ServiceClient.Json("""{"data":{"application":null,"cdnUrl":""}}"""));
        Splash.Services.Add(static () => new HttpRequestCore());
        Splash.Services.Add(static () => new CrossPromoManager());
        Splash.Services.Add(static () => new AttributionManager());
        MainGame.Windows.Add(SafeboxControllerUI.Compose);
        Splash.Services.Add(static () => new ScreenTaker());
        Splash.Overlays.Add(ShareSheet.Compose);
        Splash.Overlays.Add(FlashEffect.Compose);
        Splash.Overlays.Add(AdScreen.Compose);
        NoAdPopup.Register();
        MainMenu.Entries.Add(new MenuEntry(50, "icon-codes", Ui.Key("Menu_Codes"), WindowIDs.SAFECODES_WINDOW_ID));
    }

    /// <summary>
    /// Composes the cloud objects for four records: the avatar, the player's profile, the clothes
    /// and the looks. Another record to be handled there needs its id in this list.
    /// </summary>
    internal static SceneObject Cloud() => CloudTemplates.Compose(
        AvatarManager.RecordId, PlayerProfileManager.RecordId, ClothesInventoryController.RecordId, LooksInventoryController.RecordId);
}
