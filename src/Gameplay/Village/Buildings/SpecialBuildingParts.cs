/*
 * Completes the scene object of a building that is neither a workshop nor a rest station, after
 * BuildingTemplate has made its common parts. Add hangs a bubble and a countdown strip on the
 * canvas, then either builds the great tree or picks the request component that gives the building
 * its behaviour. Producer and Site create the requests that need a timer, and OverheadParts
 * carries the shared icons, bubble and strip to them. Variables defines saved counters and flags
 * with the same group and prefixes from which Producer and AskForVisit form their keys, so both
 * sides must change together.
 */
namespace Fernhallow;

/// <summary>Adds the bubble, the countdown and the behaviour of a special building to its scene object.</summary>
internal static class SpecialBuildingParts
{
    /// <summary>Height of the great tree in the village, in world units.</summary>
    private const float TreeHeight = 2.3f;

    /// <summary>
    /// Largest distance by which the countdown may be lowered in front of the great tree. Further down, it would hide the tree's face.
    /// </summary>
    private const float MaxTreeLowering = 0.4f;

    /// <summary>
    /// These texts become part of the names of saved values. With the id "Mill", the claims counter
    /// is defined as "Claims_Mill" in this group and addressed as "Buildings:Claims_Mill". After a
    /// change here, values saved under the old name would no longer be found.
    /// </summary>
    private const string SaveGroup = "Buildings";
    private const string ClaimsPrefix = "Claims_";
    private const string VisitedPrefix = "Visited_";

    private static readonly Vector2 _workerPosition = new(0.27f, -0.2f);

    /// <summary>
    /// The saved variables of all special buildings in the table. They contain how often the player has claimed a reward, or whether the
    /// player has ever opened the building's window.
    /// </summary>
    internal static IEnumerable<VariableBase> Variables()
    {
        // As an iterator, this reads the table and defines the variables only while the caller
        // enumerates the result. A row can yield two variables, one or none.
        foreach (var row in TableFile.Read("buildings"))
        {
            // The table must spell the interaction exactly like the enum member, including upper
            // and lower case. Otherwise the row gets no claims counter.
            if (row.Text("interaction") == nameof(SpecialInteractableType.Request))
                yield return VariableTable.Define(SaveGroup, ClaimsPrefix + row.Text("id"), 0);
            if (row.Text("window").Length > 0) yield return VariableTable.Define(SaveGroup, VisitedPrefix + row.Text("id"), false);
        }
    }

    /// <summary>
    /// Expects the BuildingView and the TapArea to be on the scene object already, because the
    /// helpers fetch them from there without a null check.
    /// </summary>
    internal static void Add(SceneObject sceneObject, BuildingObject building, BuildingIcons icons, SceneObject canvas, BuildingData data)
    {
        var bubble = BuildingBubbles.Bubble("Request", Sprites.Get(IconOf(data)));
        // The strip of an ordinary building may sink by 70% of the height of its drawing: 1.4
        // units for a drawing that is 2 units high.
        var (strip, time, timeFeedbacks) = BuildingBubbles.Countdown("Countdown",
            maxLowering: data.ID == BuildingIds.GreatTree ? MaxTreeLowering : StandingPlaces.BoundsOf(data.Drawing).Height * 0.7f);
        var above = new OverheadParts(icons, bubble, strip, time, timeFeedbacks);
        // Must come before the helpers run: Producer adds a sign next to the strip through the
        // strip's parent, which is null until the strip is on the canvas.
        canvas.Children.Add([bubble, strip]);
        sceneObject.Components.Add(new SpecialBuildingUI { Icons = icons, uiCanvas = bubble });
        if (data.ID == BuildingIds.GreatTree)
        {
            // Replaces the position that BuildingTemplate worked out from the drawing, so that the
            // signs hang 2.3 units up. The tree then returns early, because AddTree connects its
            // own request and its own tap on the bubble.
            canvas.Rect = RectLayout.Center(10, 10, 0, TreeHeight);
            AddTree(sceneObject, above);
            return;
        }
        // The first matching arm wins, so the kind of data counts before the ID: a construction
        // site stays a site whatever its ID is. A building that matches no arm gets the plain
        // request. Site and Producer also add their timers and other parts to the scene object
        // while the request is being chosen.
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
        // A tap on the bubble has the same effect as selecting the building itself.
        bubble.Button().Clicked += building.OnSelected;
        // The lambda reads the tutorial state whenever the button asks, so the bubble can become
        // usable later without being connected again.
        bubble.Button().CanExecute = () => !request.IsBlockedByTutorial;
        if (request is ClotheStoreBuildingRequest) sceneObject.Components.Add(new BuildingClotheStore());
        // The tool shed gets only the upgrade marker, even if it has a window, so it never carries
        // both kinds of sparkles. A null or empty UIToOpen doesn't match the pattern and adds
        // nothing.
        if (request is ResourceUpgradeBuildingRequest) sceneObject.Components.Add(UpgradeMarker(sceneObject, bubble));
        else if (data is EssentialBuildingData { UIToOpen.Length: > 0 }) AskForVisit(sceneObject, building, data);
    }

    /// <summary>Adds sparkles that disappear when the player uses the building for the first time.</summary>
    private static void AskForVisit(SceneObject sceneObject, BuildingObject building, BuildingData data)
    {
        var glow = BuildingSparkles.Compose("Never visited");
        // The key points to the flag that Variables defines from the window column. A building
        // that gets here therefore needs text in that column, or its flag is never defined.
        var visited = new ActivableBuilding { IsActiveSaveKey = $"{SaveGroup}:{VisitedPrefix}{data.ID}", DeactivedObjects = [glow] };
        building.OnTutorialBuildingClicked += () => visited.SetActived(true);
        sceneObject.Children.Add(glow);
        sceneObject.Components.Add(visited);
    }

    /// <summary>
    /// Adds sparkles to the tool shed and a badge to its bubble. Both are visible while the player can afford an upgrade.
    /// </summary>
    private static ResourceUpgradeIcon UpgradeMarker(SceneObject sceneObject, SceneObject bubble)
    {
        // The badge belongs to the bubble and the sparkles to the building. Both start hidden, and
        // ResourceUpgradeIcon receives them so that it can switch them.
        var badge = Ui.Badge("!").Hidden();
        var glow = BuildingSparkles.Compose("Something to upgrade");
        bubble.Children.Add(badge);
        sceneObject.Children.Add(glow.Hidden());
        return new ResourceUpgradeIcon { _NotificationIcon = badge, _Outline = glow };
    }

    /// <summary>
    /// The IDs are tested before the kinds of data, so a listed building keeps its own icon
    /// whatever its data says. Whatever matches no arm shows a coin.
    /// </summary>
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

    /// <summary>
    /// Creates the producer with its timer and its visual. The timer and the visual are attached
    /// here, but the producer is only returned, because Add attaches the request of every ordinary
    /// building itself.
    /// </summary>
    private static ProducingBuilding Producer(SceneObject sceneObject, BuildingObject building, OverheadParts above, BuildingData data)
    {
        var timer = new TimerSpecialBuilding { buildingObject = building, timerText = above.Time, timerFeedbacks = above.TimeFeedbacks };
        var claims = $"{SaveGroup}:{ClaimsPrefix}{data.ID}";
        var view = sceneObject.Get<BuildingView>()!;
        ProducingBuilding producer;
        Component visual;
        if (data is SpecialBuildingData { GivesGems: true })
        {
            var mine = new SpecialBuildingGemClaim
            { Icons = above.Icons, timerObject = above.Strip, specialTimer = timer, totalClaimedTimesSaveKey = claims };
            (producer, visual) = (mine, new GemMine_VisualImplementation { controller = mine, BuildingView = view });
        }
        else
        {
            // Uses the rectangle of the countdown strip, so the sign appears in the same place as
            // the strip. It starts hidden.
            var icon = Ui.StretchedImage("ui-counter", above.Strip.Rect).Named("Sown again")
                .Holding(Ui.Text(Ui.Key("Farm_Sowing"), RectLayout.Fill(10, 2, 10, 6), 22)).Hidden();
            above.Strip.Parent!.Children.Add(icon);
            var farm = new SpecialBuildingHarvestable
            {
                Icons = above.Icons, timerObject = above.Strip, buildingIcon = icon, specialTimer = timer,
                totalClaimedTimesSaveKey = claims,
            };
            // The farm and its visual refer to each other, so the farm is created first and gets
            // the visual afterwards. The last child of the bubble must be its picture here:
            // another child added to the bubble earlier would be taken instead, and without an
            // Image it would give null.
            farm.VisualImplementation = new HarvestBuilding_VisualImplemntation
            {
                controller = farm, BuildingView = view, Bubble = above.Bubble.Children[^1].Get<Image>()!,
                seed = FarmEffects.Seeds(), cropNv1 = FarmEffects.Sprouts(),
                readyToClaimFeedback = FarmEffects.Ripe(), claimedFeedback = FarmEffects.Harvest(),
            };
            (producer, visual) = (farm, farm.VisualImplementation);
        }
        sceneObject.Components.Add(visual);
        AddCountdown(sceneObject, timer);
        return producer;
    }

    /// <summary>
    /// Creates a construction site whose look follows its state: each state change goes through
    /// ShowState to the drawing and to the worker.
    /// </summary>
    private static ConstructionBuildingImplementation Site(SceneObject sceneObject, BuildingObject building, OverheadParts above,
    BuildingData data)
    {
        var timer =
            new TimerConstructionBuilding { buildingObject = building, timerText = above.Time, timerFeedbacks = above.TimeFeedbacks };
        AddCountdown(sceneObject, timer);
        var site = new ConstructionBuildingImplementation
        { Icons = above.Icons, ConstructionTimer = timer, timerObject = above.Strip, buildingIconObject = above.Bubble };
        var (view, worker) = (sceneObject.Get<BuildingView>()!, SpecialBuildingCharacter.Builder(data, _workerPosition));
        sceneObject.Children.Add(worker);
        // Sets the look once by hand, because the event reports only later changes. None gives the
        // "work" drawing without a worker.
        ShowState(ConstructionBuildingState.None);
        site.OnChangeState += ShowState;
        return site;

        // A finished building is covered with a cloth and a bow until the player claims it.
        void ShowState(ConstructionBuildingState state)
        {
            // Building shows "work" with the worker, while ReadyToClaim and Claimed show "done"
            // without one.
            view.State = state is ConstructionBuildingState.ReadyToClaim or ConstructionBuildingState.Claimed ? "done" : "work";
            worker.Active = state == ConstructionBuildingState.Building;
        }
    }

    /// <summary>
    /// Assembles the great tree, which has its own timer, animator and request instead of those
    /// made by Producer or Site.
    /// </summary>
    private static void AddTree(SceneObject sceneObject, OverheadParts above)
    {
        var timer = new TimerBuilding
        { EndDateSaveKey = "Buildings:VadoTreeEndDate", timerText = above.Time, timerFeedbacks = above.TimeFeedbacks };
        var animationEvents = new AnimatorEventsWrapper();
        var animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/GreatTree") };
        var leaves = FallingLeaves();
        var effects = new AnimationToFeedbacks { feedbacks = [leaves] };
        // The animation calls back by name: its events reach the tree through the wrapper, and the
        // leaves through the feedbacks. The compiler can't check these names, so they must be kept
        // equal to those in the animation.
        animator.On("ClaimReward", animationEvents.ClaimReward).On("FinishedRewardAnimation", animationEvents.FinishedRewardAnimation);
        animator.On("PlayFeedbacks", effects.PlayFeedbacks);
        var request = new SpecialBuildingRequest();
        // Half of the tree's height, 1.15 units up, which is also where the leaves start.
        var crown = new SceneObject("Coins start here") { Position = new Vector2(0, TreeHeight / 2) };
        var tree = new VadoTreeBuilding
        {
            Icons = above.Icons,
            timerContainer = above.Strip,
            specialBuildingRequest = request,
            timer = timer,
            myAnimator = animator,
            animatorEventsWrapper = animationEvents,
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
        // The cast gives the list a type, without which the loop wouldn't compile. Unlike other
        // countdowns, the tree's timer sits on the building's own object, and it is added after
        // the tree that uses it.
        foreach (
            var part in (Component[])[request, animationEvents, effects, animator, door, tree, sparks, timer]) sceneObject.Components.Add(
            part);
        sceneObject.Children.Add(VadoTutorialController.Compose(tree, animator, sparks, sceneObject.Get<TapArea>()!));
    }

    /// <summary>Creates the effect of leaves that fall from the great tree when it shakes.</summary>
    private static FeedbackPlayer FallingLeaves()
    {
        // With a rate of 0 there is no steady stream: the leaves come as a burst of 14 when the
        // feedback plays.
        var emitter = new ParticleEmitter
        {
            Sprite = Sprites.Get("fx-leaf"),
            SortingLayer = SceneryLayers.Overhead,
            Light = Lights.Lamps,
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
        // The new object isn't stored, but it becomes the owner of the player. AddTree reaches it
        // through leaves.Owner to put it into the scene, so this line must run before the return.
        _ = new SceneObject("Leaves") { Position = new Vector2(0, TreeHeight / 2), Components = { emitter, leaves } };
        return leaves;
    }

    /// <summary>
    /// Adds the countdown on a child object, so that it starts after the building. A countdown that is already over raises its event at
    /// once, and the building must have subscribed by then.
    /// </summary>
    private static void AddCountdown(SceneObject sceneObject, BuildingCountdown countdown) =>
        sceneObject.Children.Add(new SceneObject("Countdown clock") { Components = { countdown } });

    /// <summary>Parts that hang over a building: its bubble, and a strip with the remaining time and its colours.</summary>
    private sealed record OverheadParts(BuildingIcons Icons, SceneObject Bubble, SceneObject Strip, Label Time,
        DovrinFeedbacks TimeFeedbacks);
}
