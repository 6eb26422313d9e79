/*
 * Plays random sequences of actions in the village and compares the game after each one with a
 * model of what the player has chosen. The private fields are this model: the player, the age, the
 * analytics setting, the coins in the village and the coins in each cloud copy. ChangeSomething
 * chooses an action that is possible in the current state, and the action works through the game's
 * windows and updates the model. CheckAccount then compares both. An action that changes the game
 * but not the model makes a later check fail.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Changes the account, the cloud copy, the analytics setting and the age in a random order, with restarts in between. The last choice has
/// to apply each time.
/// </summary>
public sealed class AccountChangesTests : VillageGame
{
    private const string Guest = "Guest";
    private const string AccountsOption = "Allow accounts and the balloon post";

    private readonly List<string> _steps = [];
    /// <summary>
    /// The addresses registered so far in this run. They decide whether SignInOrRegister fills in
    /// the form for a new account or the one for signing in.
    /// </summary>
    private readonly HashSet<string> _accounts = [];

    /// <summary>The coins in the cloud copy of each player. The key is the player's name in the account window.</summary>
    private readonly Dictionary<string, int> _copies = [];
    private Random _random = new(0);
    /// <summary>
    /// The text that the account window shows for the player: an address, or Guest. It is null
    /// after signing out. It stays set while the age or the analytics setting forbids accounts,
    /// because the player has to be signed in again as soon as they are allowed.
    /// </summary>
    private string? _player;
    private int _age = 30;
    private bool _allowsAnalytics = true;
    private int _coins;

    /// <summary>
    /// Accounts need an age of at least 16 and the analytics setting. The tests alternate between
    /// the ages 30 and 9.
    /// </summary>
    private bool IsAllowed => _age > 15 && _allowsAnalytics;

    [Theory]
    [InlineData(3)]
    [InlineData(16)]
    public void After_random_changes_of_account_and_privacy_the_players_last_choice_applies(int seed)
    {
        _random = new Random(seed);
        CCPA.SetAge(_age);
        Game.Run(1.5f);
        // Each call of ChangeSomething adds one entry to _steps, so a run has 24 actions. Later
        // details are appended to an entry and don't count.
        while (_steps.Count < 24)
        {
            try
            {
                ChangeSomething();
                CheckAccount();
            }
            catch (Exception exception)
            {
                // The message lists the actions up to the failure, because the seed alone doesn't
                // show what has happened. The first exception stays available as the inner one.
                throw new InvalidOperationException("After " + string.Join(", ", _steps), exception);
            }
        }
    }

    private void ChangeSomething()
    {
        // "earn" raises the expected coins by 10 and adds the difference to the game's coins, so
        // it adds 10 coins if both agree.
        List<(string Name, Action Act)> choices =
        [
            ("earn", () => Money.AddCoins((_coins += 10) - Money.Coins)),
            ("leave and come back", () => RestartAndWait(killed: _random.Next(2) == 0)),
            ("count", ToggleAnalytics), ("age", ChangeAge),
        ];
        // Repeated entries make an action more likely: without a player, signing in or registering
        // is chosen in 4 of 9 cases.
        if (IsAllowed && _player == null) choices.AddRange(
            [("enter", SignInOrRegister), ("enter", SignInOrRegister), ("enter", SignInOrRegister), ("enter", SignInOrRegister),
            ("a guest", SignInAsGuest)]);
        if (IsAllowed && _player != null)
        {
            choices.AddRange(
                [("send", Send), ("send", Send), ("sign out", SignOut), ("sign out", SignOut), ("send and leave", SendAndSignOut)]);
            if (_copies.ContainsKey(_player)) choices.Add(("delete", Delete));
        }
        var (name, action) = choices[_random.Next(choices.Count)];
        // The name is added before the action runs, because actions append details to the last
        // entry and a failure inside the action has to show its name.
        _steps.Add(name);
        action();
    }

    /// <summary>Checks the account window and the services that need the player's permission.</summary>
    private void CheckAccount()
    {
        // Signing in and out takes time, for instance after a restart, so the state is awaited
        // before the exact comparison.
        Await(() => FirebaseManager.IsLoggedIn() == (IsAllowed && _player != null));
        Assert.Equal((IsAllowed, IsAllowed && _player != null), (FirebaseManager.CollectsData, FirebaseManager.IsLoggedIn()));
        OpenSettings();
        Assert.Equal(IsAllowed, Scenes.Find<SettingsUI>()!.accountButton.Owner.Active);
        if (IsAllowed) OpenAccount();
        Assert.Equal(_coins, Money.Coins);
        if (!IsAllowed || _player == null) return;
        Assert.Contains(Scenes.FindAll<Label>(), l => l.Owner.ActiveInScene && l.Text == _player);
        Assert.Equal((true, _copies.ContainsKey(_player)),
            (CloudManager.Instance.CanUpload, Scenes.Find<CloudDataView>()!.deleteAccount.IsInteractable));
    }

    private void RestartAndWait(bool killed = false)
    {
        if (killed) Game.Run(4); // changes are saved within 4 seconds
        Restart(killed);
        Game.Run(1.5f);
    }

    private void ToggleAnalytics()
    {
        OpenPrivacy();
        var checkbox = Scenes.FindAll<Toggle>().Single(static t => t.Owner.GetBelow<Label>().Any(static l => l.Text == AccountsOption));
        // For a child the checkbox has to be off even if _allowsAnalytics is still true from the
        // time before.
        Assert.Equal(IsAllowed, checkbox.Value);
        if (_age < 16) return; // the setting has no effect for children
        Game.Tap(checkbox.Owner.Transform.WorldPosition);
        Game.Run(0.5f);
        _allowsAnalytics = !_allowsAnalytics;
        // Only a signed-in player who switches the setting off is asked about the account. "Let it
        // rest" keeps _player, so the account has to come back later, while signing out clears it.
        if (_allowsAnalytics || _player == null) return;
        if (_random.Next(3) > 0) Press("Let it rest");
        else ConfirmSignOut();
    }

    private void ChangeAge()
    {
        // Swaps the two ages: 39 - 30 = 9 and 39 - 9 = 30.
        _age = 39 - _age;
        OpenPrivacy();
        Scenes.Find<AgeGate>()!.ageSlider.Value = _age;
        Press("OK");
    }

    private void SignInOrRegister()
    {
        OpenAccount();
        var email = _random.Next(2) == 0 ? "ann@fernhallow.example" : "bo@fernhallow.example";
        _steps[^1] += " as " + email;
        // Add returns true only for a new address, so the first visit registers and later ones
        // sign in.
        if (_accounts.Add(email))
        {
            var panel = Scenes.Find<RegisterView>()!;
            (panel.displayNameField.Value, panel.emailField.Value, panel.passwordField.Value) = ("Ann", email, "acorns");
            Press("Create account");
        }
        else
        {
            Press("I have an account");
            var panel = Scenes.Find<LoginView>()!;
            (panel.emailField.Value, panel.passwordField.Value) = (email, "acorn");
            Press("Sign in");
            // The password "acorn" is wrong on purpose. The error has to appear before the right
            // one is entered, otherwise the second attempt could overlap with the first.
            Await(() => panel.errorMessageTxt.Owner.Label().Text == Localization.Get("on_wrong_password"));
            Game.Run(0.5f);
            panel.passwordField.Value = "acorns";
            Press("Sign in");
        }
        Await(FirebaseManager.IsLoggedIn);
        // Has to be set before AwaitCopyCheck, which returns at once if there is no player.
        _player = email;
        AwaitCopyCheck();
    }

    private void SignInAsGuest()
    {
        OpenAccount();
        Press("I have an account");
        Press("As a guest");
        Await(FirebaseManager.IsLoggedIn);
        _player = Guest;
        AwaitCopyCheck();
    }

    private void Send()
    {
        OpenAccount();
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        _copies[_player!] = _coins;
    }

    /// <summary>Signs out or changes the age while the copy is still being sent.</summary>
    private void SendAndSignOut()
    {
        OpenAccount();
        Press("Send a copy up");
        // The copy is recorded without waiting for the message: an upload that has begun has to
        // arrive even if the player leaves immediately afterwards.
        _copies[_player!] = _coins;
        if (_random.Next(2) == 0) ConfirmSignOut();
        else ChangeAge();
    }

    private void Delete()
    {
        OpenAccount();
        if (!_copies.Remove(_player!)) return; // without a copy, there is nothing to delete
        Press("Delete copy");
        Game.Run(0.5f);
        Press("Delete copy"); // the button that confirms the deletion has the same text
        Await(static () => IsMessageShown("Cloud_Deleted"));
    }

    private void SignOut()
    {
        OpenAccount();
        ConfirmSignOut();
    }

    private void ConfirmSignOut()
    {
        Press("Sign out");
        Game.Run(0.5f);
        if (_player == Guest)
        {
            Press("Sign out"); // confirms the warning that a guest can't sign in again
            _copies.Remove(Guest);
        }
        _player = null;
    }

    private void OpenSettings()
    {
        // Closes one window after another and gives each 0.7 seconds before looking for the next,
        // so the settings open with nothing above them.
        for (Game.Run(0.7f); Menu.IsShowingAnyWindow(); Game.Run(0.7f)) Menu.GoBack();
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
    }

    private void OpenPrivacy()
    {
        OpenSettings();
        Press("Privacy");
        Game.Run(0.7f);
    }

    private void OpenAccount()
    {
        if (!Menu.IsWindowShowing(AccountWindow.Id))
        {
            OpenSettings();
            Press("Account");
            Game.Run(0.7f);
        }
        AwaitCopyCheck();
    }

    /// <summary>Waits for the check of the cloud copy. If the copy is a different village, one of the two is chosen at random.</summary>
    private void AwaitCopyCheck()
    {
        if (_player == null) return;
        // The check ends in one of two ways: the copy can be sent, or the question about two
        // different villages appears.
        Await(static () =>
            Scenes.Find<CloudDataView>() is { uploadSave.IsInteractable: true } || Scenes.Find<CloudDifferenceManager>() != null);
        Game.Run(1.7f);
        if (Scenes.Find<CloudDifferenceManager>() == null) return;
        // Throws if the model has no copy for this player, so a question without a reason fails
        // the test.
        var copy = _copies[_player];
        if (_random.Next(2) == 0)
        {
            _steps[^1] += " (keeps this village)";
            Press("Keep the one here");
            Await(static () => IsMessageShown("Cloud_SentHere"));
            _copies[_player] = _coins;
            return;
        }
        _steps[^1] += " (takes the other village)";
        Press("Keep the one up there");
        // The village now has the coins of the copy. After the restart, OpenAccount calls this
        // method again, and it finds no difference any more.
        _coins = copy;
        Game.Run(0.5f);
        RestartAndWait();
        OpenAccount();
    }

    private static bool IsMessageShown(string key) => Scenes.FindAll<Label>().Any(l => l.Text == Localization.Get(key));

    private void Await(Func<bool> condition) => StandInServer.Await(Game, condition);

    private void Press(string text)
    {
        Control? control = null;
        // Waits up to 5 seconds for a control with this text that can really be tapped. Several
        // windows may contain the same text, so a covered control is passed over.
        Game.RunUntil(() => (control = Scenes.FindAll<Control>().FirstOrDefault(c =>
            c.IsInteractable && c.Owner.GetBelow<Label>().Any(l => l.Text == text) && IsTappable(c))) != null, 5);
        Game.Tap(CenterOf(control!));
        Game.Run(0.1f);
    }

    /// <summary>
    /// The topmost hit at the centre has to belong to this control, otherwise a tap would reach
    /// whatever lies above it.
    /// </summary>
    private static bool IsTappable(Control control) =>
        EventSystem.Enabled && EventSystem.HitsAt(CenterOf(control)).FirstOrDefault()?.GetAbove<Control>() == control;

    private static Vector2 CenterOf(Control control) => control.Owner.Transform.ToScreen(control.Owner.Transform.Bounds.Center);
}
