namespace Fernhallow.Village;

/// <summary>A tap on the ground brings the held building there.</summary>
public sealed class Grid_InputHandler : Component, ITapped
{
    public void OnTapped(Pointer pointer) => OnSelected(pointer.Position);

    public void OnSelected(Vector2 screen)
    {
        var builder = PlaceableObjects_Builder.Instance;
        if (!Play.Allows(Act.PlaceByTap) || builder.PlacingObject is not { } held) return;
        var coord = GridController.GetWorldPositionToCoord(CameraRef.Instance.MainCamera.ToWorld(screen));
        var free = builder.GetAvailableCoordsForContent(held.CurrentSize, held.ContentMask, GetCoordsAround(coord, 1));
        if (free == null)
        {
            Log.Info("Cant place here");
            return;
        }
        // The cell under the finger, if it is free, before its neighbours.
        builder.SetCoordPosition(free.Contains(coord) ? coord : free[0]);
        if (MenuController.Instance.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID) is not PlacingBuildingUI controls) return;
        controls.SetBuildingObject(held);
        controls.ReposCameraToBuilding();
    }

    /// <summary>Column by column.</summary>
    public static Vector3Int[] GetCoordsAround(Vector3Int coord, int radius)
    {
        var side = 2 * radius + 1;
        return GridController.GetCoordsFromSize(coord - new Vector3Int(radius, radius), new Vector2Int(side, side));
    }
}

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
        if (before >= HoldSeconds || _held < HoldSeconds || !CanMove()) return;
        var building = TapArea.At(Fingers.Down[0].PressPosition)?.Owner.GetAbove<BuildingObject>();
        if (building is { PlacingState: PlacingObjectState.Placed } and not { BuildingType: BuildingType.None }) building.EnterBuildingMode(true);
    }

    private static bool CanMove() =>
        Play.Allows(Act.MoveBuilding) && !MenuController.Instance.IsShowingAnyWindow()
        && !SpawnBuildingParticlesManager.Instance.CurrentBuilding.Alive();
}
