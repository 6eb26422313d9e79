namespace Fernhallow;

/// <summary>
/// Handles taps and drags on the ground. While the player places a building, a tap moves the building there, and a drag on the building
/// pulls it along. At other times a tap goes to the plant under the finger, or to the ground.
/// </summary>
public sealed class Grid_InputHandler : Component, ITapped
{
    private const float RefusalSeconds = 0.9f;

    private (Finger Finger, PlaceableObject Held, Vector2 Grip)? _drag;

    public required GroundTapEffect GroundTapEffect { get; init; }

    private static PlacingBuildingUI? Controls =>
        MenuController.Instance.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID) as PlacingBuildingUI;

    protected override void OnCreated() => Listen(() => Touches.RawTouch += OnRawTouch, () => Touches.RawTouch -= OnRawTouch);

    protected override void OnStarted() =>
        Listen(PlaceableObjects_Builder.Instance, b => b.OnBuildingMode += ClaimTaps, b => b.OnBuildingMode -= ClaimTaps);

    public void OnTapped(Pointer pointer)
    {
        if (GameStates.Is(GameState.Placing))
        {
            OnSelected(pointer.Position);
            return;
        }
        if (PointingHand.Visible?.TakesTap(pointer) == true) return;
        var at = CameraRef.Instance.MainCamera.ToWorld(pointer.Position);
        (Plants.At(at) ?? (TapReaction)GroundTapEffect).OnTapped(pointer);
        if (IsClosed(GridController.GetWorldPositionToCoord(at))) AreaSign.DrawAttention();
    }

    public void OnSelected(Vector2 screen)
    {
        if (PlaceableObjects_Builder.Instance.PlacingObject is not { } held) return;
        if (!GameStates.Allows(PlayerAction.PlaceByTap))
        {
            if (!GameStates.Is(GameState.MainTutorial)) return;
            held.Owner.Get<BuildingView>()?.Body.ShakeHead(4);
            Controls?.Explain("Placing_Fixed");
            PointingHand.Visible?.DrawAttention();
            return;
        }
        var coord = GridController.GetWorldPositionToCoord(CameraRef.Instance.MainCamera.ToWorld(screen));
        var free = FreeCellsAround(held, coord);
        // The building moves to the cell under the finger if that cell is free, or else to a free cell beside it.
        Vector3Int? room = free == null ? null : free.Contains(coord) ? coord : free[0];
        if (room == held.CurrentCoord) held.Owner.Get<BuildingView>()?.Body.Shake(2); // the building already stands there
        MoveTo(held, coord, room);
    }

    /// <summary>Lets the building that the player is placing follow a finger, if the finger touches the building.</summary>
    internal void StartDrag(Finger finger)
    {
        if (finger.StartedOverUI || Fingers.Count > 1 || !GameStates.Is(GameState.Placing)
            || !GameStates.Allows(PlayerAction.PlaceByTap)) return;
        if (PlaceableObjects_Builder.Instance.PlacingObject is not { } held) return;
        var at = ToWorld(finger);
        if (!held.CurrentCoords.Contains(GridController.GetWorldPositionToCoord(at)) && held.buildingCollider?.Contains(at) != true) return;
        (finger.DragsWorldObject, finger.DragTarget) = (true, null);
        _drag = (finger, held, held.Owner.Transform.WorldPosition - at);
    }

    protected override void OnFrame()
    {
        if (_drag is not { } drag) return;
        // The player may have confirmed or cancelled the placing meanwhile. A second finger means that the player wants to zoom.
        if (Fingers.Count != 1 || Fingers.Down[0] != drag.Finger
            || PlaceableObjects_Builder.Instance.PlacingObject != drag.Held) CancelDrag();
        else if (Gestures.IsPanning)
        {
            var at = ToWorld(drag.Finger);
            DragTo(drag.Held, at + drag.Grip, FindFreeCell(drag.Held, at, drag.Grip));
        }
    }

    /// <summary>Sends all taps to the ground while the player places a building, even if another object lies under the finger.</summary>
    private void ClaimTaps(bool isPlacing) => TapArea.Exclusive = isPlacing ? Owner.Get<TapArea>() : null;

    private void OnRawTouch(Finger finger, TouchPhase phase)
    {
        if (phase == TouchPhase.Pressed) StartDrag(finger);
        if (phase != TouchPhase.Released || finger.StartedOverUI || !GameStates.Is(GameState.Placing)) return;
        if (_drag is { } drag && drag.Finger == finger && Gestures.IsPanning)
        {
            var (at, view) = (ToWorld(finger), drag.Held.Owner.Get<BuildingView>());
            var oldPosition = view?.Body.Transform.WorldPosition;
            CancelDrag();
            if (PlaceableObjects_Builder.Instance.PlacingObject != drag.Held) return;
            MoveTo(drag.Held, GridController.GetWorldPositionToCoord(at + drag.Grip), FindFreeCell(drag.Held, at, drag.Grip));
            if (oldPosition is { } place) view!.GlideFrom(place);
        }
        // During the main tutorial, the building and the map can't be dragged. A drag then shows the same explanation as a tap.
        else if (GameStates.Is(GameState.MainTutorial) && Vector2.Distance(finger.Position, finger.PressPosition) > Touches.TapRadius)
            OnSelected(finger.Position);
    }

    private static Vector2 ToWorld(Finger finger) => CameraRef.Instance.MainCamera.ToWorld(finger.Position);

    /// <summary>Draws the building under the finger. Its footprint marks the cells where the building would stand.</summary>
    /// <param name="room">The nearest free cell, or null if there is none.</param>
    private static void DragTo(PlaceableObject held, Vector2 to, Vector3Int? room)
    {
        held.MoveTo(held.CurrentCoord, to);
        if (held.GhostTilesController is not { } footprint) return;
        footprint.Owner.Transform.WorldPosition = room is { } cell ? Middle(cell) : to;
        footprint.SetValidPosition(room != null);
    }

    /// <summary>Ends the drag and puts the building back on its last cell.</summary>
    private void CancelDrag()
    {
        var held = _drag?.Held;
        _drag = null;
        if (!held.Alive()) return;
        held.GhostTilesController?.Owner.Position = Vector2.Zero;
        if (PlaceableObjects_Builder.Instance is { } builder && builder.PlacingObject == held) builder.SetCoordPosition(held.CurrentCoord);
        else held.MoveTo(held.CurrentCoord, Middle(held.CurrentCoord));
    }

    /// <summary>
    /// Returns the free cell closest to the dragged building. If there is none, returns the free cell closest to the finger.
    /// </summary>
    private static Vector3Int? FindFreeCell(PlaceableObject held, Vector2 finger, Vector2 grabOffset)
    {
        return Nearest(finger + grabOffset) ?? Nearest(finger);

        Vector3Int? Nearest(Vector2 at)
        {
            var coord = GridController.GetWorldPositionToCoord(at);
            var free = FreeCellsAround(held, coord);
            return free?.Contains(coord) == true ? coord : free?.MinBy(c => Vector2.DistanceSquared(Middle(c), at));
        }
    }

    private static Vector2 Middle(Vector3Int coord) => IsoGrid.Center(coord.x, coord.y);

    private static Vector3Int[]? FreeCellsAround(PlaceableObject held, Vector3Int coord) =>
        PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(held.CurrentSize, held.ContentMask, GetCoordsAround(coord, 1));

    /// <param name="coord">The cell at which the player pointed.</param>
    /// <param name="room">The nearest free cell, or null if there is none.</param>
    private void MoveTo(PlaceableObject held, Vector3Int coord, Vector3Int? room)
    {
        if (room is not { } cell)
        {
            Log.Info("Cant place here");
            ShowRefusal(held, coord);
            Controls?.Explain(IsPlot(coord) ? "Placing_Small" : "Placing_NoPlot");
            return;
        }
        PlaceableObjects_Builder.Instance.SetCoordPosition(cell);
        if (Controls is not { } controls) return;
        controls.Explain();
        controls.SetBuildingObject(held);
        controls.ReposCameraToBuilding();
    }

    /// <summary>Returns the cells of a square around a cell, column by column.</summary>
    public static Vector3Int[] GetCoordsAround(Vector3Int coord, int radius)
    {
        var side = 2 * radius + 1;
        return GridController.GetCoordsFromSize(coord - new Vector3Int(radius, radius), new Vector2Int(side, side));
    }

    private static bool IsClosed(Vector3Int coord) => GridController.Instance.GridAreas.Exists(
        a => a.MySaveData.UnlockingState == UnlockingState.LOCKED && Array.Exists(a.MyAreaGridTiles, t => t.Coord == coord));

    /// <summary>
    /// Whether a building of one cell would fit on the given cell. If so, the player is told that the current building is too large for
    /// this place.
    /// </summary>
    private static bool IsPlot(Vector3Int coord) => PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(
        new Vector2Int(1, 1), PlaceableContents.Building, GetCoordsAround(coord, 1)) != null;

    /// <summary>Shakes the building, and briefly marks the cells under the finger red.</summary>
    private void ShowRefusal(PlaceableObject held, Vector3Int coord)
    {
        held.Owner.Get<BuildingView>()?.Body.ShakeHead(2);
        foreach (var cell in GridController.GetCoordsFromSize(coord, held.CurrentSize))
        {
            var marker = new SpriteRenderer
            { Sprite = Sprites.Get("tile-ghost-blocked"), SortingLayer = SceneryLayers.Shadows, Order = 1, Lit = false };
            var tile = new SceneObject("No room") { Position = IsoGrid.Center(cell.x, cell.y), Components = { marker } };
            Owner.Children.Add(tile);
            marker.FadeTo(0, RefusalSeconds).With(Ease.InQuad);
            tile.Destroy(after: RefusalSeconds);
        }
    }
}
