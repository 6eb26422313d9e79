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
