using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>
/// Tests that two <see cref="AttentionSource"/>s don't disturb each other: the second one starts while the first one is shown. A simulated
/// player taps on until the village is free again. Each frame is checked for conflicts.
/// </summary>
internal sealed class OverlapTest : IDisposable
{
    /// <summary>Seconds of play within which both sources must have appeared and ended.</summary>
    private const float TimeoutSeconds = 180;

    /// <summary>Seconds for which a hand may still point at something that has just been closed.</summary>
    private const float GraceSeconds = 0.7f;

    /// <summary>Number of half seconds that the player waits in a tutorial without a hand before closing the window.</summary>
    private const int MaxStepsWithoutHand = 6;

    private const float FrameSeconds = 1 / 30f;

    private static readonly Vector2 _middle = new(640, 360);

    private readonly HeadlessGame _game = new("2026-05-01 13:05", width: 1280, height: 720) { KeepsOnlyErrors = true };
    private readonly Dictionary<AttentionSource, bool> _hasAppeared;
    private readonly HashSet<string> _readLines = [];
    private SayDialogEventArgs? _currentLine;
    private Interruption? _interruption;
    private float _secondsUntilInterruption;
    private float _coveredHandSeconds;
    private int _stepsWithoutHand;
    private string? _error;

    private OverlapTest(params AttentionSource[] sources)
    {
        _hasAppeared = sources.ToDictionary(static c => c, static _ => false);
        GameSetup.Register();
    }

    internal static MenuController Menu => MenuController.Instance;

    /// <summary>Whether a tap on the store's button would reach it.</summary>
    internal static bool IsHudInReach =>
        InGameUIController.Instance is { StoreButton.button: { IsInteractable: true } door } && Reaches(door.Owner, door.Owner);

    private static bool IsInVillage => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance is { FinishedLoading: true };

    /// <summary>Lets the second source start while the first one is shown.</summary>
    /// <param name="pause">Seconds between the appearance of the first source and the start of the second one. With 0 both start in the
    /// same frame.</param>
    /// <returns>The error, or null.</returns>
    internal static string? RunBoth(AttentionSource first, AttentionSource second, float pause)
    {
        using var test = new OverlapTest(first, second);
        return CatchErrors(() => test.Run(first, second, pause));
    }

    /// <summary>Lets a source start while the player taps random places.</summary>
    /// <returns>The error, or null.</returns>
    internal static string? RunWithRandomTaps(AttentionSource source, int seed)
    {
        using var test = new OverlapTest(source);
        return CatchErrors(() => test.Run(source, new Random(seed)));
    }

    /// <summary>Lets a source start and an interruption happen.</summary>
    /// <returns>The error, or null, and whether the test lasted long enough for the interruption.</returns>
    /// <param name="after">Seconds from the start to the interruption.</param>
    internal static (string? Error, bool WasInterrupted) Interrupt(AttentionSource source, Interruption interruption, float after)
    {
        using var test = new OverlapTest(source);
        var error = CatchErrors(() => test.Run(source, interruption, after));
        return (error, test._interruption == null);
    }

    private static string? CatchErrors(Func<string?> play)
    {
        try
        {
            return play();
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            return exception.ToString();
        }
    }

    internal static BuildingData BuildingDataOf(string id) => (BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!;

    internal static BuildingObject? Building(string id) =>
        MainSceneController.Instance!.GetPlacedBuildingById(id, out var building) ? building : null;

    internal static CharacterRequest? Neighbour(string id) => CharactersManager.Instance!.GetCharacterRequestByID(id);

    /// <summary>Shows a moment as the only one in the village.</summary>
    internal static SceneObject ShowMoment(string name)
    {
        var moment = NActivityDatabase.GetActivityByName(name)!;
        if (SnuvelActivityLoader.LoadedActivities.Count == 1 && SnuvelActivityLoader.LoadedActivities.TryGetValue(moment, out var known))
            return known[0].Owner;
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([moment], out var moments);
        return moments[moment].Owner;
    }

    /// <summary>Whether a hand or a spotlight points at the building.</summary>
    internal static bool IsHighlighted(string building) =>
        (PointingHand.Visible is { IsLowPriority: false } hand && hand.Owner == Building(building)?.HandTutorial)
        || Scenes.FindAll<UnmaskUIController>().Any(static l => l.showing && l.Owner.GetAbove<Canvas>()!.Owner.Name == "Lessons");

    public void Dispose()
    {
        _game.Allow([.. _game.UnexpectedErrors]);
        _game.Dispose();
    }

    /// <summary>Moves the camera to an object in the village and taps it, unless the object is covered.</summary>
    internal void Press(SceneObject? sceneObject)
    {
        if (sceneObject == null || !IsHudInReach) return;
        CameraController.instance.SetStaticPosition(sceneObject.Transform.WorldPosition);
        Step();
        var place =
            sceneObject.Transform.ToScreen(sceneObject.Transform.IsRect ? sceneObject.Transform.Bounds.Center : new Vector2(0, 0.25f));
        if (IsHudInReach) _game.Tap(place);
    }

    internal void Wait(float seconds)
    {
        for (var left = seconds; left > 0; left -= FrameSeconds) Step();
    }

    /// <summary>Takes the focus from the game's window for a number of hours.</summary>
    internal void LoseFocus(int hours = 0)
    {
        Loop.SetFocus(false);
        _game.Clock.Advance(TimeSpan.FromHours(hours)); // the player isn't away: the game would start anew
        _game.Minimize(TimeSpan.FromMinutes(1));
        Loop.SetFocus(true);
    }

    internal void GoBack() => _game.Press(Key.Escape);

    internal static void PlaceBuilding(string building)
    {
        var (builder, kind) = (PlaceableObjects_Builder.Instance, BuildingDataOf(building));
        var at = builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)![0];
        builder.PlaceSaved(new PlaceableObject_SaveData { Data = kind, Coord = at }, PlacingType.ByPlacingFirstTime);
    }

    /// <summary>Signs in as a guest and uploads a copy of the village.</summary>
    internal void SignIn()
    {
        FirebaseManager.Instance.SignInAnonymously();
        PlayUntil(static () => CloudManager.Instance.CanUpload, "The sign-in took too long.");
        CloudManager.Instance.UploadLocalSave();
        Wait(3);
    }

    private string? Run(AttentionSource first, AttentionSource second, float pause)
    {
        Begin();
        first.Trigger(this);
        if (pause > 0)
        {
            for (var left = TimeoutSeconds; left > 0 && !_hasAppeared[first] && _error == null; left -= 0.5f) PlayStep(first);
            Wait(pause);
        }
        if (!second.IsPlayerStarted) second.Trigger(this);
        return Finish(first, second);
    }

    private string? Run(AttentionSource source, Interruption interruption, float after)
    {
        Begin();
        (_interruption, _secondsUntilInterruption) = (interruption, after);
        if (!source.IsPlayerStarted) source.Trigger(this);
        return Finish(source);
    }

    private string? Finish(params ReadOnlySpan<AttentionSource> wanted)
    {
        for (var left = TimeoutSeconds; left > 0 && _error == null; left -= 0.5f)
        {
            if (_hasAppeared.Keys.All(IsOver) && IsHudInReach && GameStates.CanInterrupt) return _game.UnexpectedErrors.FirstOrDefault();
            PlayStep(wanted);
        }
        return _error ?? DescribeMissing();
    }

    private string? Run(AttentionSource source, Random random)
    {
        Begin();
        for (var left = TimeoutSeconds; left > 0 && !_hasAppeared[source] && _error == null; left -= 0.5f) PlayStep(source);
        for (var left = TimeoutSeconds; left > 0 && _error == null; left -= 0.1f)
        {
            if (IsOver(source)) return null;
            while (Scenes.Find<AdService>() is { Screen.Active: true } && _error == null) Wait(1); // waits for the end of the ad
            var places = Scenes.FindAll<TapArea>().Select(static a => a.Owner)
                .Concat(Scenes.FindAll<Control>().Where(static c => c.IsInteractable).Select(static c => c.Owner))
                .Select(static t => t.Transform.ToScreen(t.Transform.Bounds.Center))
                // leaves out places outside of the window, which players can't tap
                .Where(static p => Vector2.Clamp(p, Vector2.Zero, Screen.Size) == p).ToArray();
            _game.Tap(places[random.Next(places.Length)]);
            // Closes a window now and then. Otherwise the player goes from store to store, and a source that waits for a calm moment never
            // starts.
            if (random.Next(20) == 0 && Menu.MenuSystem.CurrentWindow is { } window) Close(window);
            Wait(0.1f);
        }
        return _error ?? DescribeMissing();
    }

    private string DescribeMissing() => $"Missing: {string.Join(", ", _hasAppeared.Keys.Where(c => !IsOver(c)))}; {DescribeSituation()}";

    private void Begin()
    {
        OverlapTestVillage.SaveWithoutPopups();
        var village = new OverlapTestVillage();
        foreach (var source in _hasAppeared.Keys) source.Save?.Invoke(village);
        village.Save();
        _game.Restart();
        FollowStart();
        PlayUntil(() => GameStates.CanInterrupt || _hasAppeared.ContainsValue(true), "The game never becomes idle.");
        foreach (var source in _hasAppeared.Keys) source.Prepare?.Invoke(this);
    }

    /// <summary>Waits until the village is loaded, and subscribes to its dialogues.</summary>
    private void FollowStart()
    {
        PlayUntil(static () => IsInVillage, "The village wasn't loaded in time.");
        // Disables the guided purchases that this test doesn't need, because the village has no room for their buildings.
        foreach (var purchase in Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!.TriggeredTutorials)
            purchase.isFinished = _hasAppeared.Keys.All(c => c.Requirement != purchase.idBuilding);
        SayDialogSignals.Started += OnLine;
        SayDialogSignals.Ended += OnLineOver;
    }

    private bool IsOver(AttentionSource source) => _hasAppeared[source] && !source.IsThere() && source.IsDone?.Invoke() != false
        && (source.LastTextKey.Length == 0 || _readLines.Contains(Localization.Get(source.LastTextKey)));

    /// <summary>
    /// Plays half a second. The simulated player reads, answers, follows hands and closes windows. If there is nothing of that kind, the
    /// player starts the next source.
    /// </summary>
    private void PlayStep(params ReadOnlySpan<AttentionSource> wanted)
    {
        Wait(0.5f);
        if (_error != null || TapAnything()) return;
        foreach (var source in wanted)
        {
            if (!source.IsPlayerStarted || _hasAppeared[source]) continue;
            source.Trigger(this);
            return;
        }
    }

    /// <summary>Does what the game waits for.</summary>
    /// <returns>Whether there was anything to do.</returns>
    private bool TapAnything()
    {
        if (Scenes.Find<AdService>() is { Screen.Active: true }) return true; // the player waits for the end of the ad
        if (FindQuestion() is { } answer) Tap(answer);
        else if (Menu.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID)) _game.Tap(_middle);
        else if (Scenes.Find<PlacingBuildingUI>() is { IsCanvasActive: true } placing) Tap(placing._confirmButton.Owner);
        else if (GameStates.Is(GameState.Story | GameState.AnyTutorial) && FirstPlayer.Act(_game)) _stepsWithoutHand = 0;
        // in a tutorial, the player waits for the next hand before closing a window
        else if (GameStates.Is(GameState.AnyTutorial) && ++_stepsWithoutHand % MaxStepsWithoutHand != 0) return false;
        else if (Menu.MenuSystem.CurrentWindow is { } window) Close(window);
        else return false;
        return true;
    }

    /// <summary>Closes a window with the Escape key. If that doesn't work, one of its buttons is tapped.</summary>
    private void Close(MenuWindow window)
    {
        _game.Press(Key.Escape);
        if (Menu.MenuSystem.CurrentWindow != window) return;
        if (window.Owner.GetBelow<Button>().LastOrDefault(static b => b.IsInteractable) is { } button) Tap(button.Owner);
    }

    /// <summary>Returns a button that answers the open question; null without a question.</summary>
    private static SceneObject? FindQuestion()
    {
        if (Scenes.Find<CloudDifferenceManager>() is { } question) return question.keepLocalDataButton.Owner;
        var popup = Scenes.Find<BackKeyHandler>()?.Owner ?? Scenes.Find<NavigationItem>()?.Owner;
        return popup?.GetBelow<Button>().LastOrDefault(static b => b.IsInteractable)?.Owner;
    }

    internal void Tap(SceneObject sceneObject) => _game.Tap(sceneObject.Transform.ToScreen(sceneObject.Transform.Bounds.Center));

    private void PlayUntil(Func<bool> done, string timeoutMessage)
    {
        for (var left = 60f; !done(); left -= FrameSeconds)
        {
            if (left < 0) throw new TimeoutException(timeoutMessage);
            Step();
        }
    }

    private void Step()
    {
        if (_interruption is { } interruption && (_secondsUntilInterruption -= FrameSeconds) <= 0)
        {
            _interruption = null;
            interruption.Apply(_game);
        }
        var restarts = Loop.IsRestartDue; // the player was away for days
        _game.Step(FrameSeconds);
        if (restarts) FollowStart();
        if (IsInVillage) _error ??= Check();
    }

    private string? Check()
    {
        var shown = _hasAppeared.Keys.Where(static c => c.IsThere()).ToArray();
        if (shown.Length > 1
            && !shown.Any(c => c.IsNonBlocking && _hasAppeared[c])) return $"Both are shown at once; {DescribeSituation()}";
        foreach (var source in shown) _hasAppeared[source] = true;
        var stories = Block.AllExecuting.Select(static b => b.Flowchart.parentFlowchart ?? b.Flowchart).Distinct().Count();
        if (stories > 1) return $"{stories} stories at once; {DescribeSituation()}";
        foreach (var block in Block.AllExecuting)
        {
            if (block.Current is ZeltSay { Character.Length: > 0 } line
                && SayDialog.SpeakingCharacter?.NameText is { } speaker && speaker != line.Character)
                return $"{speaker} says a line of {line.Character}; {DescribeSituation()}";
        }
        _coveredHandSeconds = IsHandCovered() ? _coveredHandSeconds + FrameSeconds : 0;
        return _coveredHandSeconds > GraceSeconds ? $"The hand points at a blocked control; {DescribeSituation()}" : null;
    }

    /// <summary>Whether something covers the control at which a hand points.</summary>
    private static bool IsHandCovered()
    {
        foreach (var light in Scenes.FindAll<UnmaskUIController>())
        {
            if (light.showing && light.HandTutorial.Active && light.Mask() is { } lit)
                return !Reaches(light.Screen.Owner.Transform.ToScreen(light.Screen.ShownHole.Center), lit);
        }
        if (PointingHand.Visible is not { } hand) return false;
        var tip = FirstPlayer.TipOf(hand.Owner.Transform);
        if (tip.X < 0 || tip.Y < 0 || tip.X > Screen.Width || tip.Y > Screen.Height) return false;
        // While the player can use the HUD, it may cover a hand in the village, because the player can move the map.
        return !IsHudInReach && EventSystem.HitsAt(tip) is [var front, ..] && Canvas(front) != Canvas(hand.Owner);

        static Canvas? Canvas(SceneObject sceneObject)
        {
            var canvas = sceneObject.GetAbove<Canvas>();
            while (canvas?.ParentCanvas is { } above) canvas = above;
            return canvas;
        }
    }

    private static bool Reaches(SceneObject at, SceneObject sceneObject) =>
    Reaches(at.Transform.ToScreen(at.Transform.Bounds.Center), sceneObject);

    private static bool Reaches(Vector2 place, SceneObject sceneObject)
    {
        for (var at = EventSystem.HitsAt(place).FirstOrDefault(); at != null; at = at.Parent)
        {
            if (at == sceneObject) return true;
        }
        return false;
    }

    private void OnLine(SayDialogEventArgs line)
    {
        if (_currentLine != null) _error ??= $"\"{line.TextToWrite}\" replaced the unread line \"{_currentLine.TextToWrite}\".";
        _currentLine = line;
    }

    private void OnLineOver(SayDialogEventArgs line)
    {
        _currentLine = null;
        _readLines.Add(line.TextToWrite);
    }

    private static string DescribeSituation()
    {
        var windows = Menu.menuWindows.Where(Menu.MenuSystem.IsShowingWindow).Select(static w => w.ID);
        var stories = Block.AllExecuting.Select(static b => $"{b.Flowchart.Owner.Name}/{b.Name}");
        var steps = TutorialManager.Instance.blocks.Where(static b => b.Triggered).Select(static b => b.name);
        return string.Create(CultureInfo.InvariantCulture, $"second {Time.Seconds:0.0}, modes {GameStates.Current}, ")
            + $"windows {string.Join(' ', windows)}, stories {string.Join(' ', stories)}, steps {string.Join(' ', steps)}";
    }
}
