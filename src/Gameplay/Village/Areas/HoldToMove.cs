namespace Fernhallow;

/// <summary>
/// Lets the player pick up a building by holding a finger on it, because a tap has other meanings. One component serves all buildings.
/// </summary>
public sealed class HoldToMove : Component
{
    /// <summary>Seconds after which a press picks up a building. Players with slow hands need up to 0.7 seconds for a tap.</summary>
    private const float HoldSeconds = 0.9f;

    private double _lastIdleTime; // last time, in seconds, at which the player was not holding a single finger on the village
    private Finger? _handledFinger;

    protected override void OnFrame()
    {
        if (Fingers.Count != 1 || Fingers.Down[0] is not { StartedOverUI: false } finger || Gestures.IsPanning)
        {
            (_lastIdleTime, _handledFinger) = (Time.RealSeconds, null);
            return;
        }
        if (finger == _handledFinger || Time.RealSeconds - Math.Max(_lastIdleTime, finger.PressTime) < HoldSeconds) return;
        _handledFinger = finger;
        if (!GameStates.Allows(PlayerAction.MoveBuilding)) return;
        // Neighbours and lamps in front of a house react only to taps, so the finger holds the house behind them.
        var held =
            TapArea.At(finger.PressPosition, static a => a.Owner.Get<TapReaction>() == null || a.Owner.Get<BuildingObject>() != null);
        var building = held?.Owner.GetAbove<BuildingObject>();
        if (building is { PlacingState: PlacingObjectState.Placed } and not { BuildingType: BuildingType.None })
        {
            building.EnterBuildingMode(true);
            Scenes.The<Grid_InputHandler>()?.StartDrag(finger); // the same finger may now drag the building
        }
    }
}
