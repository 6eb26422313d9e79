namespace Fernhallow;

/// <summary>Tutorial step that begins at a building: the camera moves there, and a hand points at the building.</summary>
public abstract class AtBuildingStep : TutorialStep
{
    /// <summary>Seconds after which the camera returns to the building if the player has moved it away.</summary>
    private const float SecondsToReturn = 8;

    private Subscription? _taps;
    private Subscription? _growth;
    private Routine? _showing;
    private Subscription? _mode;

    protected BuildingObject? _buildingObject { get; private set; }

    /// <summary>Id of the building.</summary>
    protected abstract string BuildingID { get; }

    /// <summary>Id of the window that opens when the building is tapped.</summary>
    protected abstract string WindowID { get; }

    protected MenuWindow? Window => MenuController.Instance.menuWindows.Find(w => w.ID == WindowID);

    public override void OnFinish()
    {
        base.OnFinish();
        StopPointing();
    }

    public void FindSpecialBuilding()
    {
        if (!Block.Triggered) return; // the step may have been finished during the wait
        if (!MainScene.GetPlacedBuildingById(BuildingID, out var building))
        {
            Log.Error("BuildingObject is null");
            return;
        }
        StopPointing();
        _buildingObject = building;
        _mode = GameStates.Enter(GameState.Modal, this);
        _taps = Listen(building, b => b.OnTutorialBuildingClicked += OnTutorialBuildingClicked,
            b => b.OnTutorialBuildingClicked -= OnTutorialBuildingClicked);
        _growth = Listen(SpawnBuildingParticlesManager.Instance, m => m.OnFinishedAnimation += OnFinishedSpawnAnimation,
            m => m.OnFinishedAnimation -= OnFinishedSpawnAnimation);
        _showing = Run(ShowHand());
    }

    public void OnFinishedSpawnAnimation(string id)
    {
        if (id == BuildingID) _buildingObject?.EnableHandTutorial(true);
    }

    /// <summary>Called when the player has tapped the building, which opens its window.</summary>
    protected abstract void OnTutorialBuildingClicked();

    /// <summary>Points at the building as soon as no window or dialogue is open.</summary>
    protected void PointWhenFree() => Run(PointLater());

    protected void StopPointing()
    {
        _showing?.Stop();
        _mode?.Dispose();
        _taps?.Dispose();
        _growth?.Dispose();
        _buildingObject?.EnableHandTutorial(false);
    }

    private IEnumerator<Wait> PointLater()
    {
        yield return Wait.Seconds(0.3f);
        yield return Wait.Until(() => IsPlayerFree);
        FindSpecialBuilding();
    }

    private IEnumerator<Wait> ShowHand()
    {
        Hud.EnableButtons(false);
        yield return Wait.Seconds(0.75f);
        var place = _buildingObject!.Owner.Transform.WorldPosition + new Vector2(0, EyeHeight);
        CameraController.BringIntoView(_buildingObject.Owner.Transform.WorldPosition, 1.8f);
        _buildingObject.EnableHandTutorial(true);
        while (true)
        {
            yield return Wait.Seconds(SecondsToReturn);
            var seen = CameraController.MainCamera.ToViewport(place);
            if (IsPlayerFree && (Vector2.Clamp(seen, Vector2.Zero, Vector2.One) != seen)) CameraController.MoveToTarget(place, 0.3f, 1);
        }
    }
}
