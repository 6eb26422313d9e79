/*
 * Takes a random walk through the windows of the game and compares the game with a small model
 * after each step. ChangeSomething picks an action that is possible at the moment, and the action
 * works the windows and updates the model fields: player, age, counting, coins and cloud copies.
 * CheckAccount then compares these fields with what the game shows. Opening the account window can
 * itself bring up the choice between two villages, so even a check may change the model. The
 * fields must follow each press exactly, or later steps fail far from the cause.
 */
namespace Fernhallow.Tests;

/// <summary>Somebody who changes every answer again and again, in the windows and with restarts in between: accounts, copies, counting and
/// age.</summary>
public sealed class ChangingAnswersTests : VillageGame
{
    private const string Guest = "Guest";
    private const string Counting = "Count what I use, to make the game better";

    private readonly List<string> _done = [];
    /// <summary>
    /// Players who have registered. Deleting a copy leaves them here, since the account itself
    /// remains.
    /// </summary>
    private readonly HashSet<string> _accounts = [];

    /// <summary>The coins of the village that lies in the cloud, by its player.</summary>
    private readonly Dictionary<string, int> _copies = [];
    /// <summary>
    /// Replaced by the seed of the test. Actions draw from it as well, so one more draw or choice
    /// anywhere changes all the steps that follow for that seed.
    /// </summary>
    private Random _luck = new(0);
    /// <summary>
    /// Null if nobody is signed in. It keeps its value while the player is a child or is not
    /// counted: the game must then act as if signed out, and know the player again once both
    /// answers allow it.
    /// </summary>
    private string? _player;
    private int _age = 30;
    private bool _isCounted = true;
    private int _coins;

    private bool IsAllowed => _age > 15 && _isCounted;

    [Theory]
    [InlineData(3)]
    [InlineData(16)]
    public void What_was_said_last_holds(int luck)
    {
        _luck = new Random(luck);
        CCPA.SetAge(_age);
        Game.Run(1.5f);
        while (_done.Count < 24)
        {
            try
            {
                ChangeSomething();
                CheckAccount();
            }
            catch (Exception fault)
            {
                // The action is noted before it runs, so the last name in the message is the step
                // that failed.
                throw new InvalidOperationException("After " + string.Join(", ", _done), fault);
            }
        }
    }

    private void ChangeSomething()
    {
        // Repeated entries are weights. With nobody signed in there are 4 + 5 = 9 choices, 4 of
        // them "enter", which keeps accounts in play for much of the walk.
        List<(string Name, Action Act)> choices =
        [
            ("earn", () => Money.AddCoins((_coins += 10) - Money.Coins)),
            ("leave and come back", () => RestartAndWait(killed: _luck.Next(2) == 0)),
            ("count", Count), ("age", Grow),
        ];
        if (IsAllowed && _player == null) choices.AddRange(
            [("enter", Enter), ("enter", Enter), ("enter", Enter), ("enter", Enter), ("a guest", EnterAsGuest)]);
        if (IsAllowed && _player != null)
        {
            choices.AddRange(
                [("send", Send), ("send", Send), ("sign out", SignOut), ("sign out", SignOut), ("send and leave", SendAndLeave)]);
            if (_copies.ContainsKey(_player)) choices.Add(("delete", Delete));
        }
        var (name, act) = choices[_luck.Next(choices.Count)];
        _done.Add(name);
        act();
    }

    /// <summary>In the account's window, and at everything that asks whether the player may be known.</summary>
    private void CheckAccount()
    {
        // Signing in and out takes time in the game, so the state is awaited before it is
        // compared.
        Await(() => FirebaseManager.IsLoggedIn() == (IsAllowed && _player != null));
        Assert.Equal((IsAllowed, IsAllowed && _player != null), (FirebaseManager.CollectsData, FirebaseManager.IsLoggedIn()));
        OpenSettings();
        Assert.Equal(IsAllowed, Scenes.Find<SettingsUI>()!.accountButton.Owner.Active);
        if (IsAllowed) OpenAccount();
        // Checked after OpenAccount, which may swap the village for the one in the cloud and so
        // change the expected coins.
        Assert.Equal(_coins, Money.Coins);
        if (!IsAllowed || _player == null) return;
        Assert.Contains(Scenes.FindAll<Label>(), l => l.Owner.ActiveInScene && l.Text == _player);
        Assert.Equal((true, _copies.ContainsKey(_player)),
            (CloudManager.Instance.CanUpload, Scenes.Find<CloudDataView>()!.deleteAccount.IsInteractable));
    }

    private void RestartAndWait(bool killed = false)
    {
        if (killed) Game.Run(4); // so long a save may wait
        Restart(killed);
        Game.Run(1.5f);
    }

    private void Count()
    {
        OpenPrivacy();
        var box = Scenes.FindAll<Toggle>().Single(static t => t.Owner.GetBelow<Label>().Any(static l => l.Text == Counting));
        // The box shows whether counting really happens and not the last answer: for a child it is
        // off even if _isCounted is true.
        Assert.Equal(IsAllowed, box.Value);
        if (_age < 16) return; // nobody counts children, whatever they press
        Game.Tap(box.Owner.Transform.WorldPosition);
        Game.Run(0.5f);
        _isCounted = !_isCounted;
        // Only switching off while signed in brings a question. Two times in three the player
        // stays signed in, otherwise Leave answers it with "Sign out".
        if (_isCounted || _player == null) return;
        if (_luck.Next(3) > 0) Press("Let it rest");
        else Leave();
    }

    private void Grow()
    {
        // Switches between 30 and 9: 39 - 30 = 9 and 39 - 9 = 30, one on each side of the limit of
        // 15.
        _age = 39 - _age;
        OpenPrivacy();
        Scenes.Find<AgeGate>()!.ageSlider.Value = _age;
        Press("OK");
    }

    private void Enter()
    {
        OpenAccount();
        var who = _luck.Next(2) == 0 ? "ann@fernhallow.example" : "bo@fernhallow.example";
        _done[^1] += " as " + who;
        // Add returns true only for a newcomer, who registers. Someone known signs in, first with
        // a wrong password, so that the error and the second try are covered too.
        if (_accounts.Add(who))
        {
            var panel = Scenes.Find<RegisterView>()!;
            (panel.displayNameField.Value, panel.emailField.Value, panel.passwordField.Value) = ("Ann", who, "acorns");
            Press("Create account");
        }
        else
        {
            Press("I have an account");
            var panel = Scenes.Find<LoginView>()!;
            (panel.emailField.Value, panel.passwordField.Value) = (who, "acorn");
            Press("Sign in");
            Await(() => panel.errorMessageTxt.Owner.Label().Text == Localization.Get("on_wrong_password"));
            Game.Run(0.5f);
            panel.passwordField.Value = "acorns";
            Press("Sign in");
        }
        Await(FirebaseManager.IsLoggedIn);
        // Set before AwaitBalloon, which returns at once without a player and looks up the
        // player's copy.
        _player = who;
        AwaitBalloon();
    }

    private void EnterAsGuest()
    {
        OpenAccount();
        Press("I have an account");
        Press("As a guest");
        Await(FirebaseManager.IsLoggedIn);
        _player = Guest;
        AwaitBalloon();
    }

    private void Send()
    {
        OpenAccount();
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        _copies[_player!] = _coins;
    }

    /// <summary>Before the balloon is back.</summary>
    private void SendAndLeave()
    {
        OpenAccount();
        Press("Send a copy up");
        // Noted as sent without waiting for the message: the copy has to arrive even if the player
        // signs out or becomes a child right away. It must come before Leave, which clears _player
        // and drops the copy of a guest.
        _copies[_player!] = _coins;
        if (_luck.Next(2) == 0) Leave();
        else Grow();
    }

    private void Delete()
    {
        OpenAccount();
        if (!_copies.Remove(_player!)) return; // another village has come meanwhile
        Press("Delete copy");
        Game.Run(0.5f);
        Press("Delete copy"); // the answer has the same words
        Await(static () => IsMessageShown("Cloud_Deleted"));
    }

    private void SignOut()
    {
        OpenAccount();
        Leave();
    }

    /// <summary>
    /// Needs a window with "Sign out" in reach, either the account window or the question after
    /// counting is switched off. The copy of a named player stays in _copies and can meet another
    /// village at the next sign-in.
    /// </summary>
    private void Leave()
    {
        Press("Sign out");
        Game.Run(0.5f);
        if (_player == Guest)
        {
            Press("Sign out"); // nothing leads back there
            _copies.Remove(Guest);
        }
        _player = null;
    }

    private void OpenSettings()
    {
        // Closes the open windows one by one, with a pause before each look, so that settings open
        // with nothing above them.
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
        AwaitBalloon();
    }

    /// <summary>Whoever finds another village in the cloud chooses one of the two.</summary>
    private void AwaitBalloon()
    {
        if (_player == null) return;
        // Either the copy can be sent, or the choice between two villages has appeared. After a
        // further pause the second look decides which case it is.
        Await(static () =>
            Scenes.Find<CloudDataView>() is { uploadSave.IsInteractable: true } || Scenes.Find<CloudDifferenceManager>() != null);
        Game.Run(1.7f);
        if (Scenes.Find<CloudDifferenceManager>() == null) return;
        // Throws if the model knows of no copy, so a choice that should not appear fails the test.
        // With 50 coins here and 20 in the cloud, keeping this village makes the copy 50, and
        // taking the other makes the coins 20.
        var copy = _copies[_player];
        if (_luck.Next(2) == 0)
        {
            _done[^1] += " (keeps this village)";
            Press("Keep the one here");
            Await(static () => IsMessageShown("Cloud_SentHere"));
            _copies[_player] = _coins;
            return;
        }
        _done[^1] += " (takes the other village)";
        Press("Keep the one up there");
        _coins = copy;
        Game.Run(0.5f);
        RestartAndWait();
        // Calls AwaitBalloon again. This ends because the village now matches its copy, so no new
        // choice should come up.
        OpenAccount();
    }

    private static bool IsMessageShown(string key) => Scenes.FindAll<Label>().Any(l => l.Text == Localization.Get(key));

    private void Await(Func<bool> done) => StandInServer.Await(Game, done);

    private void Press(string words)
    {
        Control? control = null;
        // Searches again as the game runs, for up to 5 seconds, because a button may still be
        // covered or disabled while windows change. The words must match a label exactly.
        Game.RunUntil(() => (control = Scenes.FindAll<Control>().FirstOrDefault(c =>
            c.IsInteractable && c.Owner.GetBelow<Label>().Any(l => l.Text == words) && IsInReach(c))) != null, 5);
        Game.Tap(Middle(control!));
        Game.Run(0.1f);
    }

    /// <summary>
    /// A control counts only if the first hit at its middle leads back to it. One that lies under
    /// another window is passed over, which matters where two buttons have the same words.
    /// </summary>
    private static bool IsInReach(Control control) =>
        EventSystem.Enabled && EventSystem.HitsAt(Middle(control)).FirstOrDefault()?.GetAbove<Control>() == control;

    private static Vector2 Middle(Control control) => control.Owner.Transform.ToScreen(control.Owner.Transform.Bounds.Center);
}
