namespace Fernhallow;

/// <summary>
/// Lets the player take up a building by holding a finger on it, as taps have other meanings. It watches over all buildings.
/// </summary>
public sealed class HoldToMove : Component
{
    private const float HoldSeconds = 0.45f;

    private float _held;

    protected override void OnFrame()
    {
        var isHolding = Fingers.Count == 1 && !Fingers.Down[0].StartedOverUI && !Gestures.IsPanning;
        var before = _held;
        _held = isHolding ? before + Time.UnscaledDelta : 0;
        if (before >= HoldSeconds || _held < HoldSeconds || !Play.Allows(Act.MoveBuilding)) return;
        // Whoever works before a house, or a lamp there, only answers taps.
        var held = TapArea.At(Fingers.Down[0].PressPosition,
            static a => a.Owner.Get<AnswersTap>() == null || a.Owner.Get<BuildingObject>() != null);
        var building = held?.Owner.GetAbove<BuildingObject>();
        if (building is { PlacingState: PlacingObjectState.Placed } and not { BuildingType: BuildingType.None })
        {
            building.EnterBuildingMode(true);
            Scenes.The<Grid_InputHandler>()?.Take(Fingers.Down[0]); // the same finger may pull it along
        }
    }
}
