namespace Fernhallow;

/// <summary>A tap on the ground brings the held building there, and a finger on the building pulls it along. Without one a tap is
/// meant for what grows there, or for the ground itself.</summary>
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
        // The cell under the finger, if it is free, before its neighbours.
        Vector3Int? room = free == null ? null : free.Contains(coord) ? coord : free[0];
        if (room == held.CurrentCoord) held.Owner.Get<BuildingView>()?.Body.Shake(2); // it is there already
        MoveTo(held, coord, room);
    }

    /// <summary>From now on the held building follows this finger, if it lies on it.</summary>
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
        if (_drag is not { } pull) return;
        // It may have been confirmed or given up meanwhile, and a second finger wants to zoom.
        if (Fingers.Count != 1 || Fingers.Down[0] != pull.Finger
            || PlaceableObjects_Builder.Instance.PlacingObject != pull.Held) CancelDrag();
        else if (Gestures.IsPanning)
        {
            var at = ToWorld(pull.Finger);
            DragTo(pull.Held, at + pull.Grip, FindFreeCell(pull.Held, at, pull.Grip));
        }
    }

    /// <summary>While something is placed, whatever stands there, the ground is meant.</summary>
    private void ClaimTaps(bool alone) => TapArea.Exclusive = alone ? Owner.Get<TapArea>() : null;

    private void OnRawTouch(Finger finger, TouchPhase phase)
    {
        if (phase == TouchPhase.Pressed) StartDrag(finger);
        if (phase != TouchPhase.Released || finger.StartedOverUI || !GameStates.Is(GameState.Placing)) return;
        if (_drag is { } pull && pull.Finger == finger && Gestures.IsPanning)
        {
            var (at, picture) = (ToWorld(finger), pull.Held.Owner.Get<BuildingView>());
            var seenAt = picture?.Body.Transform.WorldPosition;
            CancelDrag();
            if (PlaceableObjects_Builder.Instance.PlacingObject != pull.Held) return;
            MoveTo(pull.Held, GridController.GetWorldPositionToCoord(at + pull.Grip), FindFreeCell(pull.Held, at, pull.Grip));
            if (seenAt is { } place) picture!.GlideFrom(place);
        }
        // Whoever drags the building of the first play hears the same as after a tap elsewhere: the map rests, too.
        else if (GameStates.Is(GameState.MainTutorial) && Vector2.Distance(finger.Position, finger.PressPosition) > Touches.TapRadius)
            OnSelected(finger.Position);
    }

    private static Vector2 ToWorld(Finger finger) => CameraRef.Instance.MainCamera.ToWorld(finger.Position);

    /// <summary>It hangs under the finger, while its footprint shows where it would stand.</summary>
    private static void DragTo(PlaceableObject held, Vector2 to, Vector3Int? room)
    {
        held.MoveTo(held.CurrentCoord, to);
        if (held.GhostTilesController is not { } footprint) return;
        footprint.Owner.Transform.WorldPosition = room is { } cell ? Middle(cell) : to;
        footprint.SetValidPosition(room != null);
    }

    /// <summary>What was pulled stands where it stood before.</summary>
    private void CancelDrag()
    {
        var held = _drag?.Held;
        _drag = null;
        if (!held.Alive()) return;
        held.GhostTilesController?.Owner.Position = Vector2.Zero;
        if (PlaceableObjects_Builder.Instance is { } builder && builder.PlacingObject == held) builder.SetCoordPosition(held.CurrentCoord);
        else held.MoveTo(held.CurrentCoord, Middle(held.CurrentCoord));
    }

    /// <summary>Where the building hangs, or else where the finger points.</summary>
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

    /// <param name="coord">What was pointed at.</param>
    /// <param name="room">Null when there is none.</param>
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

    /// <summary>Column by column.</summary>
    public static Vector3Int[] GetCoordsAround(Vector3Int coord, int radius)
    {
        var side = 2 * radius + 1;
        return GridController.GetCoordsFromSize(coord - new Vector3Int(radius, radius), new Vector2Int(side, side));
    }

    private static bool IsClosed(Vector3Int coord) => GridController.Instance.GridAreas.Exists(
        a => a.MySaveData.UnlockingState == UnlockingState.LOCKED && Array.Exists(a.MyAreaGridTiles, t => t.Coord == coord));

    /// <summary>Something smaller would find room there.</summary>
    private static bool IsPlot(Vector3Int coord) => PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(
        new Vector2Int(1, 1), PlaceableContents.Building, GetCoordsAround(coord, 1)) != null;

    /// <summary>What is held says "no", and its footprint is seen under the finger, in red.</summary>
    private void ShowRefusal(PlaceableObject held, Vector3Int coord)
    {
        held.Owner.Get<BuildingView>()?.Body.ShakeHead(2);
        foreach (var cell in GridController.GetCoordsFromSize(coord, held.CurrentSize))
        {
            var look = new SpriteRenderer { Sprite = Sprites.Get("tile-ghost-blocked"), SortingLayer = SceneryLayers.Shadows, Order = 1 };
            var tile = new SceneObject("No room") { Position = IsoGrid.Center(cell.x, cell.y), Components = { look } };
            Owner.Children.Add(tile);
            look.FadeTo(0, RefusalSeconds).With(Ease.InQuad);
            tile.Destroy(after: RefusalSeconds);
        }
    }
}
