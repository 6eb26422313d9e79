/*
 * Keeps the two buttons beside a building while it is being placed, and passes the choice on to
 * the current Placing of the builder. SetBuildingObject hands over the building, and each late
 * frame turns its stored position into a place on the screen. Hiding the window cancels whatever
 * is still being placed and forgets the building.
 */
namespace Fernhallow.Village;

/// <summary>Confirm and cancel beside the building that is being placed. Only confirming costs something.</summary>
public sealed class PlacingBuildingUI : MenuWindow, IPlacingWindow
{
    private PlaceableObject? _currentBuildingObject;
    private Vector2 _centerPosition;

    public required Button _confirmButton { get; init; }
    public required Button _cancelButton { get; init; }
    public SceneObject? handTutorial { get; init; }

    private static Placing? Placing => PlaceableObjects_Builder.Instance.Current;

    public void SetBuildingObject(PlaceableObject buildingObject)
    {
        _currentBuildingObject = buildingObject;
        // Follow works from this stored point, so the method has to be called again when the
        // building has moved.
        _centerPosition = buildingObject.PlacingUIPosition.WorldPosition;
        Follow();
    }

    public void ReposCameraToBuilding()
    {
        // A point within about 0.00001 of the origin counts as none, which is what OnStartHiding
        // leaves behind.
        if (!FernhallowTutorialController.Instance.MainTutorialHasFinished || _centerPosition.LengthSquared() < 9.9999994e-11f) return;
        CameraController.instance.FocusIfNotVisible(_centerPosition, 0.3f, 1, paddingUp: 2.5f, paddingDown: 0.1f, paddingLeft: 1.5f, paddingRight: 1.5f);
    }

    public void ButtonConfirmPlace()
    {
        // Waits until the building before has finished appearing.
        if (SpawnBuildingParticlesManager.Instance.OrNull()?.CurrentBuilding.Alive() ?? false) return;
        if (Placing is not { Held: not null } placing) return;
        // Must come before GoBack, since hiding the window cancels the current placing.
        placing.Confirm();
        MenuController.Instance.GoBack();
    }

    public void ButtonCancelPlace()
    {
        Placing?.Cancel();
        MenuController.Instance.GoBack();
    }

    public void EnableHandTutorial(bool enable)
    {
        if (handTutorial != null) handTutorial.Active = enable;
    }

    protected override void OnStarted()
    {
        _confirmButton.Clicked += ButtonConfirmPlace;
        _cancelButton.Clicked += ButtonCancelPlace;
        OnStartShowAnimation += OnStartShowing;
        OnStartHideAnimation += OnStartHiding;
        OnFinishShowAnimation += ReposCameraToBuilding;
    }

    protected override void OnLateFrame()
    {
        if (_currentBuildingObject != null) Follow();
    }

    /// <summary>The buttons lie over everything, yet stay beside the building.</summary>
    private void Follow()
    {
        if (Camera.Main is { } camera) TargetRectTransform.Offset = Owner.Transform.FromScreen(camera.ToScreen(_centerPosition));
    }

    private void OnStartShowing()
    {
        // While a tutorial teaches placing, cancel is locked and the hand is shown, so confirming
        // is the button left to press.
        var isTaught = !FernhallowTutorialController.Instance.MainTutorialHasFinished || FeatureTutorials.IsClothingTutorialActive;
        _cancelButton.Interactable = !isTaught;
        EnableHandTutorial(isTaught);
    }

    private void OnStartHiding()
    {
        Placing?.Cancel(); // closed by another way than its buttons
        _centerPosition = default;
        _currentBuildingObject = null;
    }
}
