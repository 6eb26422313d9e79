namespace Fernhallow.Village;

/// <summary>A tap on the ground brings the held building there. Without one it is meant for what grows there, or for the ground
/// itself.</summary>
public sealed class Grid_InputHandler : Component, ITapped
{
    private const float SecondsOfNo = 0.9f;

    public required Turf Turf { get; init; }

    protected override void OnCreated() => Listen(() => Touches.Felt += OnFelt, () => Touches.Felt -= OnFelt);

    public void OnTapped(Pointer pointer)
    {
        if (Play.Is(PlayMode.Placing)) OnSelected(pointer.Position);
        else (Plants.At(CameraRef.Instance.MainCamera.ToWorld(pointer.Position)) ?? (AnswersTap)Turf).OnTapped(pointer);
    }

    public void OnSelected(Vector2 screen)
    {
        var builder = PlaceableObjects_Builder.Instance;
        if (builder.PlacingObject is not { } held) return;
        var controls = MenuController.Instance.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID) as PlacingBuildingUI;
        if (!Play.Allows(Act.PlaceByTap))
        {
            if (!Play.Is(PlayMode.Taught)) return;
            held.Owner.Get<BuildingPicture>()?.Body.ShakeHead(4);
            controls?.Explain("Placing_Fixed");
            PointingHand.Seen?.Insist();
            return;
        }
        var coord = GridController.GetWorldPositionToCoord(CameraRef.Instance.MainCamera.ToWorld(screen));
        var free = builder.GetAvailableCoordsForContent(held.CurrentSize, held.ContentMask, GetCoordsAround(coord, 1));
        if (free == null)
        {
            Log.Info("Cant place here");
            Refuse(held, coord);
            controls?.Explain(IsPlot(coord) ? "Placing_Small" : "Placing_NoPlot");
            return;
        }
        // The cell under the finger, if it is free, before its neighbours.
        builder.SetCoordPosition(free.Contains(coord) ? coord : free[0]);
        if (controls == null) return;
        controls.Explain();
        controls.SetBuildingObject(held);
        controls.ReposCameraToBuilding();
    }

    /// <summary>Whoever drags the building of the first play hears the same as after a tap elsewhere: the map rests, too.</summary>
    private void OnFelt(Finger finger, TouchPhase phase)
    {
        if (phase == TouchPhase.Released && !finger.StartedOverUI && Play.Is(PlayMode.Placing) && Play.Is(PlayMode.Taught)
            && Vector2.Distance(finger.Position, finger.PressPosition) > Touches.TapRadius) OnSelected(finger.Position);
    }

    /// <summary>Column by column.</summary>
    public static Vector3Int[] GetCoordsAround(Vector3Int coord, int radius)
    {
        var side = 2 * radius + 1;
        return GridController.GetCoordsFromSize(coord - new Vector3Int(radius, radius), new Vector2Int(side, side));
    }

    /// <summary>Something smaller would find room there.</summary>
    private static bool IsPlot(Vector3Int coord) => PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(
        new Vector2Int(1, 1), PlaceableContents.Building, GetCoordsAround(coord, 1)) != null;

    /// <summary>What is held says "no", and its footprint is seen under the finger, in red.</summary>
    private void Refuse(PlaceableObject held, Vector3Int coord)
    {
        held.Owner.Get<BuildingPicture>()?.Body.ShakeHead(2);
        foreach (var cell in GridController.GetCoordsFromSize(coord, held.CurrentSize))
        {
            var look = new SpriteRenderer { Picture = Pictures.Get("tile-ghost-blocked"), SortingLayer = SceneryLayers.Shadows, Order = 1 };
            var tile = new SceneObject("No room") { Position = IsoGrid.Center(cell.x, cell.y), Components = { look } };
            Owner.Children.Add(tile);
            look.FadeTo(0, SecondsOfNo).With(Ease.InQuad);
            tile.Destroy(after: SecondsOfNo);
        }
    }
}
