namespace Fernhallow;

/// <summary>Window with the two buttons that confirm or cancel the placing of a building. The player pays only after confirming.</summary>
public sealed class PlacingBuildingUI : MenuWindow, IPlacingWindow
{
    /// <summary>
    /// Space at the edges of the screen that the two buttons keep free. The player may want to tap the goods and the other buttons there.
    /// </summary>
    private static readonly Margins _edges = new(150, 130, 270, 180);

    /// <summary>Size of the panel in the upper left corner of the screen, which the two buttons also keep free.</summary>
    private static readonly Vector2 _corner = new(350, 230);

    /// <summary>Height of a house above its anchor, in world units.</summary>
    private const float RoofHeight = 1.7f;

    /// <summary>
    /// Possible places for the two buttons: under the building, over its roof, or at its sides. "Up" is the height above the building's
    /// anchor in world units. "Spread" is the distance of each button from the middle in pixels.
    /// </summary>
    private static readonly (float Up, float Spread)[] _places = [(0, 62), (2.3f, 62), (0.8f, 150), (-0.3f, 62), (-0.3f, 200), (2.7f, 200)];

    private PlaceableObject? _currentBuildingObject;
    private Vector2 _centerPosition;
    private (float Up, float Spread) _place = _places[0];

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

    /// <summary>Shows a text at the top of the screen: what the player can do now, or why the last tap had no effect.</summary>
    /// <param name="reason">Localisation key of the reason, or null for the usual hint.</param>
    internal void Explain(string? reason = null)
    {
        Hint.Show(reason
            ?? (GameStates.Is(GameState.MainTutorial) ? "Placing_Chosen" // the main tutorial chooses the place itself
            : Placing is { Type: PlacingType.ByPlacingFirstTime, Price: 0 } ? "Placing_Gift"
            : Placing is { Type: PlacingType.ByMoving, Held: { } moved } && !HasOtherPlace(moved) ? "Placing_Full"
            : "Placing_Hint"));
        // The board is only as wide as its text, because the price of the next area may be visible beside the board.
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
        // the buttons follow the building while the player drags it
        _centerPosition = _currentBuildingObject.PlacingUIPosition.WorldPosition;
        FollowBuilding();
    }

    /// <summary>
    /// Moves the buttons to the place where they cover the fewest free plots, because the player may want to tap these plots.
    /// </summary>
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

    /// <summary>Returns how far the two buttons would reach into a plot, in pixels.</summary>
    private float OverlapWithPlot((float Up, float Spread) place, Vector2 plot, Camera camera)
    {
        var scale = Owner.Transform.WorldScale.X * SizeFor(camera);
        var (middle, side) = (camera.ToScreen(_centerPosition + new Vector2(0, place.Up)), new Vector2(place.Spread * scale, 0));
        var reach = _confirmButton.Owner.Transform.Size.X / 2 * scale + IsoGrid.CellHeight / 2 * camera.WorldToPixels.M22;
        return MathF.Max(0, reach - Vector2.Distance(plot, middle + side)) + MathF.Max(0, reach - Vector2.Distance(plot, middle - side));
    }

    /// <summary>Returns half the size of the rectangle that contains both buttons.</summary>
    private Vector2 HalfSizeOfButtons(Camera camera) =>
        (_confirmButton.Owner.Transform.Size / 2 + new Vector2(_place.Spread, 0)) * SizeFor(camera);

    private Vector2 ClearOfEdges(Vector2 middle, Vector2 reach)
    {
        var (min, max) = Owner.Transform.Bounds;
        return Vector2.Clamp(middle,
            min + new Vector2(_edges.Left, _edges.Bottom) + reach, max - new Vector2(_edges.Right, TopAt(middle.X - reach.X)) - reach);
    }

    /// <summary>Returns how far the two buttons must stay away from the top of the screen, at the given horizontal position.</summary>
    private float TopAt(float left) => left < Owner.Transform.Bounds.Min.X + _corner.X ? _corner.Y : _edges.Top;

    /// <summary>Moves the buttons with the building, as far as the edges of the screen allow.</summary>
    private void FollowBuilding()
    {
        if (Camera.Main is not { } camera) return;
        var middle = Owner.Transform.FromScreen(camera.ToScreen(_centerPosition + new Vector2(0, _place.Up)));
        TargetRectTransform.Offset = ClearOfEdges(middle, HalfSizeOfButtons(camera));
        var size = SizeFor(camera);
        foreach (var (button, side) in ((Button, int)[])[(_confirmButton, 1), (_cancelButton, -1)])
        {
            button.Owner.Transform.Scale = new Vector2(size);
            button.Owner.Transform.Offset = new Vector2(side * _place.Spread * size, 0);
        }
    }

    /// <summary>
    /// Returns the scale of the buttons. Like the village, the buttons get smaller when the player zooms out, but they stay large enough
    /// for a tap.
    /// </summary>
    private static float SizeFor(Camera camera) =>
        Math.Clamp(CameraController.instance.CameraSettingsSO.GameplayCameraZoom / camera.OrthographicSize, 0.64f, 1);

    private void OnStartShowing()
    {
        // During a guided purchase the player can't cancel. The button is hidden, because a disabled button would only cover the village.
        _cancelButton.Interactable = _cancelButton.Owner.Active = !IsTutorialPurchase;
        EnableHandTutorial(IsTutorialPurchase);
        Explain();
    }

    private void OnStartHiding()
    {
        Placing?.Cancel(); // cancels the placing if the player closed the window without a tap on one of its two buttons
        _centerPosition = default;
        _currentBuildingObject = null;
    }
}
