/*
 * Opens the account window for an adult player and offers the steps of signing in as single calls.
 * The constructor sets the age and calls Open, and a test has to call Open again after a restart.
 * Register and SignIn fill in the fields of their panels and press the button. Register also waits
 * for the outcome, whereas the caller of SignIn has to do this with Await.
 */
namespace Fernhallow.Tests;

/// <summary>Base class of tests that sign in through the account window of the village, as players do.</summary>
public abstract class AccountGame : VillageGame
{
    private protected const string Robin = "robin@fernhallow.example";

    private protected AccountGame()
    {
        Preferences.Set("PlayerAge", 30);
        Open();
    }

    /// <summary>
    /// Also finds a hidden panel, so its message or its state can be read while another panel is
    /// shown.
    /// </summary>
    private protected static T Panel<T>() where T : AccountPanel => Scenes.Find<T>(includeInactive: true)!;

    private protected static string ShownMessage<T>() where T : AccountPanel => Panel<T>().errorMessageTxt.Owner.Label().Text;

    private protected static bool IsMessageShown(string key) => Scenes.FindAll<Label>().Any(l => l.Text == Localization.Get(key));

    private protected void Open()
    {
        Game.Run(1.5f); // a transition of leaves covers the village at first
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Press("Account");
        // The window begins with the form for a new account if nobody is signed in, and with the
        // cloud copy otherwise. Either one means that it is ready.
        Game.RunUntil(static () => Scenes.Find<AuthViewController>() is { registerView.Active: true } or { cloudDataView.Active: true }, 5);
        Game.Run(0.7f);
    }

    private protected void Await(Func<bool> condition) => StandInServer.Await(Game, condition);

    private protected void Press(string text)
    {
        Button? button = null;
        Game.RunUntil(() =>
            (button = Scenes.FindAll<Button>()
                .FirstOrDefault(b => b.IsInteractable && b.Owner.GetBelow<Label>().Any(l => l.Text == text))) != null, 5);
        Game.Tap(button!.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center));
        Game.Run(0.1f);
    }

    private protected void Register(string name, string email, string password, string? errorKey = null)
    {
        var panel = Panel<RegisterView>();
        (panel.displayNameField.Value, panel.emailField.Value, panel.passwordField.Value) = (name, email, password);
        Press("Create account");
        // Without an errorKey the registration has to succeed, which the new player's name shows.
        // With one, the message has to appear and nobody may be signed in.
        Await(() =>
            errorKey == null ? FirebaseManager.firebaseUser?.DisplayName == name
            : ShownMessage<RegisterView>() == Localization.Get(errorKey));
        if (errorKey != null) Assert.Equal((Localization.Get(errorKey), false),
            (ShownMessage<RegisterView>(), FirebaseManager.IsLoggedIn()));
        else Await(static () => CloudManager.Instance.CanUpload); // the game looks for an older cloud copy first
        Game.Run(0.3f);
    }

    private protected void SignIn(string email, string password)
    {
        // Changes to the form for signing in if necessary. Tests therefore also call this method
        // with empty texts just to get there.
        if (!Panel<LoginView>().Running) Press("I have an account");
        var panel = Panel<LoginView>();
        (panel.emailField.Value, panel.passwordField.Value) = (email, password);
        Press("Sign in");
    }
}
