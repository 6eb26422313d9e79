namespace Fernhallow;

/// <summary>
/// Brings small moments to the village once the player knows it and a second neighbour has come: at each start, and when the player returns
/// to the window in a new hour. What the player has never seen comes in between.
/// </summary>
public sealed class SnuvelActivitiesManager : Component
{
    private const float CoverSeconds = 0.3f;
    private const float UncoverSeconds = 0.7f;

    private Routine? _reloading;
    private Subscription? _cover;

    /// <summary>The first moments are there, so that a return can bring others.</summary>
    public bool firstLoadReady { get; private set; }

    public IReadOnlyList<NActivityController> generatedNonCharacterActivities { get; private set; } = [];

    public static bool HasUnlockedMinCharacters => CharactersManager.Instance?.CurrentCharacters.Count > 1;

    /// <summary>Where moments are seen now. Until they have come, any may.</summary>
    internal static RectF[] VisibleMoments => [.. (Scenes.The<SnuvelActivitiesManager>() is { firstLoadReady: true }
        ? SnuvelActivityLoader.LoadedActivities.Keys
        : SnuvelActivityLoader.FindCurrentSceneActivities().Where(static m => MomentView.Exists(m.dataName)))
        .Select(VillageMoments.BoundsOf)];

    public void LoadActivities()
    {
        firstLoadReady = true;
        var before = SnuvelActivityLoader.SavedActivities.savedActivities.Select(NActivityDatabase.GetActivityById).OfType<NActivityData>();
        MomentProgress.Release();
        DailyNewMoments.CallTrader();
        var news = DailyNewMoments.AdmitNext();
        SnuvelActivityLoader.UpdateFilteredSceneActivities();
        SnuvelActivityLoader.LoadSceneActivities(out var generated);
        UnseenMoments.ExplainRemoval(before.Except(SnuvelActivityLoader.LoadedActivities.Keys), isSeen: false);
        generatedNonCharacterActivities = generated;
        if (news == null) return;
        if (CanCome(news)) UnseenMoments.Spawn(news); // it wasn't drawn
        Scenes.The<MomentIndicator>()?.PointAt(news);
    }

    /// <summary>The same behind a cover, so that nothing pops up before the player's eyes.</summary>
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
        _reloading = Run(ReloadWhenIdle()); // the moment that is talking now must not vanish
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
        if (isFirstTime) PassingHint.ShowOnce("KnowsVisitors", "Hint_Visitors"); // several at once
        var (quiet, uneventful, hasCome) = (0f, 0f, false);
        for (; ; (quiet, uneventful) = GameStates.Is(GameState.Story) ? (0, 0) : (quiet + 1, uneventful + 1))
        {
            yield return Wait.Seconds(1);
            if (!GameStates.CanInterrupt) continue;
            if (UnseenMoments.Next(onlyPaidFor: true) is { } bought) yield return Wait.For(LeadPlayerTo(bought));
            else if (uneventful > TalePacing.Pause && DailyNewMoments.AdmitNext() is { } news && CanCome(news))
            {
                Announce(news);
                (quiet, uneventful) = (0, 0);
            }
            else if (quiet > TalePacing.PauseFor(CharactersManager.Instance!.CurrentCharacters.Count, isFirst: !hasCome)
                && UnseenMoments.Next(onlyPaidFor: false) is { } next)
            {
                Announce(next);
                (quiet, hasCome) = (0, true);
            }
        }
    }

    private static bool CanCome(NActivityData moment) =>
        !SnuvelActivityLoader.LoadedActivities.ContainsKey(moment) && UnseenMoments.HasRoom(moment);

    private static void Announce(NActivityData moment)
    {
        Appear(moment);
        Scenes.The<MomentIndicator>()?.PointAt(moment);
    }

    /// <summary>Whoever has paid for it is there when it comes.</summary>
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
        UnseenMoments.Spawn(moment);
    }
}
