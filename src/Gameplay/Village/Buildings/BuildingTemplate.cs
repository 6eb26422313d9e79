namespace Fernhallow;

/// <summary>Puts a building together from its kind: what is drawn, where it can be tapped, and what hangs over it.</summary>
internal static class BuildingTemplate
{
    private const float WallHeight = 0.62f;
    private const float Overhang = 0.95f;

    private static readonly RectLayout _besideBubble = RectLayout.At(0.5f, 0, 76, 76, 44, -34);

    /// <summary>The finger is on the house itself: it may have no bubble, as the tool shed while the purse is empty.</summary>
    private static readonly RectLayout _onRoof = RectLayout.At(0.5f, 0, 76, 76, 36, -124);

    private static readonly Template _ghostTile = new("Buildings/GhostTile", static () =>
    {
        var free = Sprites.Get("tile-ghost-free");
        var look = new SpriteRenderer { Sprite = free, SortingLayer = SceneryLayers.Shadows, Enabled = false };
        return new SceneObject("Ghost tile")
        { Components = { look, new GhostTile { _mainRenderer = look, Free = free, Blocked = Sprites.Get("tile-ghost-blocked") } } };
    });

    internal static SceneObject Compose(BuildingData data)
    {
        var size = data.Size;
        var (ghosts, picture) = (
            new GhostTilesController { ghostTilePrefab = _ghostTile, cellSize = new Vector2(0.577f, 0.503f), gridAngle = 30 },
            new BuildingView { Drawing = data.Drawing, Sign = IconOf(data), Cells = (size.x, size.y) });
        var top = TopOf(data);
        var anchor = new SceneObject("Placing UI") { Position = new Vector2(top.X, -0.62f) };
        var signs = new BuildingIcons();
        var canvas = new SceneObject("Signs")
        {
            Rect = RectLayout.Center(10, 10, top.X, top.Y),
            Components =
                { new Canvas { Mode = CanvasMode.World, SortingLayer = SceneryLayers.UI }, new Group(), new FadeWhilePlacing(), signs },
        };
        canvas.Transform.Scale = new Vector2(1 / BuildingIcons.PixelsPerUnit);
        var icon = BuildingBubbles.Bubble("Visitor", data.CharacterToGive?.Icon);
        var coins = BuildingBubbles.Bubble("Coins", Sprites.Get("icon-coin"));
        var (hand, iconHand, coinHand) = (PointingHand.At(_onRoof), PointingHand.At(_besideBubble), PointingHand.At(_besideBubble));
        (iconHand.Active, coinHand.Active) = (true, true); // seen with their bubbles until the first tutorial is over
        icon.Children.Add(iconHand);
        coins.Children.Add(coinHand);
        canvas.Children.Add([icon, coins, hand]);
        var controller = new BuildingUIController
        {
            Icons = signs, _CharacterToGiveIcon = data.CharacterToGive == null
                ? null : icon, _claimCoinObject = coins, _handCharacterIcon = iconHand, _claimCoinHandTutorial = coinHand,
        };
        icon.Button().Clicked += controller.ClickCharacterIcon;
        var tap = new TapArea { Points = Outline(size), SpriteRenderers = () => picture.StandingSprites };
        var sorting = new SortingController { sortingType = SortingType.ConvertYtoZ };
        var shine = new SelectedEffectShader
        { spriteRenderers = () => picture.StandingSprites, OnSelected = picture.Lift };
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
        hand.Components.Add(guided); // it lets taps through to the building, or to who looks out of it
        building.Selected += guided.OnClickedTutorialHand;
        icon.Button().Clicked += guided.OnClickedTutorialHand;
        // Before the building itself, which may give way to another one at a tap.
        var answer = new ShakeOnTap
        {
            Degrees = data.Size.x > 1 ? 3 : 6, Sound = data.ID == BuildingIds.GreatTree ? "Leaves_SFX_Gameplay" : "House_SFX_Gameplay",
            ShedSprite = data.ID == BuildingIds.GreatTree ? "fx-petal" : "fx-puff",
        };
        var thing = new SceneObject(data.ID)
        {
            Components = { picture, sorting, answer, building, controller, tap, shine },
            Children = { new SceneObject("Ghost tiles") { Components = { ghosts } }, anchor, canvas },
        };
        sorting.rootTransform = thing.Transform;
        if (building.playBuildingAudios != null) thing.Components.Add(building.playBuildingAudios);
        if (data.BuildingType is BuildingType.TaskBuilding or BuildingType.RestStation) AddActivity(thing, building, signs, data);
        else SpecialBuildingParts.Add(thing, building, signs, canvas, data);
        return thing;
    }

    private static void AddActivity(SceneObject sceneObject, BuildingObject building, BuildingIcons icons, BuildingData data)
    {
        var activity = new ActivityBuilding();
        // Work is done before the middle of a front.
        var (toRest, step) = (data as RestStationData, new Vector2(0, -0.03f));
        var places = toRest?.Spots ?? [IsoGrid.ToWorld(data.Size.x * 0.5f - 0.5f, -0.5f) + step];
        Vector2? left = toRest == null ? IsoGrid.ToWorld(-0.5f, data.Size.y * 0.5f - 0.5f) + step : null;
        var action = Resources.Load<InteractionActions>(
            InteractionActions.RESOURCES_FILE_NAME)!.actions.FirstOrDefault(a => a.name == data.BuildingAnimationKeys);
        foreach (var (i, at) in places.Index())
        {
            var spot = new InteractionSpot { action = action.guid ?? "", AnimationIndex = $"{i + 1}", LeftPosition = left };
            sceneObject.Children.Add(new SceneObject("Spot " + i) { Position = at, Components = { spot } });
            activity.InteractingSpots.Add(spot);
        }
        building.ActivityBuilding = activity;
        sceneObject.Components.Add(activity);
        if (data.BuildingType != BuildingType.TaskBuilding) return;
        // It is written nowhere: over every workshop it would hide the village.
        activity.timerRequestBuilding = new TimerRequestBuiling { Icons = icons, activityBuilding = activity, buildingData = data };
        sceneObject.Components.Add(activity.timerRequestBuilding);
    }

    /// <summary>What is drawn over the building. On the great tree that is its face, and all that it wears while it sleeps.</summary>
    private static string IconOf(BuildingData data) => data.ID == BuildingIds.GreatTree ? data.Drawing + "-sleep" : data.Sign;

    /// <summary>The highest point over the middle of the building, from the centre of its first cell.</summary>
    private static Vector2 TopOf(BuildingData data)
    {
        var foot = IsoGrid.ToWorld((data.Size.x - 1) / 2f, (data.Size.y - 1) / 2f);
        var roof = Sprites.Parts(data.Drawing).Select(static part => part.Trimmed.Max.Y / part.PixelsPerUnit).DefaultIfEmpty().Max();
        return new Vector2(foot.X, roof - IsoGrid.CellHeight / 2);
    }

    /// <summary>The cells it stands on, drawn up along its walls to the roof.</summary>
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
