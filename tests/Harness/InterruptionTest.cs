namespace Fernhallow.Tests;

/// <summary>A lesson or a scene that somebody plays from its beginning to its end. No <see cref="Interruption"/> may keep it from
/// that.</summary>
/// <param name="Play">Plays it, with what happens so many seconds after its beginning. Tells what went wrong, if anything, and whether it
/// came so far.</param>
internal sealed record InterruptionTest(string Name, Func<Interruption, float, (string? Fault, bool WasInterrupted)> Play)
{
    /// <summary>Where nobody has to wait for a calm moment, and so nobody else for its end.</summary>
    private static readonly AttentionSource[] _others =
    [
        new("the mine", static () => IsRewardFlying, static m => m.Press(OverlapTest.Building(BuildingIds.GemMine)!.Owner))
        {
            IsPlayerStarted = true,
            Save = static v => v.Add(BuildingIds.GemMine),
            IsDone = static () => CurrencyManager.Data.Gems > 0,
        },
        new("a harvest", static () => IsRewardFlying, static m => m.Press(OverlapTest.Building(BuildingIds.CarrotFarm)!.Owner))
        {
            IsPlayerStarted = true,
            Save = static v => v.Add(BuildingIds.CarrotFarm),
            IsDone = static () => Scenes.Find<SpecialBuildingHarvestable>()!.CurrentState
                is HarvBuildingState.Waiting or HarvBuildingState.ReadyToClaim, // sown again
        },
        Paid("the great tree", static m => m.Press(OverlapTest.Building(BuildingIds.GreatTree)!.Owner)),
        Paid("the jar", static m =>
        {
            if (SafeBoxManager.Instance!.CoinsToGive == 0) m.LoseFocus(hours: 3);
            if (OverlapTest.IsHudInReach) m.Tap(Scenes.Find<SafeBoxButton>()!._SafeBoxButton);
            Answer(m, "SafeBox_Thanks");
        }),
        new("a wish for a cuddle", static () => IsRewardFlying, static m => m.Press(OverlapTest.Neighbour("character.scout")!.Owner))
        {
            IsPlayerStarted = true,
            Save = static v => v.Add(BuildingIds.FirstHouse, CharacterState.Pet),
            IsDone = static () => OverlapTest.Neighbour("character.scout")!.request is not RequestPet,
        },
        new("a wish for a picture", static () => OverlapTest.Menu.IsWindowShowing(WindowIDs.SHARE_PREVIEW_WINDOW_ID), static m =>
        {
            m.Press(OverlapTest.Neighbour("character.scout")!.Owner);
            m.Wait(1);
            if (Scenes.Find<ScreenshotUI>() is { IsCanvasActive: true } camera) m.Tap(camera.Owner.Part("Camera/Panel/Buttons/Shutter"));
        })
        {
            IsPlayerStarted = true,
            Save = static v => v.Add(BuildingIds.FirstHouse, CharacterState.Photo),
            IsDone = static () => RequestPhoto.IsKnown && OverlapTest.Neighbour("character.scout")!.request is not RequestPhoto,
        },
        new("the questions about the stars", static () =>
            ConstellationQuizManager.Instance.QuizInfo.state == ConstellationQuizState.Completed,
            static m =>
            {
                if (!OverlapTest.IsHudInReach) return;
                var quiz =
                    (ConstellationsQuizUI)OverlapTest.Menu.ShowWindow(WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID, hideOtherWindows: true)!;
                m.Wait(1);
                for (var answers = 0; answers < 9 && quiz.questionsContainer.ActiveInScene; answers++)
                {
                    m.Tap(quiz.currentAnswerAText.Owner);
                    m.Wait(1);
                }
            })
        { IsPlayerStarted = true },
        new("the film of who rests", static () => IsAdPlaying, static m =>
        {
            var neighbours = CharactersManager.Instance!.CharactersInScene;
            if (neighbours.Find(static n => n.HasRestAdAvailable) is { } resting)
            {
                if (OverlapTest.IsHudInReach) resting.OnRequestClick(); // somebody may stand before it
                Answer(m, "RestAll_Watch");
            }
            else neighbours.ForEach(static n => n.ForestCharacter.RemainingRequestsToDo = 0);
        }) { IsPlayerStarted = true },
        new("the film for all who are tired", static () => IsAdPlaying, static m =>
        {
            if (OverlapTest.IsHudInReach) m.Tap(Scenes.Find<RestAdButton>()!._Button);
            Answer(m, "RestAll_Watch");
        })
        {
            IsPlayerStarted = true,
            Save = static v => v.Add(BuildingIds.FirstHouse, CharacterState.NeedsRest),
        },
    ];

    /// <summary>The first play, and all that comes later.</summary>
    internal static IEnumerable<InterruptionTest> All
    {
        get
        {
            GameSetup.Register(); // it knows the houses
            return
            [
                new("the first play", FirstPlayer.Interrupt),
                .. AttentionSources.All.Where(static c => !c.IsPlainWindow).Concat(_others).Concat(FirstMeetings)
                    .Select(static c => new InterruptionTest(c.Name, (what, after) => OverlapTest.Interrupt(c, what, after))),
            ];
        }
    }

    public override string ToString() => Name;

    private static bool IsRewardFlying => Scenes.FindAll<ParticleUI>().Any(static p => p.Owner.ActiveInScene);

    private static bool IsAdPlaying => Scenes.Find<AdService>() is { Screen.Active: true };

    /// <summary>Something that gives coins, which must arrive.</summary>
    private static AttentionSource Paid(string name, Action<OverlapTest> call)
    {
        var coins = 0;
        return new(name, static () => IsRewardFlying, call)
        {
            IsPlayerStarted = true,
            Prepare = _ => coins = CurrencyManager.Data.Coins,
            IsDone = () => CurrencyManager.Data.Coins > coins,
        };
    }

    /// <summary>Presses the button with these words, if there is one a moment later.</summary>
    private static void Answer(OverlapTest meeting, string words)
    {
        meeting.Wait(1);
        if (Scenes.FindAll<Button>().FirstOrDefault(b => b.IsInteractable && b.Owner.ActiveInScene
            && b.Owner.GetBelow<Label>().Any(l => l.Text == Localization.Get(words))) is { } button) meeting.Tap(button.Owner);
    }

    /// <summary>With everybody but the very first one, who comes in the first play.</summary>
    private static IEnumerable<AttentionSource> FirstMeetings =>
        from house in AssetReferencesManager.Instance.GetAssetsByType<TaskBuilding>().Select(static h => h.ID)
        where house != BuildingIds.FirstHouse
        select new AttentionSource($"the first meeting at {house}", () => IsMet(house), m =>
            m.Press(OverlapTest.Building(house)!.BuildingUIController!._CharacterToGiveIcon!))
        {
            IsPlayerStarted = true,
            Save = v => v.Add(house, CharacterState.None),
            IsDone = () => OverlapTest.Neighbour(OverlapTest.BuildingDataOf(house).CharacterToGive!.ID) is
            { State: not CharacterState.None },
        };

    private static bool IsMet(string house) => OverlapTest.Menu.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID)
        || Block.AllExecuting.Any(b =>
        b.Flowchart.Owner.Name.StartsWith(OverlapTest.BuildingDataOf(house).CharacterToGive!.ID, StringComparison.Ordinal));
}
