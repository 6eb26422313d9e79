namespace Fernhallow;

/// <summary>
/// Lets the player take up a building by holding a finger on it, as taps have other meanings. It watches over all buildings.
/// </summary>
public sealed class HoldToMove : Component
{
    private const float HoldSeconds = 0.45f;

    private double _restedAt; // when no finger held anything, for the last time
    private Finger? _answered;

    protected override void OnFrame()
    {
        if (Fingers.Count != 1 || Fingers.Down[0] is not { StartedOverUI: false } finger || Gestures.IsPanning)
        {
            (_restedAt, _answered) = (Time.RealSeconds, null);
            return;
        }
        if (finger == _answered || Time.RealSeconds - Math.Max(_restedAt, finger.PressTime) < HoldSeconds) return;
        _answered = finger;
        if (!GameStates.Allows(PlayerAction.MoveBuilding)) return;
        // Whoever works before a house, or a lamp there, only answers taps.
        var held =
            TapArea.At(finger.PressPosition, static a => a.Owner.Get<TapReaction>() == null || a.Owner.Get<BuildingObject>() != null);
        var building = held?.Owner.GetAbove<BuildingObject>();
        if (building is { PlacingState: PlacingObjectState.Placed } and not { BuildingType: BuildingType.None })
        {
            building.EnterBuildingMode(true);
            Scenes.The<Grid_InputHandler>()?.StartDrag(finger); // the same finger may pull it along
        }
    }
}
