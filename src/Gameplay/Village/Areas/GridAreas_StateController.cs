namespace Fernhallow;

/// <summary>Opens the areas of the village, and shows each new area with the camera.</summary>
public sealed class GridAreas_StateController : Component
{
    private const float WholeTransition = 2.15f;

    /// <summary>Seconds for which the camera stays close to a new area.</summary>
    private const float CloseUpSeconds = 2;
    private const float MaxRewardSeconds = 12;

    /// <summary>Raised when an area is open and all animations for it are over.</summary>
    public event Action<GridArea>? OnUnlockedArea;

    public static GridAreas_StateController Instance => Scenes.The<GridAreas_StateController>()!;

    public GridController GridController => field ??= Owner.Get<GridController>() ?? GridController.Instance;

    public string UnlockSoundName { get; init; } = "ConstructionLong_SFX_One Shoot";

    public List<ElementsByUnlockedAreas> ElementsByUnlockedAreas { get; init; } = [];

    public int UnlockedAreasCount => GridController.GridAreas.Count(static a => a.IsUnlocked);

    public GridArea? GetNextAreaToUnlock() =>
        GridController.GridAreas.Find(static a => a.MySaveData.UnlockingState == UnlockingState.LOCKED);

    public void UnlockArea(string areaId, bool showTransition, Action? OnComplete) =>
        UnlockArea(GridController.GetGridAreaById(areaId), showTransition, OnComplete);

    public void UnlockArea(GridArea gridArea, bool showTransition, Action? OnComplete) => Run(Unlock(gridArea, showTransition, OnComplete));

    protected override void OnStarted() => MainSceneController.WhenReady(this, SetUp);

    private void SetUp()
    {
        foreach (var area in GridController.GridAreas)
        {
            // The player has paid for this area, but the game ended before it was open. So it opens now.
            if (area.MySaveData.UnlockingState is UnlockingState.UNLOCKING or UnlockingState.CLAIMABLE)
                area.SetUnlockingState(UnlockingState.UNLOCKED);
        }
        ValidateUnlockedAreasCount();
        Listen(() => GridArea.OnAreaUnlockedStateUpdate += OnAreaChanged, () => GridArea.OnAreaUnlockedStateUpdate -= OnAreaChanged);
    }

    private void OnAreaChanged(GridArea area) => ValidateUnlockedAreasCount();

    private void ValidateUnlockedAreasCount()
    {
        var count = UnlockedAreasCount;
        foreach (var group in ElementsByUnlockedAreas) group.SetElementsToActivate(group.unlockedCount == count);
    }

    private IEnumerator<Wait> Unlock(GridArea area, bool showTransition, Action? onComplete)
    {
        using var _ = GameStates.Enter(GameState.Modal, this); // keeps windows and dialogues closed while the camera shows the area
        var isCovering = false;
        Log.Info(("Unlock area: " + area.Id).SetColor("green"));
        area.SetUnlockingState(UnlockingState.UNLOCKING);
        var camera = CameraController.instance;
        if (camera.Alive())
        {
            var place = area.Owner.Transform.ToWorld(area.FocusPoint);
            var view = InGameUIController.Instance.OrNull()?.AreUncovered([place]) == true ? camera.CameraPosition : place;
            Run(RestoreView(area, place, view));
            var seconds = camera.FocusIfNotVisible(place, 0.3f, 3, centerX: true, centerY: true);
            camera.ZoomCamera(area.FocusZoom, seconds);
            yield return Wait.Seconds(seconds);
        }
        // If the transition can't start, it never calls back, so the area opens without a transition.
        if (showTransition && (isCovering = ScreenEffectsManager.Instance.OverlayTransitionIn(Covered)))
        {
            while (isCovering) yield return Wait.Frame;
            isCovering = ScreenEffectsManager.Instance.OverlayTransitionOut(0.7f, Covered);
            yield return Wait.Seconds(WholeTransition);
        }
        else
        {
            yield return Wait.Seconds(0.5f);
            yield return Wait.Frame;
        }
        area.SetUnlockingState(UnlockingState.UNLOCKED);
        Zelt.AudioManager?.PlaySoundOneShotByName(UnlockSoundName);
        SesionTracking.SendAndLog("UnlockArea", "SessionTracking not initialized",
            $"SendUnlockAreaAnalytic, id: {area.Id}, currency: coins, price: 0".SetColor("magenta"),
            ("area_id", area.Id), ("currency", "coins"), ("price", 0), ("game_session", SesionTracking.Instance.GameSession));
        while (isCovering) yield return Wait.Frame;
        onComplete?.Invoke();
        OnUnlockedArea.Raise(area);

        void Covered() => isCovering = false;
    }

    /// <summary>
    /// Moves the camera back when the player has seen the new area and taken the reward in it. The camera stays where it is if the player
    /// has scrolled away meanwhile.
    /// </summary>
    /// <param name="shown">Position of the camera while it shows the area.</param>
    /// <param name="view">Position to which the camera returns.</param>
    private static IEnumerator<Wait> RestoreView(GridArea area, Vector2 shown, Vector2 view)
    {
        var camera = CameraController.instance;
        yield return Wait.Until(() => area.IsUnlocked);
        yield return Wait.Seconds(CloseUpSeconds);
        var reward = HiddenReward.In(area);
        for (var left = MaxRewardSeconds; left > 0 && IsShown() && reward is { IsTaken: false };
            left -= Time.Delta) yield return Wait.Frame;
        yield return Wait.Until(static () => GameStates.Current == GameState.Free && Fingers.Count == 0);
        var isUnmoved = IsShown();
        if (isUnmoved) camera.MoveToTarget(view, 1, 1.4f, Ease.InOutQuad);
        if (camera.VirtualCamera.OrthographicSize == area.FocusZoom) camera.ZoomCamera(camera.CameraZoom, 1.4f, Ease.InOutQuad);
        if (!isUnmoved) yield break;
        yield return Wait.Seconds(1.5f);
        // The camera moves if a button of the screen covers the reward.
        if (reward is { IsTaken: false } && GameStates.Current == GameState.Free && Fingers.Count == 0) reward.MoveIntoView();

        bool IsShown() => Vector2.Distance(camera.CameraPosition, shown) < 0.01f;
    }
}
