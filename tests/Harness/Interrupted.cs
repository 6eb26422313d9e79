/*
 * Builds the list of playable scenarios, each a name with a delegate that plays it and interrupts
 * it after some seconds. A Caller bundles a predicate, the action that sets the thing off and,
 * where needed, the save, a preparation and the test for its end. All joins the first play with
 * the callers from Callers.All that aren't plain, the ones listed here and a first meeting per
 * house, and hands those callers to Meeting.Interrupt. Nothing is played until Play is invoked.
 */
namespace Fernhallow.Tests;

/// <summary>A lesson or a scene that somebody plays from its beginning to its end. No <see cref="Interruption"/> may keep it from that.</summary>
/// <param name="Play">Plays it, with what happens so many seconds after its beginning. Tells what went wrong, if anything, and whether it
/// came so far.</param>
internal sealed record Interrupted(string Name, Func<Interruption, float, (string? Fault, bool WasInterrupted)> Play)
{
    /// <summary>Where nobody has to wait for a calm moment, and so nobody else for its end.</summary>
    private static readonly Caller[] _others =
    [
        new("the mine", static () => IsPaying, static m => m.Press(Meeting.Building(BuildingIds.GemMine)!.Owner))
        {
            // No earlier balance is remembered here, so the end counts only if the play begins
            // without gems.
            IsWished = true,
            Save = static v => v.Add(BuildingIds.GemMine),
            IsDone = static () => CurrencyManager.Data.Gems > 0,
        },
        new("a harvest", static () => IsPaying, static m => m.Press(Meeting.Building(BuildingIds.CarrotFarm)!.Owner))
        {
            IsWished = true,
            Save = static v => v.Add(BuildingIds.CarrotFarm),
            IsDone = static () => Scenes.Find<SpecialBuildingHarvestable>()!.CurrentState
                is HarvBuildingState.Waiting or HarvBuildingState.ReadyToClaim, // sown again
        },
        Paid("the great tree", static m => m.Press(Meeting.Building(BuildingIds.GreatTree)!.Owner)),
        Paid("the jar", static m =>
        {
            // Time away is spent only on an empty jar. If coins already wait, the call goes
            // straight to the button.
            if (SafeBoxManager.Instance!.CoinsToGive == 0) m.LookAway(hours: 3);
            // Out of reach, the tap is left out, but Answer still runs and can press a button that
            // is already showing.
            if (Meeting.IsHudInReach) m.Tap(Scenes.Find<SafeBoxButton>()!._SafeBoxButton);
            Answer(m, "SafeBox_Thanks");
        }),
        new("a wish for a cuddle", static () => IsPaying, static m => m.Press(Meeting.Neighbour("character.scout")!.Owner))
        {
            // A neighbour without any request counts as done too, because null is not a RequestPet
            // either.
            IsWished = true,
            Save = static v => v.Add(BuildingIds.FirstHouse, CharacterState.Pet),
            IsDone = static () => Meeting.Neighbour("character.scout")!.request is not RequestPet,
        },
        new("a wish for a picture", static () => Meeting.Menu.IsWindowShowing(WindowIDs.SHARE_PREVIEW_WINDOW_ID), static m =>
        {
            m.Press(Meeting.Neighbour("character.scout")!.Owner);
            m.Wait(1);
            if (Scenes.Find<ScreenshotUI>() is { IsCanvasActive: true } camera) m.Tap(camera.Owner.Part("Camera/Panel/Buttons/Shutter"));
        })
        {
            IsWished = true,
            Save = static v => v.Add(BuildingIds.FirstHouse, CharacterState.Photo),
            IsDone = static () => RequestPhoto.IsKnown && Meeting.Neighbour("character.scout")!.request is not RequestPhoto,
        },
        new("the questions about the stars", static () => ConstellationQuizManager.Instance.QuizInfo.state == ConstellationQuizState.Completed,
            static m =>
            {
                if (!Meeting.IsHudInReach) return;
                var quiz = (ConstellationsQuizUI)Meeting.Menu.ShowWindow(WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID, hideOtherWindows: true)!;
                m.Wait(1);
                // Taps answer A whether it is right or not. The loop ends when the questions
                // disappear, or after nine taps, so a window that stays open can't hold it
                // forever.
                for (var answers = 0; answers < 9 && quiz.questionsContainer.ActiveInScene; answers++)
                {
                    m.Tap(quiz.currentAnswerAText.Owner);
                    m.Wait(1);
                }
            })
        { IsWished = true },
        new("the film of who rests", static () => IsWatching, static m =>
        {
            var neighbours = CharactersManager.Instance!.CharactersInScene;
            // If nobody can rest yet, this call only uses up everybody's remaining requests and
            // starts no film. It takes another call, which finds a resting neighbour, to get to
            // the button.
            if (neighbours.Find(static n => n.HasRestAdAvailable) is { } resting)
            {
                if (Meeting.IsHudInReach) resting.OnRequestClick(); // somebody may stand before it
                Answer(m, "RestAll_Watch");
            }
            else neighbours.ForEach(static n => n.ForestCharacter.RemainingRequestsToDo = 0);
        }) { IsWished = true },
        new("the film for all who are tired", static () => IsWatching, static m =>
        {
            if (Meeting.IsHudInReach) m.Tap(Scenes.Find<RestAdButton>()!._Button);
            Answer(m, "RestAll_Watch");
        })
        {
            IsWished = true,
            Save = static v => v.Add(BuildingIds.FirstHouse, CharacterState.NeedsRest),
        },
    ];

    /// <summary>The first play, and all that comes later.</summary>
    internal static IEnumerable<Interrupted> All
    {
        get
        {
            GameSetup.Register(); // it knows the houses
            // The spread runs the queries at once, so the houses must be registered by now.
            return
            [
                new("the first play", FirstPlayer.Interrupt),
                .. Callers.All.Where(static c => !c.IsPlain).Concat(_others).Concat(FirstMeetings)
                    .Select(static c => new Interrupted(c.Name, (what, after) => Meeting.Interrupt(c, what, after))),
            ];
        }
    }

    /// <summary>
    /// The text that a record generates would also contain the delegate.
    /// </summary>
    public override string ToString() => Name;

    private static bool IsPaying => Scenes.FindAll<ParticleUI>().Any(static p => p.Owner.ActiveInScene);

    private static bool IsWatching => Scenes.Find<FilmService>() is { Screen.Active: true };

    /// <summary>Something that gives coins, which must arrive.</summary>
    private static Caller Paid(string name, Action<Meeting> call)
    {
        // Both lambdas share this variable, and every call of Paid has its own. Prepare must run
        // before IsDone: with 120 coins noted, 120 is not done and 121 is. Without it, any coin at
        // all would pass.
        var coins = 0;
        return new(name, static () => IsPaying, call)
        {
            IsWished = true,
            Prepare = _ => coins = CurrencyManager.Data.Coins,
            IsDone = () => CurrencyManager.Data.Coins > coins,
        };
    }

    /// <summary>Presses the button with these words, if there is one a moment later.</summary>
    private static void Answer(Meeting meeting, string words)
    {
        meeting.Wait(1);
        // The words are a key, such as RestAll_Watch, and a label must equal its translation
        // exactly. Hidden or disabled buttons don't count, and without a match nothing is tapped.
        if (Scenes.FindAll<Button>().FirstOrDefault(b => b.IsInteractable && b.Owner.ActiveInScene
            && b.Owner.GetBelow<Label>().Any(l => l.Text == Localization.Get(words))) is { } button) meeting.Tap(button.Owner);
    }

    /// <summary>With everybody but the very first one, who comes in the first play.</summary>
    private static IEnumerable<Caller> FirstMeetings =>
        from house in AssetReferencesManager.Instance.GetAssetsByType<TaskBuilding>().Select(static h => h.ID)
        where house != BuildingIds.FirstHouse
        select new Caller($"the first meeting at {house}", () => IsMet(house), m =>
            m.Press(Meeting.Building(house)!.BuildingUIController!._CharacterToGiveIcon!))
        {
            // The neighbour starts in state None and must leave it. One who isn't there fails the
            // pattern, so the meeting isn't done.
            IsWished = true,
            Save = v => v.Add(house, CharacterState.None),
            IsDone = () => Meeting.Neighbour(Meeting.Kind(house).CharacterToGive!.ID) is
            { State: not CharacterState.None },
        };

    /// <summary>
    /// Either sign is enough: the window, or a running block whose flowchart's owner has a name
    /// that begins with the character's ID.
    /// </summary>
    private static bool IsMet(string house) => Meeting.Menu.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID)
        || Block.AllExecuting.Any(b => b.Flowchart.Owner.Name.StartsWith(Meeting.Kind(house).CharacterToGive!.ID, StringComparison.Ordinal));
}
