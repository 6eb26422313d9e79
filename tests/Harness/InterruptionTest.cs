namespace Fernhallow.Tests;

/// <summary>
/// Plays a tutorial, a story or a feature from beginning to end while an <see cref="Interruption"/> happens. The player must still reach
/// the end.
/// </summary>
/// <param name="Play">Plays the test. The number is the time from the beginning to the interruption, in seconds. The result is the error,
/// or null, and whether the test lasted long enough for the interruption.</param>
internal sealed record InterruptionTest(string Name, Func<Interruption, float, (string? Error, bool WasInterrupted)> Play)
{
    /// <summary>
    /// Features that start at once when the player taps. They aren't in <see cref="AttentionSources"/>, as nothing else has to wait for
    /// them.
    /// </summary>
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
                is HarvBuildingState.Waiting or HarvBuildingState.ReadyToClaim, // carrots were sown again
        },
        Paid("the great tree", static m => m.Press(OverlapTest.Building(BuildingIds.GreatTree)!.Owner)),
        Paid("the jar", static m =>
        {
            if (SafeBoxManager.Instance!.CoinsToGive == 0) m.LoseFocus(hours: 3);
            if (OverlapTest.IsHudInReach) m.Tap(Scenes.Find<SafeBoxButton>()!._SafeBoxButton);
            Answer(m, "SafeBox_Thanks");
        }),
        new("a wish to be petted", static () => IsRewardFlying, static m => m.Press(OverlapTest.Neighbour("character.scout")!.Owner))
        {
            IsPlayerStarted = true,
            Save = static v => v.Add(BuildingIds.FirstHouse, CharacterState.Pet),
            IsDone = static () => OverlapTest.Neighbour("character.scout")!.request is not RequestPet,
        },
        new("a wish for a photo", static () => OverlapTest.Menu.IsWindowShowing(WindowIDs.SHARE_PREVIEW_WINDOW_ID), static m =>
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
        new("the star quiz", static () =>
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
        new("the film for a resting neighbour", static () => IsAdPlaying, static m =>
        {
            var neighbours = CharactersManager.Instance!.CharactersInScene;
            if (neighbours.Find(static n => n.HasRestAdAvailable) is { } resting)
            {
                if (OverlapTest.IsHudInReach) resting.OnRequestClick(); // a finished building may hide the neighbour
                Answer(m, "RestAll_Watch");
            }
            else neighbours.ForEach(static n => n.ForestCharacter.RemainingRequestsToDo = 0);
        }) { IsPlayerStarted = true },
        new("the film for all tired neighbours", static () => IsAdPlaying, static m =>
        {
            if (OverlapTest.IsHudInReach) m.Tap(Scenes.Find<RestAdButton>()!._Button);
            Answer(m, "RestAll_Watch");
        })
        {
            IsPlayerStarted = true,
            Save = static v => v.Add(BuildingIds.FirstHouse, CharacterState.NeedsRest),
        },
    ];

    /// <summary>All interruption tests: the main tutorial and everything that follows it.</summary>
    internal static IEnumerable<InterruptionTest> All
    {
        get
        {
            GameSetup.Register(); // loads the buildings, whose ids are read below
            return
            [
                new("the first play", FirstPlayer.Interrupt),
                .. AttentionSources.All.Where(static c => !c.IsPlainWindow).Concat(_others).Concat(FirstMeetings)
                    .Select(static c =>
                    new InterruptionTest(c.Name, (interruption, seconds) => OverlapTest.Interrupt(c, interruption, seconds))),
            ];
        }
    }

    public override string ToString() => Name;

    private static bool IsRewardFlying => Scenes.FindAll<ParticleUI>().Any(static p => p.Owner.ActiveInScene);

    private static bool IsAdPlaying => Scenes.Find<AdService>() is { Screen.Active: true };

    /// <summary>Creates a feature that gives coins. It is done when the coins have arrived.</summary>
    private static AttentionSource Paid(string name, Action<OverlapTest> trigger)
    {
        var coins = 0;
        return new(name, static () => IsRewardFlying, trigger)
        {
            IsPlayerStarted = true,
            Prepare = _ => coins = CurrencyManager.Data.Coins,
            IsDone = () => CurrencyManager.Data.Coins > coins,
        };
    }

    /// <summary>Waits a second, then taps the button with this text if there is one.</summary>
    /// <param name="test">The running test.</param>
    /// <param name="textKey">Key of the text.</param>
    private static void Answer(OverlapTest test, string textKey)
    {
        test.Wait(1);
        if (Scenes.FindAll<Button>().FirstOrDefault(b => b.IsInteractable && b.Owner.ActiveInScene
            && b.Owner.GetBelow<Label>().Any(l => l.Text == Localization.Get(textKey))) is { } button) test.Tap(button.Owner);
    }

    /// <summary>
    /// The stories in which neighbours introduce themselves. The very first neighbour is missing, because the main tutorial contains its
    /// story.
    /// </summary>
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
