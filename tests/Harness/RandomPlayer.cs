using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>
/// Plays from the first picture on without any plan: presses whatever there is, anywhere, closes the game or kills it, and turns the clock.
/// Now and then it does what it is asked to, or it would never see much.
/// </summary>
internal sealed class RandomPlayer : IDisposable
{
    /// <summary>On average. Fewer than between two starts, or these would free it from every dead end.</summary>
    private const int BetweenChecks = 150;

    private readonly HeadlessGame _game = new("2026-05-01 12:00", width: 1280, height: 720) { KeepsOnlyErrors = true };
    private readonly Random _chance;
    private readonly List<string> _actionLog = [];
    private readonly SaveHistory _past = new();
    private readonly IdleNeighbourDetector _idlers = new();
    private readonly Dictionary<string, int> _pressed = [];
    private readonly HashSet<string> _unopened = [.. typeof(WindowIDs).GetFields().Select(static f => (string)f.GetValue(null)!)];
    private double _looked;
    private string? _lost;

    internal RandomPlayer(int seed)
    {
        _chance = new Random(seed);
        Dice.Seed(seed);
        GameSetup.Register();
        _game.Restart();
    }

    /// <summary>How many things it has done; a game that hangs does no more.</summary>
    internal int ActionCount { get; private set; }

    /// <summary>The windows that it has never seen.</summary>
    internal IReadOnlySet<string> UnopenedWindows => _unopened;

    private static bool IsInVillage => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance is { FinishedLoading: true };

    /// <summary>Ends the game. What it wrote as errors is told by <see cref="Play"/>.</summary>
    public void Dispose()
    {
        _game.Allow([.. _game.UnexpectedErrors]);
        _game.Dispose();
    }

    /// <returns>What went wrong, with the last things that were done; null when all went well.</returns>
    internal string? Play(int actions)
    {
        for (var at = 1; at <= actions; at++)
        {
            try
            {
                Act();
            }
            catch (Exception fault) when (fault is not OutOfMemoryException)
            {
                return DescribeError(at, fault.ToString());
            }
            ActionCount = at;
            if (_idlers.Found is { } idler) return DescribeError(at, idler);
            if (_game.UnexpectedErrors.FirstOrDefault() is { } written) return DescribeError(at, written);
            if (_lost != null) return DescribeError(at, "Something was lost: " + _lost);
            if (IsInVillage && (CurrencyManager.Data.Coins < 0 || CurrencyManager.Data.Gems < 0))
                return DescribeError(at, "The purse is below zero.");
            if (_chance.Next(BetweenChecks) != 0 && at < actions) continue;
            if (FindUnclosableWindow() is { } window) return DescribeError(at, $"{window} can't be closed.");
            if (!ReturnsToVillage()) return DescribeError(at, $"There is no way back into the village: {DescribeSituation()}");
        }
        return null;
    }

    private string DescribeError(int at, string error) =>
        $"action {at.ToString(CultureInfo.InvariantCulture)}: {error}\nbefore: {string.Join(", ", _actionLog.TakeLast(12))}";

    private static string DescribeSituation()
    {
        var windows = MenuController.Instance?.menuWindows.Where(static w => MenuController.Instance.MenuSystem.IsShowingWindow(w))
            .Select(static w => w.ID);
        var lessons = Scenes.FindAll<TutorialStep>().Where(static s => s.Block.CanFinish).Select(static s => s.key);
        var modes = Enum.GetValues<GameState>().Where(static m => global::Fernhallow.GameStates.Is(m));
        return $"scene {Scenes.Active?.Name}, windows {string.Join(" ", windows ?? [])}, "
            + $"lessons {string.Join(" ", lessons)}, modes {string.Join(" ", modes)}";
    }

    private void Act()
    {
        if (Loop.QuitRequested) StartAgain(killed: false);
        var what = _chance.Next(1000);
        if (what < 400) PressControl();
        else if (what < 500) Visit();
        else if (what < 510) Build();
        else if (what < 620) Do("tap", () => _game.Tap(Anywhere()));
        else if (what < 800) Do("obey", FollowInstructions);
        else if (what < 840) Do("drag", Drag);
        else if (what < 860) Do("two fingers", TouchWithTwo);
        else if (what < 900) Do("wheel", () => Touches.Wheel(Anywhere(), new Vector2(0, _chance.Next(-3, 4))));
        else if (what < 950) Do("back", () => _game.Press(Key.Escape));
        else if (what < 970) Do("type", static () => TextEntry.Type("Ñu 7,\"x"));
        else if (what < 990) Do("wait", () => Run(_chance.Next(2, 20)));
        else if (what < 994) StartAgain(killed: _chance.Next(2) == 0);
        else if (what < 997) Do("clock", () => _game.Clock.Advance(TimeSpan.FromHours(_chance.Next(-30, 60))));
        else if (IsInVillage) Do("gift", AddMoney);
        Run(_chance.NextSingle() * 0.5f);
    }

    private void PressControl()
    {
        var controls = Scenes.FindAll<Control>()
            .Where(static c => c.IsInteractable && c.Owner.ActiveInScene && c.Owner.GetAbove<Canvas>()?.Enabled == true).ToArray();
        if (controls.Length == 0) return;
        // What was pressed least is worth a try: some windows lie behind one small button.
        var chosen = _chance.GetItems(controls, 4).MinBy(c => _pressed.GetValueOrDefault(NameOf(c.Owner)))!.Owner;
        _pressed[NameOf(chosen)] = _pressed.GetValueOrDefault(NameOf(chosen)) + 1;
        Do(chosen.Name, () => TapOn(chosen));
    }

    private static string NameOf(SceneObject control) =>
        $"{control.GetAbove<Canvas>()?.Owner.Name}/{control.Parent?.Name}/{control.Name}";

    /// <summary>Taps something that stands in the village, after looking there.</summary>
    private void Visit()
    {
        var places = Scenes.FindAll<TapArea>().Where(static a => a.Owner.ActiveInScene).ToArray();
        if (!IsInVillage || places.Length == 0) return;
        var chosen = places[_chance.Next(places.Length)];
        var middle = chosen.Points.Count > 0 ? chosen.Points.Aggregate(Vector2.Add) / chosen.Points.Count : chosen.Rect.Center;
        if (IsFree) CameraController.instance.FocusIfNotVisible(chosen.Owner.Transform.WorldPosition, 0.1f, 0.2f, 2, 1, 2, 2);
        Run(0.3f);
        var at = chosen.Owner.Transform.ToScreen(middle);
        if (IsOnScreen(at)) Do("visit " + chosen.Owner.Name, () => Tap(at));
    }

    /// <summary>Buys whatever can be had: by pressing at random alone the village would stay a clearing for ever.</summary>
    private void Build()
    {
        if (!IsInVillage || !IsFree || InGameUIController.Instance is not { StoreButton.button: { IsInteractable: true } store }) return;
        Do("store", () => TapOn(store.Owner));
        Run(1);
        var cards = Scenes.FindAll<BuildingBuyButton>().Where(static b => b.buttonState == BuildingBuyButtonState.Buyable).ToArray();
        if (cards.Length == 0) return;
        var chosen = cards[_chance.Next(cards.Length)];
        Do("buy " + chosen.BuildingData!.ID, chosen.TryBuyBuilding);
        Run(1);
        if (Scenes.Find<PlacingBuildingUI>() is { } placing && MenuController.Instance.MenuSystem.IsShowingWindow(placing))
            Do("place", placing.ButtonConfirmPlace);
    }

    /// <summary>Or it would stay poor for ever.</summary>
    private static void AddMoney()
    {
        CurrencyManager.Data.AddCoins(3000);
        CurrencyManager.Data.AddGems(30);
    }

    private void Drag()
    {
        var (from, way) = (Anywhere(), Anywhere() - new Vector2(640, 360));
        Touches.Touch(0, TouchPhase.Pressed, from);
        for (var step = 1; step <= 6; step++)
        {
            Touches.Touch(0, TouchPhase.Moved, from + way * step / 6);
            _game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, from + way);
    }

    /// <summary>Pinches, or presses two things at once; either finger may leave first.</summary>
    private void TouchWithTwo()
    {
        Vector2[] from = [Somewhere(), Somewhere()];
        var way = _chance.Next(2) == 0 ? Vector2.Zero : Anywhere() - new Vector2(640, 360);
        for (var finger = 0; finger < 2; finger++)
        {
            Touches.Touch(finger, TouchPhase.Pressed, from[finger]);
            for (var frames = _chance.Next(6); frames > 0; frames--) _game.Step();
        }
        for (var step = 1; step <= 6; step++)
        {
            Touches.Touch(0, TouchPhase.Moved, from[0] + way * step / 6);
            Touches.Touch(1, TouchPhase.Moved, from[1] - way * step / 6);
            _game.Step();
        }
        var last = _chance.Next(2);
        Touches.Touch(1 - last, TouchPhase.Released, from[1 - last] + way * (last == 0 ? -1 : 1));
        if (_chance.Next(2) == 0) _game.Step();
        Touches.Touch(last, TouchPhase.Released, from[last] + way * (last == 0 ? 1 : -1));
    }

    private void FollowInstructions()
    {
        if (Scenes.Active?.Name == MainGame.Name) FirstPlayer.Act(_game);
        else Answer();
    }

    private void StartAgain(bool killed) => Do(killed ? "kill" : "close", () =>
    {
        _game.Clock.Advance(TimeSpan.FromMinutes(_chance.Next(600)));
        if (!killed) Loop.Quit();
        _past.Update(0);
        _game.Restart(killed: true);
        _looked = Time.RealSeconds;
        _lost ??= _past.FindLoss(killed);
    });

    /// <returns>The window that the back key doesn't close, though no lesson holds it; looked for before anything frees it.</returns>
    private string? FindUnclosableWindow()
    {
        var window = IsInVillage ? MenuController.Instance.MenuSystem.CurrentWindow : null;
        for (var tries = 0; tries < 60; tries++) // a film takes its time
        {
            if (window == null || !IsInVillage || IsBusy || MenuController.Instance.IsAnyTutorialActive()
                || MenuController.Instance.MenuSystem.CurrentWindow != window) return null;
            if (Scenes.Find<BackKeyHandler>() is { Pressed: null }) Answer(); // nothing else ends that question
            else _game.Press(Key.Escape);
            Run(0.6f);
        }
        return window!.ID;
    }

    /// <summary>Goes back, reads on and obeys, until a window of the village can be opened. Every other half minute it only obeys: who
    /// always leaves the wardrobe again before anything can be chosen there never ends its lesson.</summary>
    private bool ReturnsToVillage()
    {
        for (var half = 0; half < 900; half++)
        {
            if (Loop.QuitRequested) StartAgain(killed: false);
            if (IsInVillage && IsFree && InGameUIController.Instance is { StoreButton.button.IsInteractable: true } hud
                && hud.IsEnable()) return true;
            var isPatient = half / 60 % 2 == 1 && Scenes.Active?.Name == MainGame.Name;
            if (isPatient && half % 20 > 0)
            {
                if (half % 2 == 0) FirstPlayer.Act(_game);
                Run(0.5f);
                continue;
            }
            // Without a lesson nobody says where to go; the hands that are left lie in the village, below the windows.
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

    /// <summary>Everybody else waits for the answer.</summary>
    private static bool IsQuestionOpen =>
        Scenes.Find<BackKeyHandler>() != null || Scenes.The<PopupNavigationController>()?.IsAnyPopupOpen() == true;

    private static bool IsBusy => global::Fernhallow.GameStates.Is(GameState.Story | GameState.Placing | GameState.Photo);

    /// <summary>A question wants some answer, and a window its cross: any button may be the one.</summary>
    private void Answer()
    {
        var buttons = Scenes.FindAll<Button>()
            .Where(static b => b.IsInteractable && b.Owner.ActiveInScene && b.Owner.GetAbove<Canvas>()?.Enabled == true).ToArray();
        if (buttons.Length == 0) return;
        TapOn(buttons[_chance.Next(buttons.Length)].Owner);
    }

    private void Run(float seconds)
    {
        for (var left = (int)MathF.Round(seconds * 60); left >= 0; left--)
        {
            _game.Step();
            var played = (float)(Time.RealSeconds - _looked);
            _looked = Time.RealSeconds;
            _past.Update(played);
            if (IsInVillage && IsFree && !IsQuestionOpen) _idlers.Update(played);
        }
        if (_unopened.Count > 0 && IsInVillage) _unopened.RemoveWhere(MenuController.Instance.IsWindowShowing);
    }

    private void TapOn(SceneObject shown) => Tap(shown.Transform.ToScreen(shown.Transform.Bounds.Center));

    /// <summary>Sometimes twice: not everybody waits for an answer. Nobody reaches what lies beside the screen.</summary>
    private void Tap(Vector2 at)
    {
        if (!IsOnScreen(at)) return;
        _game.Tap(at);
        if (_chance.Next(6) != 0) return;
        for (var frames = _chance.Next(18); frames > 0; frames--) _game.Step();
        _game.Tap(at);
    }

    private void Do(string name, Action act)
    {
        _actionLog.Add(name);
        act();
    }

    /// <summary>On something to press, if there is anything.</summary>
    private Vector2 Somewhere()
    {
        var controls = Scenes.FindAll<Control>().Where(static c => c.IsInteractable && c.Owner.ActiveInScene).ToArray();
        if (controls.Length == 0 || _chance.Next(3) == 0) return Anywhere();
        var place = controls[_chance.Next(controls.Length)].Owner.Transform;
        var at = place.ToScreen(place.Bounds.Center);
        return IsOnScreen(at) ? at : Anywhere();
    }

    private static bool IsOnScreen(Vector2 at) => new RectF(Vector2.Zero, Screen.Size).Contains(at);

    private Vector2 Anywhere() => new(_chance.Next(1280), _chance.Next(720));
}
