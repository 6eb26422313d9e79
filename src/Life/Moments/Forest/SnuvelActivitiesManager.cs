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
    private Listening? _cover;

    /// <summary>The first moments are there, so that a return can bring others.</summary>
    public bool firstLoadReady { get; private set; }

    public IReadOnlyList<NActivityController> generatedNonCharacterActivities { get; private set; } = [];

    public static bool HasUnlockedMinCharacters => CharactersManager.Instance?.CurrentCharacters.Count > 1;

    /// <summary>Where moments are seen now. Until they have come, any may.</summary>
    internal static Box[] SeenMoments => [.. (Scenes.The<SnuvelActivitiesManager>() is { firstLoadReady: true }
        ? SnuvelActivityLoader.LoadedActivities.Keys
        : SnuvelActivityLoader.FindCurrentSceneActivities().Where(static m => MomentPicture.Exists(m.dataName)))
        .Select(VillageMoments.LookOf)];

    public void LoadActivities()
    {
        firstLoadReady = true;
        var before = SnuvelActivityLoader.SavedActivities.savedActivities.Select(NActivityDatabase.GetActivityById).OfType<NActivityData>();
        MomentLife.Release();
        NewsOfTheDay.CallTrader();
        var news = NewsOfTheDay.LetIn();
        SnuvelActivityLoader.UpdateFilteredSceneActivities();
        SnuvelActivityLoader.LoadSceneActivities(out var generated);
        UnseenMoments.NoteGone(before.Except(SnuvelActivityLoader.LoadedActivities.Keys), isSeen: false);
        generatedNonCharacterActivities = generated;
        if (news == null) return;
        if (CanCome(news)) UnseenMoments.Bring(news); // it wasn't drawn
        Scenes.The<MomentSign>()?.PointAt(news);
    }

    /// <summary>The same behind a cover, so that nothing pops up before the player's eyes.</summary>
    public void ReloadActivities()
    {
        _cover?.Dispose();
        _cover = Play.Enter(PlayMode.Occupied, this);
        ScreenEffectsManager.Instance.OverlayFadeTo(1, CoverSeconds, () =>
        {
            if (!Destroyed) LoadActivities();
            _cover.Dispose();
            ScreenEffectsManager.Instance.OverlayFadeTo(0, UncoverSeconds);
        });
    }

    protected override void OnStarted() =>
        FernhallowGameManager.Instance.Loaded.WhenDone(
            this, () => FernhallowTutorialController.Instance.Finished.WhenDone(this, () => Run(Begin())));

    protected override void OnFocus(bool gained)
    {
        if (!gained || !firstLoadReady || !SnuvelActivityLoader.HasTimePassedForNewSeed()) return;
        _reloading?.Stop();
        _reloading = Run(ReloadWhenCalm()); // the moment that is talking now must not vanish
    }

    private IEnumerator<Wait> ReloadWhenCalm()
    {
        yield return Wait.Until(static () => Play.IsCalm);
        ReloadActivities();
    }

    private IEnumerator<Wait> Begin()
    {
        var isFirstTime = !HasUnlockedMinCharacters;
        while (!HasUnlockedMinCharacters) yield return Wait.Seconds(1);
        SnuvelActivityLoader.ForgetTheFuture();
        LoadActivities();
        if (isFirstTime) PassingHint.Tell("KnowsVisitors", "Hint_Visitors"); // several at once
        var (quiet, uneventful, hasCome) = (0f, 0f, false);
        for (; ; (quiet, uneventful) = Play.Is(PlayMode.Story) ? (0, 0) : (quiet + 1, uneventful + 1))
        {
            yield return Wait.Seconds(1);
            if (!Play.IsCalm) continue;
            if (UnseenMoments.Next(onlyPaidFor: true) is { } bought) yield return Wait.For(Lead(bought));
            else if (uneventful > PaceOfTales.Pause && NewsOfTheDay.LetIn() is { } news && CanCome(news))
            {
                Announce(news);
                (quiet, uneventful) = (0, 0);
            }
            else if (quiet > PaceOfTales.Lull(CharactersManager.Instance!.CurrentCharacters.Count, isFirst: !hasCome)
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
        Scenes.The<MomentSign>()?.PointAt(moment);
    }

    /// <summary>Whoever has paid for it is there when it comes.</summary>
    private IEnumerator<Wait> Lead(NActivityData moment)
    {
        using var _ = Play.Enter(PlayMode.Occupied, this);
        if (CameraController.instance.OrNull() is { } camera)
            yield return Wait.Seconds(camera.MoveToTarget(VillageMoments.PlaceOf(moment), 1.2f, 1.6f));
        Appear(moment);
        yield return Wait.Seconds(1);
    }

    private static void Appear(NActivityData moment)
    {
        PoolManager.Instance.Pools["NewPuffParticles ExtraBig"].Spawn(VillageMoments.PlaceOf(moment));
        UnseenMoments.Bring(moment);
    }
}
