using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>
/// Two that want the player, the second one while the first is there. Somebody plays on with ordinary touches until the village is free
/// again; after every frame it is looked whether one got into the other's way.
/// </summary>
internal sealed class OverlapTest : IDisposable
{
    /// <summary>Seconds of play until both must have come and gone.</summary>
    private const float TimeoutSeconds = 180;

    /// <summary>Seconds that a hand may still be seen over what has just closed.</summary>
    private const float GraceSeconds = 0.7f;

    /// <summary>Half seconds without a hand to follow, until a window is closed.</summary>
    private const int MaxStepsWithoutHand = 6;

    private const float FrameSeconds = 1 / 30f;

    private static readonly Vector2 _middle = new(640, 360);

    private readonly HeadlessGame _game = new("2026-05-01 13:05", width: 1280, height: 720) { KeepsOnlyErrors = true };
    private readonly Dictionary<AttentionSource, bool> _hasAppeared;
    private readonly HashSet<string> _read = [];
    private SayDialogEventArgs? _line;
    private Interruption? _interruption;
    private float _secondsUntilInterruption;
    private float _misledSeconds;
    private int _looked;
    private string? _error;

    private OverlapTest(params AttentionSource[] callers)
    {
        _hasAppeared = callers.ToDictionary(static c => c, static _ => false);
        GameSetup.Register();
    }

    internal static MenuController Menu => MenuController.Instance;

    /// <summary>A finger on the store's button reaches it.</summary>
    internal static bool IsHudInReach =>
        InGameUIController.Instance is { StoreButton.button: { IsInteractable: true } door } && Reaches(door.Owner, door.Owner);

    private static bool IsInVillage => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance is { FinishedLoading: true };

    /// <param name="pause">Seconds from when the first is seen to when the second becomes due; none lets them begin in one frame.</param>
    /// <returns>What went wrong, or null.</returns>
    internal static string? RunBoth(AttentionSource first, AttentionSource second, float pause)
    {
        using var meeting = new OverlapTest(first, second);
        return CatchErrors(() => meeting.Run(first, second, pause));
    }

    /// <summary>One who calls, and a player who taps everything that can be tapped.</summary>
    internal static string? RunWithRandomTaps(AttentionSource source, int seed)
    {
        using var meeting = new OverlapTest(source);
        return CatchErrors(() => meeting.Run(source, new Random(seed)));
    }

    /// <summary>One who calls, and something that happens to the game so many seconds later.</summary>
    /// <returns>What went wrong, or null; and whether it came so far.</returns>
    internal static (string? Fault, bool WasInterrupted) Interrupt(AttentionSource source, Interruption interruption, float after)
    {
        using var meeting = new OverlapTest(source);
        var fault = CatchErrors(() => meeting.Run(source, interruption, after));
        return (fault, meeting._interruption == null);
    }

    private static string? CatchErrors(Func<string?> play)
    {
        try
        {
            return play();
        }
        catch (Exception fault) when (fault is not OutOfMemoryException)
        {
            return fault.ToString();
        }
    }

    internal static BuildingData BuildingDataOf(string id) => (BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!;

    internal static BuildingObject? Building(string id) =>
        MainSceneController.Instance!.GetPlacedBuildingById(id, out var building) ? building : null;

    internal static CharacterRequest? Neighbour(string id) => CharactersManager.Instance!.GetCharacterRequestByID(id);

    /// <summary>It stands in the village, alone.</summary>
    internal static SceneObject ShowMoment(string name)
    {
        var moment = NActivityDatabase.GetActivityByName(name)!;
        if (SnuvelActivityLoader.LoadedActivities.Count == 1 && SnuvelActivityLoader.LoadedActivities.TryGetValue(moment, out var known))
            return known[0].Owner;
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([moment], out var made);
        return made[moment].Owner;
    }

    /// <summary>A hand or a light shows the way.</summary>
    internal static bool IsHighlighted(string building) =>
        (PointingHand.Visible is { IsLowPriority: false } hand && hand.Owner == Building(building)?.HandTutorial)
        || Scenes.FindAll<UnmaskUIController>().Any(static l => l.showing && l.Owner.GetAbove<Canvas>()!.Owner.Name == "Lessons");

    public void Dispose()
    {
        _game.Allow([.. _game.UnexpectedErrors]);
        _game.Dispose();
    }

    /// <summary>Taps something that stands in the village, as soon as nothing lies over it.</summary>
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

    /// <summary>The window loses the focus for a while.</summary>
    internal void LoseFocus(int hours = 0)
    {
        Loop.SetFocus(false);
        _game.Minimize(TimeSpan.FromHours(hours));
        Loop.SetFocus(true);
    }

    internal void GoBack() => _game.Press(Key.Escape);

    internal static void PlaceBuilding(string building)
    {
        var (builder, kind) = (PlaceableObjects_Builder.Instance, BuildingDataOf(building));
        var at = builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)![0];
        builder.PlaceSaved(new PlaceableObject_SaveData { Data = kind, Coord = at }, PlacingType.ByPlacingFirstTime);
    }

    /// <summary>A guest with a copy of the village in the cloud.</summary>
    internal void SignIn()
    {
        FirebaseManager.Instance.SignInAnonymously();
        PlayUntil(static () => CloudManager.Instance.CanUpload, "Nobody is signed in.");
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

    private string? Run(AttentionSource source, Random chance)
    {
        Begin();
        for (var left = TimeoutSeconds; left > 0 && !_hasAppeared[source] && _error == null; left -= 0.5f) PlayStep(source);
        for (var left = TimeoutSeconds; left > 0 && _error == null; left -= 0.1f)
        {
            if (IsOver(source)) return null;
            while (Scenes.Find<AdService>() is { Screen.Active: true } && _error == null) Wait(1); // it is watched
            var places = Scenes.FindAll<TapArea>().Select(static a => a.Owner)
                .Concat(Scenes.FindAll<Control>().Where(static c => c.IsInteractable).Select(static c => c.Owner))
                .Select(static t => t.Transform.ToScreen(t.Transform.Bounds.Center))
                .Where(static p => Vector2.Clamp(p, Vector2.Zero, Screen.Size) == p).ToArray(); // nobody taps beside the window
            _game.Tap(places[chance.Next(places.Length)]);
            // Otherwise it strolls from one store to the next, and nobody else ever has its ear.
            if (chance.Next(20) == 0 && Menu.MenuSystem.CurrentWindow is { } window) Close(window);
            Wait(0.1f);
        }
        return _error ?? DescribeMissing();
    }

    private string DescribeMissing() => $"Missing: {string.Join(", ", _hasAppeared.Keys.Where(c => !IsOver(c)))}; {DescribeSituation()}";

    private void Begin()
    {
        OverlapTestVillage.SaveWithoutPopups();
        var village = new OverlapTestVillage();
        foreach (var caller in _hasAppeared.Keys) caller.Save?.Invoke(village);
        village.Save();
        _game.Restart();
        PlayUntil(static () => IsInVillage, "There is no village.");
        // Nobody is led to a farm for which there is no room in this meeting.
        foreach (var way in Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!.TriggeredTutorials)
            way.isFinished = _hasAppeared.Keys.All(c => c.Requirement != way.idBuilding);
        SayDialogSignals.Started += OnLine;
        SayDialogSignals.Ended += OnLineOver;
        PlayUntil(() => GameStates.CanInterrupt || _hasAppeared.ContainsValue(true), "It never gets calm.");
        foreach (var caller in _hasAppeared.Keys) caller.Prepare?.Invoke(this);
    }

    private bool IsOver(AttentionSource source) => _hasAppeared[source] && !source.IsThere() && source.IsDone?.Invoke() != false
        && (source.LastTextKey.Length == 0 || _read.Contains(Localization.Get(source.LastTextKey)));

    /// <summary>Half a second of somebody who reads, answers, follows hands, closes what is open, and then does what it wants.</summary>
    private void PlayStep(params ReadOnlySpan<AttentionSource> wanted)
    {
        Wait(0.5f);
        if (_error != null || TapAnything()) return;
        foreach (var caller in wanted)
        {
            if (!caller.IsPlayerStarted || _hasAppeared[caller]) continue;
            caller.Trigger(this);
            return;
        }
    }

    /// <returns>Whether there was anything to do.</returns>
    private bool TapAnything()
    {
        if (Scenes.Find<AdService>() is { Screen.Active: true }) return true; // it is watched
        if (FindQuestion() is { } answer) Tap(answer);
        else if (Menu.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID)) _game.Tap(_middle);
        else if (Scenes.Find<PlacingBuildingUI>() is { IsCanvasActive: true } placing) Tap(placing._confirmButton.Owner);
        else if (GameStates.Is(GameState.Story | GameState.AnyTutorial) && FirstPlayer.Act(_game)) _looked = 0;
        else if (GameStates.Is(GameState.AnyTutorial) && ++_looked % MaxStepsWithoutHand != 0) return false; // the light will come
        else if (Menu.MenuSystem.CurrentWindow is { } window) Close(window);
        else return false;
        return true;
    }

    /// <summary>With the back key or, where that does nothing, with a button.</summary>
    private void Close(MenuWindow window)
    {
        _game.Press(Key.Escape);
        if (Menu.MenuSystem.CurrentWindow != window) return;
        if (window.Owner.GetBelow<Button>().LastOrDefault(static b => b.IsInteractable) is { } way) Tap(way.Owner);
    }

    /// <summary>An answer to a question that lies over everything.</summary>
    private static SceneObject? FindQuestion()
    {
        if (Scenes.Find<CloudDifferenceManager>() is { } villages) return villages.keepLocalDataButton.Owner;
        var asking = Scenes.Find<BackKeyHandler>()?.Owner ?? Scenes.Find<NavigationItem>()?.Owner;
        return asking?.GetBelow<Button>().LastOrDefault(static b => b.IsInteractable)?.Owner;
    }

    internal void Tap(SceneObject sceneObject) => _game.Tap(sceneObject.Transform.ToScreen(sceneObject.Transform.Bounds.Center));

    private void PlayUntil(Func<bool> done, string orElse)
    {
        for (var left = 60f; !done(); left -= FrameSeconds)
        {
            if (left < 0) throw new TimeoutException(orElse);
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
        _game.Step(FrameSeconds);
        if (IsInVillage) _error ??= Check();
    }

    private string? Check()
    {
        var there = _hasAppeared.Keys.Where(static c => c.IsThere()).ToArray();
        if (there.Length > 1
            && !there.Any(c => c.IsNonBlocking && _hasAppeared[c])) return $"Both are there at once; {DescribeSituation()}";
        foreach (var caller in there) _hasAppeared[caller] = true;
        var stories = Block.AllExecuting.Select(static b => b.Flowchart.parentFlowchart ?? b.Flowchart).Distinct().Count();
        if (stories > 1) return $"{stories} stories at once; {DescribeSituation()}";
        foreach (var block in Block.AllExecuting)
        {
            if (block.Current is ZeltSay { Character.Length: > 0 } line
                && SayDialog.SpeakingCharacter?.NameText is { } speaker && speaker != line.Character)
                return $"{speaker} says a line of {line.Character}; {DescribeSituation()}";
        }
        _misledSeconds = IsMisled() ? _misledSeconds + FrameSeconds : 0;
        return _misledSeconds > GraceSeconds ? $"A hand points at what can't be pressed; {DescribeSituation()}" : null;
    }

    /// <summary>Something lies between the hand and what it points at.</summary>
    private static bool IsMisled()
    {
        foreach (var light in Scenes.FindAll<UnmaskUIController>())
        {
            if (light.showing && light.HandTutorial.Active && light.Mask() is { } lit)
                return !Reaches(light.Screen.Owner.Transform.ToScreen(light.Screen.ShownHole.Center), lit);
        }
        if (PointingHand.Visible is not { } hand) return false;
        var tip = FirstPlayer.TipOf(hand.Owner.Transform);
        if (tip.X < 0 || tip.Y < 0 || tip.X > Screen.Width || tip.Y > Screen.Height) return false;
        // Under a counter it can wait: the map can be moved.
        return !IsHudInReach && EventSystem.HitsAt(tip) is [var front, ..] && Canvas(front) != Canvas(hand.Owner);

        static Canvas? Canvas(SceneObject thing)
        {
            var canvas = thing.GetAbove<Canvas>();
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
        if (_line != null) _error ??= $"\"{_line.TextToWrite}\" was never read: \"{line.TextToWrite}\" took its place.";
        _line = line;
    }

    private void OnLineOver(SayDialogEventArgs line)
    {
        _line = null;
        _read.Add(line.TextToWrite);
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
