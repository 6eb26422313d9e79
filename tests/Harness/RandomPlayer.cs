using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>
/// Plays from the first start without a plan: taps random controls and places, closes or kills the game, and changes the device's clock.
/// About one action in five follows the game's instructions; otherwise the player would never get far.
/// </summary>
internal sealed class RandomPlayer : IDisposable
{
    /// <summary>
    /// Average number of actions between two checks for a dead end. It must be lower than the number between two restarts, as a restart
    /// would free the player.
    /// </summary>
    private const int BetweenChecks = 150;

    private readonly HeadlessGame _game = new("2026-05-01 12:00", width: 1280, height: 720) { KeepsOnlyErrors = true };
    private readonly Random _random;
    private readonly List<string> _actionLog = [];
    private readonly SaveHistory _saveHistory = new();
    private readonly IdleNeighbourDetector _idlers = new();
    private readonly Dictionary<string, int> _pressed = [];
    private readonly HashSet<string> _unopened = [.. typeof(WindowIDs).GetFields().Select(static f => (string)f.GetValue(null)!)];
    private double _lastUpdate;
    private string? _lostValues;

    internal RandomPlayer(int seed)
    {
        _random = new Random(seed);
        Dice.Seed(seed);
        GameSetup.Register();
        _game.Restart();
    }

    /// <summary>Number of actions so far. The number stands still when the game hangs.</summary>
    internal int ActionCount { get; private set; }

    /// <summary>Ids of the windows that were never open.</summary>
    internal IReadOnlySet<string> UnopenedWindows => _unopened;

    private static bool IsInVillage => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance is { FinishedLoading: true };

    /// <summary>Ends the game. Errors in its log don't fail the test here, as <see cref="Play"/> has reported them.</summary>
    public void Dispose()
    {
        _game.Allow([.. _game.UnexpectedErrors]);
        _game.Dispose();
    }

    /// <returns>The first error with the last 12 actions before it; null when there was none.</returns>
    internal string? Play(int actions)
    {
        for (var action = 1; action <= actions; action++)
        {
            try
            {
                Act();
            }
            catch (Exception exception) when (exception is not OutOfMemoryException)
            {
                return DescribeError(action, exception.ToString());
            }
            ActionCount = action;
            if (_idlers.Found is { } idler) return DescribeError(action, idler);
            if (_game.UnexpectedErrors.FirstOrDefault() is { } loggedError) return DescribeError(action, loggedError);
            if (_lostValues != null) return DescribeError(action, "Saved values were lost: " + _lostValues);
            if (IsInVillage && (CurrencyManager.Data.Coins < 0 || CurrencyManager.Data.Gems < 0))
                return DescribeError(action, "The coins or gems are negative.");
            if (_random.Next(BetweenChecks) != 0 && action < actions) continue;
            if (FindUnclosableWindow() is { } window) return DescribeError(action, $"{window} can't be closed.");
            if (!ReturnsToVillage()) return DescribeError(action, $"The player can't return to the village: {DescribeSituation()}");
        }
        return null;
    }

    private string DescribeError(int at, string error) =>
        $"action {at.ToString(CultureInfo.InvariantCulture)}: {error}\nbefore: {string.Join(", ", _actionLog.TakeLast(12))}";

    private static string DescribeSituation()
    {
        var windows = MenuController.Instance?.menuWindows.Where(static w => MenuController.Instance.MenuSystem.IsShowingWindow(w))
            .Select(static w => w.ID);
        var tutorials = Scenes.FindAll<TutorialStep>().Where(static s => s.Block.CanFinish).Select(static s => s.key);
        var modes = Enum.GetValues<GameState>().Where(static m => global::Fernhallow.GameStates.Is(m));
        return $"scene {Scenes.Active?.Name}, windows {string.Join(" ", windows ?? [])}, "
            + $"tutorials {string.Join(" ", tutorials)}, modes {string.Join(" ", modes)}";
    }

    private void Act()
    {
        if (Loop.QuitRequested) StartAgain(killed: false);
        var choice = _random.Next(1000);
        if (choice < 400) PressControl();
        else if (choice < 500) Visit();
        else if (choice < 510) Build();
        else if (choice < 620) Do("tap", () => _game.Tap(Anywhere()));
        else if (choice < 800) Do("obey", FollowInstructions);
        else if (choice < 840) Do("drag", Drag);
        else if (choice < 860) Do("two fingers", TouchWithTwo);
        else if (choice < 900) Do("wheel", () => Touches.Wheel(Anywhere(), new Vector2(0, _random.Next(-3, 4))));
        else if (choice < 950) Do("back", () => _game.Press(Key.Escape));
        else if (choice < 970) Do("type", static () => TextEntry.Type("Ñu 7,\"x"));
        else if (choice < 990) Do("wait", () => Run(_random.Next(2, 20)));
        else if (choice < 994) StartAgain(killed: _random.Next(2) == 0);
        else if (choice < 997) Do("clock", () => _game.Clock.Advance(TimeSpan.FromHours(_random.Next(-30, 60))));
        else if (IsInVillage) Do("gift", AddMoney);
        Run(_random.NextSingle() * 0.5f);
    }

    private void PressControl()
    {
        var controls = Scenes.FindAll<Control>()
            .Where(static c => c.IsInteractable && c.Owner.ActiveInScene && c.Owner.GetAbove<Canvas>()?.Enabled == true).ToArray();
        if (controls.Length == 0) return;
        // Prefers the least pressed of four random controls, as some windows can only be reached through one small button.
        var chosen = _random.GetItems(controls, 4).MinBy(c => _pressed.GetValueOrDefault(NameOf(c.Owner)))!.Owner;
        _pressed[NameOf(chosen)] = _pressed.GetValueOrDefault(NameOf(chosen)) + 1;
        Do(chosen.Name, () => TapOn(chosen));
    }

    private static string NameOf(SceneObject control) =>
        $"{control.GetAbove<Canvas>()?.Owner.Name}/{control.Parent?.Name}/{control.Name}";

    /// <summary>Moves the camera to a random tappable object in the village and taps there.</summary>
    private void Visit()
    {
        var places = Scenes.FindAll<TapArea>().Where(static a => a.Owner.ActiveInScene).ToArray();
        if (!IsInVillage || places.Length == 0) return;
        var chosen = places[_random.Next(places.Length)];
        var middle = chosen.Points.Count > 0 ? chosen.Points.Aggregate(Vector2.Add) / chosen.Points.Count : chosen.Rect.Center;
        if (IsFree) CameraController.instance.FocusIfNotVisible(chosen.Owner.Transform.WorldPosition, 0.1f, 0.2f, 2, 1, 2, 2);
        Run(0.3f);
        var at = chosen.Owner.Transform.ToScreen(middle);
        if (IsOnScreen(at)) Do("visit " + chosen.Owner.Name, () => Tap(at));
    }

    /// <summary>Buys a random building that the player can pay for. Random taps alone would hardly ever place one.</summary>
    private void Build()
    {
        if (!IsInVillage || !IsFree || InGameUIController.Instance is not { StoreButton.button: { IsInteractable: true } store }) return;
        Do("store", () => TapOn(store.Owner));
        Run(1);
        var cards = Scenes.FindAll<BuildingBuyButton>().Where(static b => b.buttonState == BuildingBuyButtonState.Buyable).ToArray();
        if (cards.Length == 0) return;
        var chosen = cards[_random.Next(cards.Length)];
        Do("buy " + chosen.BuildingData!.ID, chosen.TryBuyBuilding);
        Run(1);
        if (Scenes.Find<PlacingBuildingUI>() is { } placing && MenuController.Instance.MenuSystem.IsShowingWindow(placing))
            Do("place", placing.ButtonConfirmPlace);
    }

    /// <summary>Gives the player coins and gems. Random play earns too little to see the whole game.</summary>
    private static void AddMoney()
    {
        CurrencyManager.Data.AddCoins(3000);
        CurrencyManager.Data.AddGems(30);
    }

    private void Drag()
    {
        var (from, distance) = (Anywhere(), Anywhere() - new Vector2(640, 360));
        Touches.Touch(0, TouchPhase.Pressed, from);
        for (var step = 1; step <= 6; step++)
        {
            Touches.Touch(0, TouchPhase.Moved, from + distance * step / 6);
            _game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, from + distance);
    }

    /// <summary>Pinches, or touches two controls at the same time. Either finger may be lifted first.</summary>
    private void TouchWithTwo()
    {
        Vector2[] from = [Somewhere(), Somewhere()];
        var distance = _random.Next(2) == 0 ? Vector2.Zero : Anywhere() - new Vector2(640, 360);
        for (var finger = 0; finger < 2; finger++)
        {
            Touches.Touch(finger, TouchPhase.Pressed, from[finger]);
            for (var frames = _random.Next(6); frames > 0; frames--) _game.Step();
        }
        for (var step = 1; step <= 6; step++)
        {
            Touches.Touch(0, TouchPhase.Moved, from[0] + distance * step / 6);
            Touches.Touch(1, TouchPhase.Moved, from[1] - distance * step / 6);
            _game.Step();
        }
        var last = _random.Next(2);
        Touches.Touch(1 - last, TouchPhase.Released, from[1 - last] + distance * (last == 0 ? -1 : 1));
        if (_random.Next(2) == 0) _game.Step();
        Touches.Touch(last, TouchPhase.Released, from[last] + distance * (last == 0 ? 1 : -1));
    }

    private void FollowInstructions()
    {
        if (Scenes.Active?.Name == MainGame.Name) FirstPlayer.Act(_game);
        else Answer();
    }

    private void StartAgain(bool killed) => Do(killed ? "kill" : "close", () =>
    {
        _game.Clock.Advance(TimeSpan.FromMinutes(_random.Next(600)));
        if (!killed) Loop.Quit();
        _saveHistory.Update(0);
        _game.Restart(killed: true);
        _lastUpdate = Time.RealSeconds;
        _lostValues ??= _saveHistory.FindLoss(killed);
    });

    /// <summary>
    /// Finds a window that the Escape key doesn't close although no tutorial needs it. Called before <see cref="ReturnsToVillage"/>, which
    /// may close the window in another way.
    /// </summary>
    /// <returns>The window's id, or null.</returns>
    private string? FindUnclosableWindow()
    {
        var window = IsInVillage ? MenuController.Instance.MenuSystem.CurrentWindow : null;
        for (var tries = 0; tries < 60; tries++) // an ad takes up to half a minute
        {
            if (window == null || !IsInVillage || IsBusy || MenuController.Instance.IsAnyTutorialActive()
                || MenuController.Instance.MenuSystem.CurrentWindow != window) return null;
            if (Scenes.Find<BackKeyHandler>() is { Pressed: null }) Answer(); // only an answer closes this question
            else _game.Press(Key.Escape);
            Run(0.6f);
        }
        return window!.ID;
    }

    /// <summary>
    /// Presses Escape, reads on and follows instructions until the village's store can be opened again. Every other half minute the player
    /// only follows instructions: a tutorial in the wardrobe never ends if the player always leaves before choosing clothes.
    /// </summary>
    /// <returns>Whether the store could be opened within 450 seconds.</returns>
    private bool ReturnsToVillage()
    {
        for (var half = 0; half < 900; half++)
        {
            if (Loop.QuitRequested) StartAgain(killed: false);
            if (IsInVillage && IsFree && InGameUIController.Instance is { StoreButton.button.IsInteractable: true } hud
                && hud.IsEnable()) return true;
            var onlyFollows = half / 60 % 2 == 1 && Scenes.Active?.Name == MainGame.Name;
            if (onlyFollows && half % 20 > 0)
            {
                if (half % 2 == 0) FirstPlayer.Act(_game);
                Run(0.5f);
                continue;
            }
            // Without a tutorial, no hand shows how to close a window: hands then only point at buildings behind it. So the player presses
            // Escape.
            var isFree = IsInVillage && !FernhallowTutorialController.Instance.IsAnyTutorialActive;
            if (half % 6 == 5 || isFree && half % 2 == 0 && MenuController.Instance.IsShowingAnyWindow()) _game.Press(Key.Escape);
            else if (half % 2 == 0) FollowInstructions();
            if (half % 4 == 3) Answer();
            Run(0.5f);
        }
        return false;
    }

    private static bool IsFree => FernhallowTutorialController.Instance is { MainTutorialHasFinished: true, IsAnyTutorialActive: false }
        && !IsBusy && !MenuController.Instance.IsShowingAnyWindow();

    /// <summary>Whether a popup or a question is open; everything else waits for its answer.</summary>
    private static bool IsQuestionOpen =>
        Scenes.Find<BackKeyHandler>() != null || Scenes.The<PopupNavigationController>()?.IsAnyPopupOpen() == true;

    private static bool IsBusy => global::Fernhallow.GameStates.Is(GameState.Story | GameState.Placing | GameState.Photo);

    /// <summary>Taps any enabled button: it may answer a question or close a window.</summary>
    private void Answer()
    {
        var buttons = Scenes.FindAll<Button>()
            .Where(static b => b.IsInteractable && b.Owner.ActiveInScene && b.Owner.GetAbove<Canvas>()?.Enabled == true).ToArray();
        if (buttons.Length == 0) return;
        TapOn(buttons[_random.Next(buttons.Length)].Owner);
    }

    private void Run(float seconds)
    {
        for (var left = (int)MathF.Round(seconds * 60); left >= 0; left--)
        {
            _game.Step();
            var played = (float)(Time.RealSeconds - _lastUpdate);
            _lastUpdate = Time.RealSeconds;
            _saveHistory.Update(played);
            if (IsInVillage && IsFree && !IsQuestionOpen) _idlers.Update(played);
        }
        if (_unopened.Count > 0 && IsInVillage) _unopened.RemoveWhere(MenuController.Instance.IsWindowShowing);
    }

    private void TapOn(SceneObject target) => Tap(target.Transform.ToScreen(target.Transform.Bounds.Center));

    /// <summary>
    /// Taps a place on the screen, and sometimes taps it again soon after, as impatient players do. Places outside of the screen are
    /// ignored.
    /// </summary>
    private void Tap(Vector2 at)
    {
        if (!IsOnScreen(at)) return;
        _game.Tap(at);
        if (_random.Next(6) != 0) return;
        for (var frames = _random.Next(18); frames > 0; frames--) _game.Step();
        _game.Tap(at);
    }

    private void Do(string name, Action action)
    {
        _actionLog.Add(name);
        action();
    }

    /// <summary>Returns the centre of a random control, or a random place.</summary>
    private Vector2 Somewhere()
    {
        var controls = Scenes.FindAll<Control>().Where(static c => c.IsInteractable && c.Owner.ActiveInScene).ToArray();
        if (controls.Length == 0 || _random.Next(3) == 0) return Anywhere();
        var place = controls[_random.Next(controls.Length)].Owner.Transform;
        var at = place.ToScreen(place.Bounds.Center);
        return IsOnScreen(at) ? at : Anywhere();
    }

    private static bool IsOnScreen(Vector2 at) => new RectF(Vector2.Zero, Screen.Size).Contains(at);

    private Vector2 Anywhere() => new(_random.Next(1280), _random.Next(720));
}
