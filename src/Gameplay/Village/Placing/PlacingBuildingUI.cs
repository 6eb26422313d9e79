namespace Fernhallow;

/// <summary>Confirm and cancel beside the building that is being placed. Only confirming costs something.</summary>
public sealed class PlacingBuildingUI : MenuWindow, IPlacingWindow
{
    /// <summary>At the edges of the screen lie goods, the hint and the buttons of the village, which want to be tapped, too.</summary>
    private static readonly Margins _edges = new(150, 130, 270, 180);

    /// <summary>Of the sign in the upper left corner.</summary>
    private static readonly Vector2 _corner = new(350, 230);

    /// <summary>How high a house is, from its anchor.</summary>
    private const float RoofHeight = 1.7f;

    /// <summary>
    /// Under the building, over its roof, or at its sides: how far from its anchor in the world, and from each other in pixels.
    /// </summary>
    private static readonly (float Up, float Apart)[] _places = [(0, 62), (2.3f, 62), (0.8f, 150), (-0.3f, 62), (-0.3f, 200), (2.7f, 200)];

    private PlaceableObject? _currentBuildingObject;
    private Vector2 _centerPosition;
    private (float Up, float Apart) _place = _places[0];

    public required Button _confirmButton { get; init; }
    public required Button _cancelButton { get; init; }
    public SceneObject? handTutorial { get; init; }
    public required LocalizedTextBase Hint { get; init; }
    public required SceneObject Board { get; init; }

    private static bool IsTutorialPurchase =>
        GameStates.Is(GameState.MainTutorial) || FeatureTutorials.IsClothingTutorialActive;

    private static PlacingSession? Placing => PlaceableObjects_Builder.Instance.Current;

    public void SetBuildingObject(PlaceableObject buildingObject)
    {
        _currentBuildingObject = buildingObject;
        _centerPosition = buildingObject.PlacingUIPosition.WorldPosition;
        MakeRoom(buildingObject);
        FollowBuilding();
    }

    public void ReposCameraToBuilding()
    {
        if (GameStates.Is(GameState.MainTutorial) || _centerPosition.LengthSquared() < 9.9999994e-11f
            || Camera.Main is not { } camera) return;
        var (reach, unit) = (HalfSizeOfButtons(camera), camera.PixelsPerUnit / Owner.Transform.WorldScale.X);
        var top = TopAt(Owner.Transform.FromScreen(camera.ToScreen(_centerPosition)).X - reach.X);
        CameraController.instance.FocusIfNotVisible(_centerPosition, 0.3f, 1,
            paddingUp: MathF.Max(2.5f, MathF.Max(RoofHeight, _place.Up + reach.Y / unit) + top / unit), paddingDown: 0.1f,
            paddingLeft: MathF.Max(1.5f, (_edges.Left + reach.X) / unit), paddingRight: MathF.Max(1.5f, (_edges.Right + reach.X) / unit));
    }

    public void ButtonConfirmPlace()
    {
        if (SpawnBuildingParticlesManager.Instance.OrNull()?.CurrentBuilding.Alive() ?? false) return;
        if (Placing is not { Held: not null } placing) return;
        placing.Confirm();
        MenuController.Instance.GoBack();
    }

    public void ButtonCancelPlace()
    {
        Placing?.Cancel();
        MenuController.Instance.GoBack();
    }

    /// <summary>Says on the board what to do, or why a tap was no use.</summary>
    internal void Explain(string? reason = null)
    {
        Hint.Show(reason
            ?? (GameStates.Is(GameState.MainTutorial) ? "Placing_Chosen" // the first play chooses the place itself
            : Placing is { Type: PlacingType.ByPlacingFirstTime, Price: 0 } ? "Placing_Gift"
            : Placing is { Type: PlacingType.ByMoving, Held: { } moved } && !HasOtherPlace(moved) ? "Placing_Full"
            : "Placing_Hint"));
        // No wider than its words: beside it stands the price of the next area.
        Board.Rect = PlacingBuildingWindow.BoardFor(Hint.Owner.Label().PreferredSize.X);
    }

    private static bool HasOtherPlace(PlaceableObject held) =>
        GridController.Instance.GetAvailableCoordsForContent(held.CurrentSize, held.ContentMask)?.Any(c => c != held.SavedCoord) == true;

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
        if (!_currentBuildingObject.Alive()) return;
        _centerPosition = _currentBuildingObject.PlacingUIPosition.WorldPosition; // it may hang under a finger
        FollowBuilding();
    }

    /// <summary>The buttons stand where they hide the fewest free plots, as these want to be tapped, too.</summary>
    private void MakeRoom(PlaceableObject held)
    {
        var best = _places[0];
        var grid = GridController.Instance;
        if (!IsTutorialPurchase && Camera.Main is { } camera
            && grid.GetAvailableCoordsForContent(held.CurrentSize, held.ContentMask) is { } free)
        {
            var plots = free.Where(c => c != held.CurrentCoord)
                .Select(c => camera.ToScreen(grid.GetCoordToCenterWorldPosition(c))).ToArray();
            best = _places.MinBy(place => plots.Sum(plot => OverlapWithPlot(place, plot, camera)));
        }
        _place = best;
    }

    /// <summary>How deep the two buttons reach into a plot, in pixels.</summary>
    private float OverlapWithPlot((float Up, float Apart) place, Vector2 plot, Camera camera)
    {
        var scale = Owner.Transform.WorldScale.X * SizeFor(camera);
        var (middle, side) = (camera.ToScreen(_centerPosition + new Vector2(0, place.Up)), new Vector2(place.Apart * scale, 0));
        var reach = _confirmButton.Owner.Transform.Size.X / 2 * scale + IsoGrid.CellHeight / 2 * camera.WorldToPixels.M22;
        return MathF.Max(0, reach - Vector2.Distance(plot, middle + side)) + MathF.Max(0, reach - Vector2.Distance(plot, middle - side));
    }

    /// <summary>From the middle between the buttons to their outer edges.</summary>
    private Vector2 HalfSizeOfButtons(Camera camera) =>
        (_confirmButton.Owner.Transform.Size / 2 + new Vector2(_place.Apart, 0)) * SizeFor(camera);

    private Vector2 ClearOfEdges(Vector2 middle, Vector2 reach)
    {
        var (min, max) = Owner.Transform.Bounds;
        return Vector2.Clamp(middle,
            min + new Vector2(_edges.Left, _edges.Bottom) + reach, max - new Vector2(_edges.Right, TopAt(middle.X - reach.X)) - reach);
    }

    /// <summary>How far down something hangs there.</summary>
    private float TopAt(float left) => left < Owner.Transform.Bounds.Min.X + _corner.X ? _corner.Y : _edges.Top;

    /// <summary>The buttons stay beside the building as long as there is room for them.</summary>
    private void FollowBuilding()
    {
        if (Camera.Main is not { } camera) return;
        var middle = Owner.Transform.FromScreen(camera.ToScreen(_centerPosition + new Vector2(0, _place.Up)));
        TargetRectTransform.Offset = ClearOfEdges(middle, HalfSizeOfButtons(camera));
        var size = SizeFor(camera);
        foreach (var (button, side) in ((Button, int)[])[(_confirmButton, 1), (_cancelButton, -1)])
        {
            button.Owner.Transform.Scale = new Vector2(size);
            button.Owner.Transform.Offset = new Vector2(side * _place.Apart * size, 0);
        }
    }

    /// <summary>From far away they are smaller, like the village, and can still be pressed.</summary>
    private static float SizeFor(Camera camera) =>
        Math.Clamp(CameraController.instance.CameraSettingsSO.GameplayCameraZoom / camera.OrthographicSize, 0.64f, 1);

    private void OnStartShowing()
    {
        _cancelButton.Interactable = _cancelButton.Owner.Active = !IsTutorialPurchase; // a pale one would only lie over the village
        EnableHandTutorial(IsTutorialPurchase);
        Explain();
    }

    private void OnStartHiding()
    {
        Placing?.Cancel(); // closed by another way than its buttons
        _centerPosition = default;
        _currentBuildingObject = null;
    }
}
