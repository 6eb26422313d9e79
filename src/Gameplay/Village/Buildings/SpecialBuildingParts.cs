namespace Fernhallow;

/// <summary>Gives special buildings their bubble, their countdown and their own behaviour.</summary>
internal static class SpecialBuildingParts
{
    /// <summary>Of the great tree, as it stands in the village.</summary>
    private const float TreeHeight = 2.3f;

    /// <summary>So much of its crown may be hidden.</summary>
    private const float AboveFace = 0.4f;

    private const string SaveGroup = "Buildings";
    private const string ClaimsPrefix = "Claims_";
    private const string VisitedPrefix = "Visited_";

    private static readonly Vector2 _beforeSite = new(0.27f, -0.2f);

    /// <summary>What is saved of those in the table: how often one has given something, or that the player has looked into it.</summary>
    internal static IEnumerable<VariableBase> Variables()
    {
        foreach (var row in TableFile.Read("buildings"))
        {
            if (row.Text("interaction") == nameof(SpecialInteractableType.Request))
                yield return VariableTable.Define(SaveGroup, ClaimsPrefix + row.Text("id"), 0);
            if (row.Text("window").Length > 0) yield return VariableTable.Define(SaveGroup, VisitedPrefix + row.Text("id"), false);
        }
    }

    internal static void Add(SceneObject sceneObject, BuildingObject building, BuildingIcons icons, SceneObject canvas, BuildingData data)
    {
        var bubble = BuildingBubbles.Bubble("Request", Sprites.Get(IconOf(data)));
        var (strip, time, looks) = BuildingBubbles.Countdown("Countdown",
            lowest: data.ID == BuildingIds.GreatTree ? AboveFace : StandingPlaces.BoundsOf(data.Drawing).Height * 0.7f);
        var above = new OverheadParts(icons, bubble, strip, time, looks);
        canvas.Children.Add([bubble, strip]);
        sceneObject.Components.Add(new SpecialBuildingUI { Icons = icons, uiCanvas = bubble });
        if (data.ID == BuildingIds.GreatTree)
        {
            canvas.Rect = RectLayout.Center(10, 10, 0, TreeHeight);
            AddTree(sceneObject, above);
            return;
        }
        SpecialBuildingRequest request = data switch
        {
            ConstructionBuildingData => Site(sceneObject, building, above, data),
            SpecialBuildingData { SpecialInteractableType: SpecialInteractableType.Request } =>
                Producer(sceneObject, building, above, data),
            { ID: BuildingIds.ToolShed } => new ResourceUpgradeBuildingRequest(),
            { ID: BuildingIds.ClothesStore } => new ClotheStoreBuildingRequest(),
            { ID: BuildingIds.NoticeBoard } => new DailyTasksBuildingRequest(),
            { ID: BuildingIds.StyleStore } => new StyleStoreBuildingRequest(),
            _ => new SpecialBuildingRequest(),
        };
        building.SpecialBuildingRequest = request;
        sceneObject.Components.Add(request);
        bubble.Button().Clicked += building.OnSelected;
        bubble.Button().CanExecute = () => !request.IsBlockedByTutorial;
        if (request is ClotheStoreBuildingRequest) sceneObject.Components.Add(new BuildingClotheStore());
        if (request is ResourceUpgradeBuildingRequest) sceneObject.Components.Add(UpgradeMarker(sceneObject, bubble));
        else if (data is EssentialBuildingData { UIToOpen.Length: > 0 }) AskForVisit(sceneObject, building, data);
    }

    /// <summary>It sparkles until the player has looked into it for the first time.</summary>
    private static void AskForVisit(SceneObject sceneObject, BuildingObject building, BuildingData data)
    {
        var glow = BuildingSparkles.Compose("Never visited");
        var visited = new ActivableBuilding { IsActiveSaveKey = $"{SaveGroup}:{VisitedPrefix}{data.ID}", DeactivedObjects = [glow] };
        building.OnTutorialBuildingClicked += () => visited.SetActived(true);
        sceneObject.Children.Add(glow);
        sceneObject.Components.Add(visited);
    }

    /// <summary>Sparkles around the workshop and a mark on its bubble, whenever there is something to upgrade.</summary>
    private static ResourceUpgradeIcon UpgradeMarker(SceneObject sceneObject, SceneObject bubble)
    {
        var badge = Ui.Badge("!").Hidden();
        var glow = BuildingSparkles.Compose("Something to upgrade");
        bubble.Children.Add(badge);
        sceneObject.Children.Add(glow.Hidden());
        return new ResourceUpgradeIcon { _NotificationIcon = badge, _Outline = glow };
    }

    private static string IconOf(BuildingData data) => data.ID switch
    {
        BuildingIds.ClothesStore => "icon-clothes",
        BuildingIds.StyleStore => "icon-wardrobe-style",
        BuildingIds.NoticeBoard => "icon-tasks",
        BuildingIds.ToolShed => "icon-upgrade",
        _ when data is ConstructionBuildingData => "icon-check",
        _ when data is SpecialBuildingData { GivesGems: true } => "icon-gem",
        _ => "icon-coin",
    };

    private static ProducingBuilding Producer(SceneObject sceneObject, BuildingObject building, OverheadParts above, BuildingData data)
    {
        var timer = new TimerSpecialBuilding { buildingObject = building, timerText = above.Time, timerFeedbacks = above.Looks };
        var claims = $"{SaveGroup}:{ClaimsPrefix}{data.ID}";
        var picture = sceneObject.Get<BuildingView>()!;
        ProducingBuilding producer;
        Component look;
        if (data is SpecialBuildingData { GivesGems: true })
        {
            var mine = new SpecialBuildingGemClaim
            { Icons = above.Icons, timerObject = above.Strip, specialTimer = timer, totalClaimedTimesSaveKey = claims };
            (producer, look) = (mine, new GemMine_VisualImplementation { controller = mine, BuildingView = picture });
        }
        else
        {
            var icon = Ui.StretchedImage("ui-counter", above.Strip.Rect).Named("Sown again")
                .Holding(Ui.Text(Ui.Key("Farm_Sowing"), RectLayout.Fill(10, 2, 10, 6), 22)).Hidden();
            above.Strip.Parent!.Children.Add(icon);
            var farm = new SpecialBuildingHarvestable
            {
                Icons = above.Icons, timerObject = above.Strip, buildingIcon = icon, specialTimer = timer,
                totalClaimedTimesSaveKey = claims,
            };
            farm.VisualImplementation = new HarvestBuilding_VisualImplemntation
            {
                controller = farm, BuildingView = picture, Bubble = above.Bubble.Children[^1].Get<Image>()!,
                seed = FarmEffects.Seeds(), cropNv1 = FarmEffects.Sprouts(),
                readyToClaimFeedback = FarmEffects.Ripe(), claimedFeedback = FarmEffects.Harvest(),
            };
            (producer, look) = (farm, farm.VisualImplementation);
        }
        sceneObject.Components.Add(look);
        AddCountdown(sceneObject, timer);
        return producer;
    }

    private static ConstructionBuildingImplementation Site(SceneObject sceneObject, BuildingObject building, OverheadParts above,
    BuildingData data)
    {
        var timer = new TimerConstructionBuilding { buildingObject = building, timerText = above.Time, timerFeedbacks = above.Looks };
        AddCountdown(sceneObject, timer);
        var site = new ConstructionBuildingImplementation
        { Icons = above.Icons, ConstructionTimer = timer, timerObject = above.Strip, buildingIconObject = above.Bubble };
        var (picture, worker) = (sceneObject.Get<BuildingView>()!, SpecialBuildingCharacter.Builder(data, _beforeSite));
        sceneObject.Children.Add(worker);
        Unveil(ConstructionBuildingState.None);
        site.OnChangeState += Unveil;
        return site;

        // What is ready waits under a cloth with a bow.
        void Unveil(ConstructionBuildingState state)
        {
            picture.State = state is ConstructionBuildingState.ReadyToClaim or ConstructionBuildingState.Claimed ? "done" : "work";
            worker.Active = state == ConstructionBuildingState.Building;
        }
    }

    private static void AddTree(SceneObject sceneObject, OverheadParts above)
    {
        var timer = new TimerBuilding
        { EndDateSaveKey = "Buildings:VadoTreeEndDate", timerText = above.Time, timerFeedbacks = above.Looks };
        var moments = new AnimatorEventsWrapper();
        var animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/GreatTree") };
        var leaves = FallingLeaves();
        var effects = new AnimationToFeedbacks { feedbacks = [leaves] };
        animator.On("ClaimReward", moments.ClaimReward).On("FinishedRewardAnimation", moments.FinishedRewardAnimation);
        animator.On("PlayFeedbacks", effects.PlayFeedbacks);
        var request = new SpecialBuildingRequest();
        var crown = new SceneObject("Coins start here") { Position = new Vector2(0, TreeHeight / 2) };
        var tree = new VadoTreeBuilding
        {
            Icons = above.Icons,
            timerContainer = above.Strip,
            specialBuildingRequest = request,
            timer = timer,
            myAnimator = animator,
            animatorEventsWrapper = moments,
            spawnPoint = crown.Transform,
            isActiveSaveKey = "Buildings:VadoTreeIsActive",
            totalClaimedTimesSaveKey = "Buildings:VadoTreeTotalClaimedTimes",
            dailyClaimedSaveKey = "Buildings:VadoTreeDailyClaimed",
            canMakeSessionResetSaveKey = "Buildings:VadoTreeCanMakeSessionReset",
        };
        above.Bubble.Button().Clicked += tree.OnSelected;
        sceneObject.Children.Add([crown, leaves.Owner]);
        var sparks = new VadoTreeParticles();
        var door = new RedDoor { Tree = tree };
        foreach (var part in (Component[])[request, moments, effects, animator, door, tree, sparks, timer]) sceneObject.Components.Add(
            part);
        sceneObject.Children.Add(VadoTutorialController.Compose(tree, animator, sparks, sceneObject.Get<TapArea>()!));
    }

    /// <summary>What its crown loses when it shakes itself.</summary>
    private static FeedbackPlayer FallingLeaves()
    {
        var emitter = new ParticleEmitter
        {
            Sprite = Sprites.Get("fx-leaf"),
            SortingLayer = SceneryLayers.Overhead,
            Light = Lights.World,
            Rate = 0,
            BurstCount = 14,
            Duration = 0.1f,
            SpawnRadius = new Vector2(0.9f, 0.35f),
            Direction = -90,
            Spread = 120,
            Speed = (0.1f, 0.5f),
            Acceleration = new Vector2(0, -0.9f),
            Lifetime = (1.1f, 1.8f),
            Width = (0.1f, 0.17f),
            EndScale = 0.9f,
        };
        var leaves = new FeedbackPlayer { Steps = { new ParticleStep { Emitter = emitter } } };
        _ = new SceneObject("Leaves") { Position = new Vector2(0, TreeHeight / 2), Components = { emitter, leaves } };
        return leaves;
    }

    /// <summary>It starts after the building, which has to hear of a countdown that is over already.</summary>
    private static void AddCountdown(SceneObject sceneObject, BuildingCountdown countdown) =>
        sceneObject.Children.Add(new SceneObject("Countdown clock") { Components = { countdown } });

    /// <summary>What hangs over a building: its bubble, and a strip with the time that is left and how that looks.</summary>
    private sealed record OverheadParts(BuildingIcons Icons, SceneObject Bubble, SceneObject Strip, Label Time, DovrinFeedbacks Looks);
}
