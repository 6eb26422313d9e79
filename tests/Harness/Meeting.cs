using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>
/// Two that want the player, the second one while the first is there. Somebody plays on with ordinary touches until the village is free
/// again; after every frame it is looked whether one got into the other's way.
/// </summary>
internal sealed class Meeting : IDisposable
{
    /// <summary>Seconds of play until both must have come and gone.</summary>
    private const float Patience = 180;

    /// <summary>Seconds that a hand may still be seen over what has just closed.</summary>
    private const float Grace = 0.7f;

    /// <summary>Half seconds without a hand to follow, until a window is closed.</summary>
    private const int PatienceWithLessons = 6;

    private const float Frame = 1 / 30f;

    private static readonly Vector2 _middle = new(640, 360);

    private readonly HeadlessGame _game = new("2026-05-01 13:05", width: 1280, height: 720) { KeepsOnlyErrors = true };
    private readonly Dictionary<Caller, bool> _came;
    private readonly HashSet<string> _read = [];
    private SayDialogEventArgs? _line;
    private Interruption? _interruption;
    private float _untilThen;
    private float _misled;
    private int _looked;
    private string? _fault;

    private Meeting(params Caller[] callers)
    {
        _came = callers.ToDictionary(static c => c, static _ => false);
        GameSetup.Register();
    }

    internal static MenuController Menu => MenuController.Instance;

    /// <summary>A finger on the store's button reaches it.</summary>
    internal static bool IsHudInReach =>
        InGameUIController.Instance is { StoreButton.button: { IsInteractable: true } door } && Reaches(door.Owner, door.Owner);

    private static bool IsInVillage => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance is { FinishedLoading: true };

    /// <param name="pause">Seconds from when the first is seen to when the second becomes due; none lets them begin in one frame.</param>
    /// <returns>What went wrong, or null.</returns>
    internal static string? Hold(Caller first, Caller second, float pause)
    {
        using var meeting = new Meeting(first, second);
        return Guard(() => meeting.Run(first, second, pause));
    }

    /// <summary>One who calls, and a player who taps everything that can be tapped.</summary>
    internal static string? Disturb(Caller caller, int seed)
    {
        using var meeting = new Meeting(caller);
        return Guard(() => meeting.Run(caller, new Random(seed)));
    }

    /// <summary>One who calls, and something that happens to the game so many seconds later.</summary>
    /// <returns>What went wrong, or null; and whether it came so far.</returns>
    internal static (string? Fault, bool WasInterrupted) Interrupt(Caller caller, Interruption interruption, float after)
    {
        using var meeting = new Meeting(caller);
        var fault = Guard(() => meeting.Run(caller, interruption, after));
        return (fault, meeting._interruption == null);
    }

    private static string? Guard(Func<string?> play)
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

    internal static BuildingData Kind(string id) => (BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!;

    internal static BuildingObject? Building(string id) =>
        MainSceneController.Instance!.GetPlacedBuildingById(id, out var building) ? building : null;

    internal static CharacterRequest? Neighbour(string id) => CharactersManager.Instance!.GetCharacterRequestByID(id);

    /// <summary>It stands in the village, alone.</summary>
    internal static SceneObject Moment(string name)
    {
        var moment = NActivityDatabase.GetActivityByName(name)!;
        if (SnuvelActivityLoader.LoadedActivities.Count == 1 && SnuvelActivityLoader.LoadedActivities.TryGetValue(moment, out var known))
            return known[0].Owner;
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([moment], out var made);
        return made[moment].Owner;
    }

    /// <summary>A hand or a light shows the way.</summary>
    internal static bool IsShowing(string building) =>
        (PointingHand.Seen is { IsWish: false } hand && hand.Owner == Building(building)?.HandTutorial)
        || Scenes.FindAll<UnmaskUIController>().Any(static l => l.showing && l.Owner.GetAbove<Canvas>()!.Owner.Name == "Lessons");

    public void Dispose()
    {
        _game.Allow([.. _game.Faults]);
        _game.Dispose();
    }

    /// <summary>Taps something that stands in the village, as soon as nothing lies over it.</summary>
    internal void Press(SceneObject? thing)
    {
        if (thing == null || !IsHudInReach) return;
        CameraController.instance.SetStaticPosition(thing.Transform.WorldPosition);
        Step();
        var place = thing.Transform.ToScreen(thing.Transform.IsRect ? thing.Transform.Bounds.Center : new Vector2(0, 0.25f));
        if (IsHudInReach) _game.Tap(place);
    }

    internal void Wait(float seconds)
    {
        for (var left = seconds; left > 0; left -= Frame) Step();
    }

    /// <summary>The window loses the focus for a while.</summary>
    internal void LookAway(int hours = 0)
    {
        Loop.SetFocus(false);
        _game.PutAside(TimeSpan.FromHours(hours));
        Loop.SetFocus(true);
    }

    internal void GoBack() => _game.Press(Key.Escape);

    internal static void PutUp(string building)
    {
        var (builder, kind) = (PlaceableObjects_Builder.Instance, Kind(building));
        var at = builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)![0];
        builder.Put(new PlaceableObject_SaveData { Data = kind, Coord = at }, PlacingType.ByPlacingFirstTime);
    }

    /// <summary>A guest with a copy of the village in the cloud.</summary>
    internal void SignIn()
    {
        FirebaseManager.Instance.SignInAnonymously();
        Until(static () => CloudManager.Instance.CanUpload, "Nobody is signed in.");
        CloudManager.Instance.UploadLocalSave();
        Wait(3);
    }

    private string? Run(Caller first, Caller second, float pause)
    {
        Begin();
        first.Call(this);
        if (pause > 0)
        {
            for (var left = Patience; left > 0 && !_came[first] && _fault == null; left -= 0.5f) Go(first);
            Wait(pause);
        }
        if (!second.IsWished) second.Call(this);
        return Finish(first, second);
    }

    private string? Run(Caller caller, Interruption interruption, float after)
    {
        Begin();
        (_interruption, _untilThen) = (interruption, after);
        if (!caller.IsWished) caller.Call(this);
        return Finish(caller);
    }

    private string? Finish(params ReadOnlySpan<Caller> wanted)
    {
        for (var left = Patience; left > 0 && _fault == null; left -= 0.5f)
        {
            if (_came.Keys.All(IsOver) && IsHudInReach && Play.IsCalm) return _game.Faults.FirstOrDefault();
            Go(wanted);
        }
        return _fault ?? Miss();
    }

    private string? Run(Caller caller, Random chance)
    {
        Begin();
        for (var left = Patience; left > 0 && !_came[caller] && _fault == null; left -= 0.5f) Go(caller);
        for (var left = Patience; left > 0 && _fault == null; left -= 0.1f)
        {
            if (IsOver(caller)) return null;
            while (Scenes.Find<FilmService>() is { Screen.Active: true } && _fault == null) Wait(1); // it is watched
            var places = Scenes.FindAll<TapArea>().Select(static a => a.Owner)
                .Concat(Scenes.FindAll<Control>().Where(static c => c.IsInteractable).Select(static c => c.Owner))
                .Select(static t => t.Transform.ToScreen(t.Transform.Bounds.Center))
                .Where(static p => Vector2.Clamp(p, Vector2.Zero, Screen.Size) == p).ToArray(); // nobody taps beside the window
            _game.Tap(places[chance.Next(places.Length)]);
            // Otherwise it strolls from one store to the next, and nobody else ever has its ear.
            if (chance.Next(20) == 0 && Menu.MenuSystem.CurrentWindow is { } window) Close(window);
            Wait(0.1f);
        }
        return _fault ?? Miss();
    }

    private string Miss() => $"Missing: {string.Join(", ", _came.Keys.Where(c => !IsOver(c)))}; {Tell()}";

    private void Begin()
    {
        MeetingPlace.SaveQuiet();
        var village = new MeetingPlace();
        foreach (var caller in _came.Keys) caller.Save?.Invoke(village);
        village.Save();
        _game.StartAnew();
        Until(static () => IsInVillage, "There is no village.");
        // Nobody is led to a farm for which there is no room in this meeting.
        foreach (var way in Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!.TriggeredTutorials)
            way.isFinished = _came.Keys.All(c => c.Needs != way.idBuilding);
        SayDialogSignals.Started += OnLine;
        SayDialogSignals.Ended += OnLineOver;
        Until(() => Play.IsCalm || _came.ContainsValue(true), "It never gets calm.");
        foreach (var caller in _came.Keys) caller.Prepare?.Invoke(this);
    }

    private bool IsOver(Caller caller) => _came[caller] && !caller.IsThere() && caller.IsDone?.Invoke() != false
        && (caller.LastWords.Length == 0 || _read.Contains(Localization.Get(caller.LastWords)));

    /// <summary>Half a second of somebody who reads, answers, follows hands, closes what is open, and then does what it wants.</summary>
    private void Go(params ReadOnlySpan<Caller> wanted)
    {
        Wait(0.5f);
        if (_fault != null || Touch()) return;
        foreach (var caller in wanted)
        {
            if (!caller.IsWished || _came[caller]) continue;
            caller.Call(this);
            return;
        }
    }

    /// <returns>Whether there was anything to do.</returns>
    private bool Touch()
    {
        if (Scenes.Find<FilmService>() is { Screen.Active: true }) return true; // it is watched
        if (Question() is { } answer) Tap(answer);
        else if (Menu.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID)) _game.Tap(_middle);
        else if (Scenes.Find<PlacingBuildingUI>() is { IsCanvasActive: true } placing) Tap(placing._confirmButton.Owner);
        else if (Play.Is(PlayMode.Story | PlayMode.Lesson) && FirstPlayer.Act(_game)) _looked = 0;
        else if (Play.Is(PlayMode.Lesson) && ++_looked % PatienceWithLessons != 0) return false; // the light will come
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
    private static SceneObject? Question()
    {
        if (Scenes.Find<CloudDifferenceManager>() is { } villages) return villages.keepLocalDataButton.Owner;
        var asking = Scenes.Find<TakesBack>()?.Owner ?? Scenes.Find<NavigationItem>()?.Owner;
        return asking?.GetBelow<Button>().LastOrDefault(static b => b.IsInteractable)?.Owner;
    }

    internal void Tap(SceneObject thing) => _game.Tap(thing.Transform.ToScreen(thing.Transform.Bounds.Center));

    private void Until(Func<bool> done, string orElse)
    {
        for (var left = 60f; !done(); left -= Frame)
        {
            if (left < 0) throw new TimeoutException(orElse);
            Step();
        }
    }

    private void Step()
    {
        if (_interruption is { } interruption && (_untilThen -= Frame) <= 0)
        {
            _interruption = null;
            interruption.Happen(_game);
        }
        _game.Step(Frame);
        if (IsInVillage) _fault ??= Look();
    }

    private string? Look()
    {
        var there = _came.Keys.Where(static c => c.IsThere()).ToArray();
        if (there.Length > 1 && !there.Any(c => c.IsPassing && _came[c])) return $"Both are there at once; {Tell()}";
        foreach (var caller in there) _came[caller] = true;
        var stories = Block.AllExecuting.Select(static b => b.Flowchart.parentFlowchart ?? b.Flowchart).Distinct().Count();
        if (stories > 1) return $"{stories} stories at once; {Tell()}";
        foreach (var block in Block.AllExecuting)
        {
            if (block.Current is ZeltSay { Character.Length: > 0 } line
                && SayDialog.SpeakingCharacter?.NameText is { } speaker && speaker != line.Character)
                return $"{speaker} says a line of {line.Character}; {Tell()}";
        }
        _misled = IsMisled() ? _misled + Frame : 0;
        return _misled > Grace ? $"A hand points at what can't be pressed; {Tell()}" : null;
    }

    /// <summary>Something lies between the hand and what it points at.</summary>
    private static bool IsMisled()
    {
        foreach (var light in Scenes.FindAll<UnmaskUIController>())
        {
            if (light.showing && light.HandTutorial.Active && light.Mask() is { } lit)
                return !Reaches(light.Screen.Owner.Transform.ToScreen(light.Screen.ShownHole.Center), lit);
        }
        if (PointingHand.Seen is not { } hand) return false;
        var tip = FirstPlayer.TipOf(hand.Owner.Transform);
        if (tip.X < 0 || tip.Y < 0 || tip.X > Screen.Width || tip.Y > Screen.Height) return false;
        // Under a counter it can wait: the map can be moved.
        return !IsHudInReach && EventSystem.HitsAt(tip) is [var front, ..] && Canvas(front) != Canvas(hand.Owner);

        static Canvas? Canvas(SceneObject thing)
        {
            var canvas = thing.GetAbove<Canvas>();
            while (canvas?.Above is { } above) canvas = above;
            return canvas;
        }
    }

    private static bool Reaches(SceneObject at, SceneObject thing) => Reaches(at.Transform.ToScreen(at.Transform.Bounds.Center), thing);

    private static bool Reaches(Vector2 place, SceneObject thing)
    {
        for (var at = EventSystem.HitsAt(place).FirstOrDefault(); at != null; at = at.Parent)
        {
            if (at == thing) return true;
        }
        return false;
    }

    private void OnLine(SayDialogEventArgs line)
    {
        if (_line != null) _fault ??= $"\"{_line.TextToWrite}\" was never read: \"{line.TextToWrite}\" took its place.";
        _line = line;
    }

    private void OnLineOver(SayDialogEventArgs line)
    {
        _line = null;
        _read.Add(line.TextToWrite);
    }

    private static string Tell()
    {
        var windows = Menu.menuWindows.Where(Menu.MenuSystem.IsShowingWindow).Select(static w => w.ID);
        var stories = Block.AllExecuting.Select(static b => $"{b.Flowchart.Owner.Name}/{b.Name}");
        var steps = TutorialManager.Instance.blocks.Where(static b => b.Triggered).Select(static b => b.name);
        return string.Create(CultureInfo.InvariantCulture, $"second {Time.Seconds:0.0}, modes {Play.Modes}, ")
            + $"windows {string.Join(' ', windows)}, stories {string.Join(' ', stories)}, steps {string.Join(' ', steps)}";
    }
}
