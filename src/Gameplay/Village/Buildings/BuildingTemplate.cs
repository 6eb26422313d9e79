namespace Fernhallow;

/// <summary>Builds the scene object of a building: its sprites, its tap area, and the icons over it.</summary>
internal static class BuildingTemplate
{
    private const float WallHeight = 0.62f;
    private const float Overhang = 0.95f;

    private static readonly RectLayout _besideBubble = RectLayout.At(0.5f, 0, 76, 76, 44, -34);

    /// <summary>
    /// Place of the pointing hand on the building itself, for buildings without a bubble. An example is the tool shed while the player has
    /// no coins for an upgrade.
    /// </summary>
    private static readonly RectLayout _onRoof = RectLayout.At(0.5f, 0, 76, 76, 36, -124);

    private static readonly Template _ghostTile = new("Buildings/GhostTile", static () =>
    {
        var free = Sprites.Get("tile-ghost-free");
        var renderer = new SpriteRenderer { Sprite = free, SortingLayer = SceneryLayers.Shadows, Enabled = false, Lit = false };
        var ghost = new GhostTile
        {
            _mainRenderer = renderer, Free = free, Blocked = Sprites.Get("tile-ghost-blocked"), BlockedLayer = SceneryLayers.Overhead,
        };
        return new SceneObject("Ghost tile") { Components = { renderer, ghost } };
    });

    internal static SceneObject Compose(BuildingData data)
    {
        var size = data.Size;
        var (ghosts, view) = (
            new GhostTilesController { ghostTilePrefab = _ghostTile, cellSize = new Vector2(0.577f, 0.503f), gridAngle = 30 },
            new BuildingView { Drawing = data.Drawing, Sign = OverlayOf(data), Cells = (size.x, size.y) });
        var top = TopOf(data);
        var anchor = new SceneObject("Placing UI") { Position = new Vector2(top.X, -0.62f) };
        var buildingIcons = new BuildingIcons();
        var canvas = new SceneObject("Signs")
        {
            Rect = RectLayout.Center(10, 10, top.X, top.Y),
            Components =
                { new Canvas { Mode = CanvasMode.World, SortingLayer = SceneryLayers.UI }, new Group(), new FadeWhilePlacing(),
                buildingIcons },
        };
        canvas.Transform.Scale = new Vector2(1 / BuildingIcons.PixelsPerUnit);
        var icon = BuildingBubbles.Bubble("Visitor", data.CharacterToGive?.Icon);
        var coins = BuildingBubbles.Bubble("Coins", Sprites.Get("icon-coin"));
        var (hand, iconHand, coinHand) = (PointingHand.At(_onRoof), PointingHand.At(_besideBubble), PointingHand.At(_besideBubble));
        // Each hand appears together with its bubble. After the main tutorial, BuildingUIController hides the hands.
        (iconHand.Active, coinHand.Active) = (true, true);
        icon.Children.Add(iconHand);
        coins.Children.Add(coinHand);
        canvas.Children.Add([icon, coins, hand]);
        var controller = new BuildingUIController
        {
            Icons = buildingIcons, _CharacterToGiveIcon = data.CharacterToGive == null
                ? null : icon, _claimCoinObject = coins, _handCharacterIcon = iconHand, _claimCoinHandTutorial = coinHand,
        };
        icon.Button().Clicked += controller.ClickCharacterIcon;
        var tap = new TapArea { Points = Outline(size), SpriteRenderers = () => view.StandingSprites };
        var sorting = new SortingController { sortingType = SortingType.ConvertYtoZ };
        var shine = new SelectedEffectShader
        { spriteRenderers = () => view.StandingSprites, OnSelected = view.Lift };
        var building = new BuildingObject
        {
            GhostTilesController = ghosts,
            PlacingUIPosition = anchor.Transform,
            SelectedEffectShader = shine,
            buildingCollider = tap,
            BuildingUIController = controller,
            HandTutorial = hand,
            playBuildingAudios = data.Sounds.Count == 0 ? null : new PlayBuildingAudios { _audioNames = data.Sounds },
        };
        coins.Button().Clicked += building.ClaimCoins;
        var guided = new ClickButtonBuildingsTutorial { _buildingObject = building };
        hand.Components.Add(guided); // taps go through the hand to the building, or to the neighbour who looks out of the building
        building.Selected += guided.OnClickedTutorialHand;
        icon.Button().Clicked += guided.OnClickedTutorialHand;
        // A tap may replace the building by another one. So the building must shake before it handles the tap.
        var answer = new ShakeOnTap
        {
            Degrees = data.Size.x > 1 ? 3 : 6, Sound = data.ID == BuildingIds.GreatTree ? "Leaves_SFX_Gameplay" : "House_SFX_Gameplay",
            ShedSprite = data.ID == BuildingIds.GreatTree ? "fx-petal" : "fx-puff",
        };
        var root = new SceneObject(data.ID)
        {
            Components = { view, sorting, answer, building, controller, tap, shine },
            Children = { new SceneObject("Ghost tiles") { Components = { ghosts } }, anchor, canvas },
        };
        sorting.rootTransform = root.Transform;
        if (building.playBuildingAudios != null) root.Components.Add(building.playBuildingAudios);
        if (data.BuildingType is BuildingType.TaskBuilding or BuildingType.RestStation) AddActivity(root, building, buildingIcons, data);
        else SpecialBuildingParts.Add(root, building, buildingIcons, canvas, data);
        return root;
    }

    private static void AddActivity(SceneObject sceneObject, BuildingObject building, BuildingIcons icons, BuildingData data)
    {
        var activity = new ActivityBuilding();
        // A workshop has one spot for its worker, in front of the middle of a wall.
        var (restStation, step) = (data as RestStationData, new Vector2(0, -0.03f));
        var places = restStation?.Spots ?? [IsoGrid.ToWorld(data.Size.x * 0.5f - 0.5f, -0.5f) + step];
        // If other houses hide the worker there, it works in front of the left wall, at the front corner or in the street before it.
        Vector2[] alternatives = restStation != null ? []
            : [IsoGrid.ToWorld(-0.5f, data.Size.y * 0.5f - 0.5f) + step, IsoGrid.ToWorld(-0.5f, -0.5f) + step, IsoGrid.ToWorld(-1, -1)];
        var action = Resources.Load<InteractionActions>(
            InteractionActions.RESOURCES_FILE_NAME)!.actions.FirstOrDefault(a => a.name == data.BuildingAnimationKeys);
        foreach (var (i, at) in places.Index())
        {
            var spot = new InteractionSpot { action = action.guid ?? "", AnimationIndex = $"{i + 1}", Alternatives = alternatives };
            sceneObject.Children.Add(new SceneObject("Spot " + i) { Position = at, Components = { spot } });
            activity.InteractingSpots.Add(spot);
        }
        building.ActivityBuilding = activity;
        sceneObject.Components.Add(activity);
        if (data.BuildingType != BuildingType.TaskBuilding) return;
        // The remaining time isn't shown: countdowns over all workshops would hide the village.
        activity.timerRequestBuilding = new TimerRequestBuiling { Icons = icons, activityBuilding = activity, buildingData = data };
        sceneObject.Components.Add(activity.timerRequestBuilding);
    }

    /// <summary>
    /// Returns the name of the drawing in front of the building. It is a board, or for the great tree the face and clothes that it has
    /// while it sleeps.
    /// </summary>
    private static string OverlayOf(BuildingData data) => data.ID == BuildingIds.GreatTree ? data.Drawing + "-sleep" : data.Sign;

    /// <summary>Returns the highest point above the middle of the building, relative to the centre of its first cell.</summary>
    private static Vector2 TopOf(BuildingData data)
    {
        var foot = IsoGrid.ToWorld((data.Size.x - 1) / 2f, (data.Size.y - 1) / 2f);
        var roof = Sprites.Parts(data.Drawing).Select(static part => part.Trimmed.Max.Y / part.PixelsPerUnit).DefaultIfEmpty().Max();
        return new Vector2(foot.X, roof - IsoGrid.CellHeight / 2);
    }

    /// <summary>Returns the outline for taps: the cells of the building, extended upwards to its roof.</summary>
    private static Vector2[] Outline(Vector2Int size)
    {
        var bottom = new Vector2(0, -IsoGrid.CellHeight / 2);
        var (right, left, back) =
            (bottom + IsoGrid.ToWorld(size.x, 0), bottom + IsoGrid.ToWorld(0, size.y), bottom + IsoGrid.ToWorld(size.x, size.y));
        return
        [
            bottom, right, right + new Vector2(0, WallHeight),
            new Vector2(back.X, back.Y + Overhang), left + new Vector2(0, WallHeight), left,
        ];
    }
}
