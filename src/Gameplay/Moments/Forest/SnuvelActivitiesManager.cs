namespace Fernhallow;

/// <summary>
/// Brings moments to the village as soon as the main tutorial is over and a second neighbour has come. Moments are selected when the game
/// starts, and when the player returns to the game's window in a new hour. Moments that the player has never met can also come at other
/// times.
/// </summary>
public sealed class SnuvelActivitiesManager : Component
{
    private const float CoverSeconds = 0.3f;
    private const float UncoverSeconds = 0.7f;

    private Routine? _reloading;
    private Subscription? _cover;

    /// <summary>
    /// Whether the next new moment will replace the moment that the player met last. The player first gets some time to hear the later
    /// lines of the old moment.
    /// </summary>
    private bool _isLastMomentLeaving;

    /// <summary>Whether the first moments are loaded. Before that, a return to the game's window doesn't select other moments.</summary>
    public bool firstLoadReady { get; private set; }

    public IReadOnlyList<NActivityController> generatedNonCharacterActivities { get; private set; } = [];

    public static bool HasUnlockedMinCharacters => CharactersManager.Instance?.CurrentCharacters.Count > 1;

    /// <summary>Places where moments are visible now. Before the first moments are loaded, the places of all moments.</summary>
    internal static RectF[] VisibleMoments => [.. (Scenes.The<SnuvelActivitiesManager>() is { firstLoadReady: true }
        ? SnuvelActivityLoader.LoadedActivities.Keys
        : SnuvelActivityLoader.FindCurrentSceneActivities().Where(static m => MomentView.Exists(m.dataName)))
        .Select(VillageMoments.BoundsOf)];

    public void LoadActivities()
    {
        (firstLoadReady, _isLastMomentLeaving) = (true, false);
        var before = SnuvelActivityLoader.SavedActivities.savedActivities.Select(NActivityDatabase.GetActivityById).OfType<NActivityData>();
        MomentProgress.Release();
        DailyNewMoments.CallTrader();
        var last = DailyNewMoments.LastMet;
        var newMoment = DailyNewMoments.AdmitNext();
        SnuvelActivityLoader.UpdateFilteredSceneActivities(last);
        SnuvelActivityLoader.LoadSceneActivities(out var generated);
        generatedNonCharacterActivities = generated;
        if (last != null)
        {
            // The moment that the player met last returns, because it has new lines. If the new moment would replace it, the new moment
            // comes a little later.
            _isLastMomentLeaving = newMoment != null && UnseenMoments.AreRivals(last, newMoment);
            if (!SnuvelActivityLoader.LoadedActivities.ContainsKey(last) && (_isLastMomentLeaving || UnseenMoments.HasRoom(last)))
                UnseenMoments.Spawn(last);
        }
        if (newMoment != null && !_isLastMomentLeaving)
        {
            if (CanCome(newMoment)) UnseenMoments.Spawn(newMoment); // needed if the random selection didn't contain the new moment
            Scenes.The<MomentIndicator>()?.PointAt(newMoment);
        }
        UnseenMoments.ExplainRemoval(before, isSeen: false);
    }

    /// <summary>Loads the moments again while the screen is covered, so that none of them appears before the player's eyes.</summary>
    public void ReloadActivities()
    {
        _cover?.Dispose();
        _cover = GameStates.Enter(GameState.Modal, this);
        ScreenEffectsManager.Instance.OverlayFadeTo(1, CoverSeconds, () =>
        {
            if (!Destroyed) LoadActivities();
            _cover.Dispose();
            ScreenEffectsManager.Instance.OverlayFadeTo(0, UncoverSeconds);
        });
    }

    protected override void OnStarted() =>
        FernhallowGameManager.Instance.Loaded.Subscribe(
            this, () => FernhallowTutorialController.Instance.Finished.Subscribe(this, () => Run(Begin())));

    protected override void OnFocus(bool gained)
    {
        if (!gained || !firstLoadReady || !SnuvelActivityLoader.HasTimePassedForNewSeed()) return;
        _reloading?.Stop();
        _reloading = Run(ReloadWhenIdle()); // waits until no dialogue is running, because the moment of that dialogue must not disappear
    }

    private IEnumerator<Wait> ReloadWhenIdle()
    {
        yield return Wait.Until(static () => GameStates.CanInterrupt);
        ReloadActivities();
    }

    private IEnumerator<Wait> Begin()
    {
        var isFirstTime = !HasUnlockedMinCharacters;
        while (!HasUnlockedMinCharacters) yield return Wait.Seconds(1);
        SnuvelActivityLoader.DropFutureDrawing();
        LoadActivities();
        // The hint explains why several moments have come at the same time. Some of them stand at the lower edge of the view.
        if (isFirstTime) PassingHint.ShowOnce("KnowsVisitors", "Hint_Visitors", isAtTop: true);
        var (quietSeconds, eventlessSeconds, hasCome) = (0f, 0f, false);
        for (; ; (quietSeconds, eventlessSeconds) = IsHearingNews ? (0, 0) : (quietSeconds + 1, eventlessSeconds + 1))
        {
            yield return Wait.Seconds(1);
            while (PlayerPresence.IsAway) yield return Wait.Seconds(1); // an absence is no pause between two moments
            if (!GameStates.CanInterrupt) continue;
            if (UnseenMoments.Next(onlyPaidFor: true) is { } bought) yield return Wait.For(LeadPlayerTo(bought));
            else if (eventlessSeconds > (_isLastMomentLeaving ? TalePacing.LastMomentSeconds : TalePacing.Pause)
                && DailyNewMoments.AdmitNext() is { } newMoment && CanCome(newMoment))
            {
                _isLastMomentLeaving = false;
                Announce(newMoment);
                (quietSeconds, eventlessSeconds) = (0, 0);
            }
            else if (quietSeconds > TalePacing.PauseFor(CharactersManager.Instance!.CurrentCharacters.Count, isFirst: !hasCome)
                && UnseenMoments.Next(onlyPaidFor: false) is { } next)
            {
                Announce(next);
                (quietSeconds, hasCome) = (0, true);
            }
        }
    }

    /// <summary>
    /// Whether a dialogue is running, except that of a known moment. A player who taps known moments again and again still gets new ones.
    /// </summary>
    private static bool IsHearingNews => GameStates.Is(GameState.Story) && !UnseenMoments.IsRevisiting;

    private static bool CanCome(NActivityData moment) =>
        !SnuvelActivityLoader.LoadedActivities.ContainsKey(moment) && UnseenMoments.HasRoom(moment);

    private static void Announce(NActivityData moment)
    {
        Appear(moment);
        Scenes.The<MomentIndicator>()?.PointAt(moment);
    }

    /// <summary>Moves the camera to a moment for which the player has bought something, and lets the moment appear there.</summary>
    private IEnumerator<Wait> LeadPlayerTo(NActivityData moment)
    {
        using var _ = GameStates.Enter(GameState.Modal, this);
        if (CameraController.instance.OrNull() is { } camera)
            yield return Wait.Seconds(camera.MoveToTarget(VillageMoments.PositionOf(moment), 1.2f, 1.6f));
        Appear(moment);
        yield return Wait.Seconds(1);
    }

    private static void Appear(NActivityData moment)
    {
        PoolManager.Instance.Pools["NewPuffParticles ExtraBig"].Spawn(VillageMoments.PositionOf(moment));
        NActivityData[] before = [.. SnuvelActivityLoader.LoadedActivities.Keys];
        UnseenMoments.Spawn(moment);
        UnseenMoments.ExplainRemoval(before, isSeen: true);
    }
}
