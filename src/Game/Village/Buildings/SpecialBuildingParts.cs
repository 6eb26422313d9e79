/*
 * Equips the scene object of a special building. Add makes the bubble and the countdown strip for
 * each building, then either hands them to AddTree and stops, or chooses a request component by
 * the building's data. That request is stored on the building, added to the object and reached by
 * tapping the bubble. Producer and Site also make a timer, which goes on a child object through
 * MoveLast, so that it starts after the components which listen to it.
 */
namespace Fernhallow.Village;

/// <summary>Gives special buildings their bubble, their countdown and their own behaviour.</summary>
internal static class SpecialBuildingParts
{
    /// <summary>Of the great tree, as it stands in the village.</summary>
    private const float TreeHeight = 2.3f;

    /// <summary>
    /// The object must already carry its BuildingPicture for sites and producers, and its TapArea
    /// for the great tree, since both are fetched here without a check for null.
    /// </summary>
    internal static void Add(SceneObject thing, BuildingObject building, BuildingSigns signs, SceneObject canvas, BuildingData data)
    {
        var bubble = BuildingBubbles.Bubble("Request", Pictures.Get(IconOf(data)));
        var (strip, text, states) = BuildingBubbles.Countdown("Countdown");
        canvas.Children.Add([bubble, strip]);
        thing.Components.Add(new SpecialBuildingUI { Signs = signs, uiCanvas = bubble });
        if (data.ID == BuildingCatalogue.GreatTree)
        {
            // Lifts the signs to the height of the tree's top; the other buildings keep the canvas
            // as it came.
            canvas.Rect = RectLayout.Center(10, 10, 0, TreeHeight);
            AddTree(thing, signs, bubble, strip, text, states);
            return;
        }
        // The first match wins, so the order matters. A construction site becomes a Site whatever
        // its ID, and data of the Request type becomes a producer before its ID is looked at. Only
        // then do the single IDs count, and anything else gets the plain request.
        SpecialBuildingRequest request = data switch
        {
            ConstructionBuildingData => Site(thing, building, signs, strip, text, states, bubble),
            SpecialBuildingData { SpecialInteractableType: SpecialInteractableType.Request } => Producer(thing, building, signs, strip, text, states, data),
            { ID: "resources.upgrade" } => new ResourceUpgradeBuildingRequest(),
            { ID: "clothes.store" } => new ClotheStoreBuildingRequest(),
            { ID: "dailytasks.specialbuilding" } => new DailyTasksBuildingRequest(),
            { ID: "styles.store" } => new StyleStoreBuildingRequest(),
            _ => new SpecialBuildingRequest(),
        };
        // The building needs the reference for its own calls, and the object needs the component
        // so that it runs; Producer and Site return theirs without adding it.
        building.SpecialBuildingRequest = request;
        thing.Components.Add(request);
        bubble.Button().Clicked += building.OnSelected;
        if (request is ResourceUpgradeBuildingRequest) thing.Components.Add(UpgradeMarker(thing, bubble));
    }

    /// <summary>Sparkles around the workshop and a mark on its bubble, whenever there is something to upgrade.</summary>
    private static ResourceUpgradeIcon UpgradeMarker(SceneObject thing, SceneObject bubble)
    {
        var badge = Ui.Badge("!").Hidden();
        var glow = new SceneObject("Something to upgrade")
        {
            Position = new Vector2(0, 0.1f),
            Components =
            {
                new ParticleEmitter
                {
                    Picture = Pictures.Get("fx-sparkle"),
                    SortingLayer = SceneryLayers.Glow,
                    PlaysAtStart = true,
                    Rate = 3,
                    Area = new Vector2(0.55f, 0.4f),
                    Spread = 40,
                    Speed = (0.15f, 0.35f),
                    Life = (1, 1.7f),
                    Width = (0.12f, 0.22f),
                },
            },
        };
        bubble.Children.Add(badge);
        thing.Children.Add(glow.Hidden());
        // Both parts begin hidden and are handed over here, so showing them is left to this
        // component.
        return new ResourceUpgradeIcon { _NotificationIcon = badge, _Outline = glow };
    }

    /// <summary>
    /// Here the IDs come before the type, the other way round than in Add: a construction site
    /// whose ID is listed shows that ID's icon, and only the others show the check mark.
    /// </summary>
    private static string IconOf(BuildingData data) => data.ID switch
    {
        "gems.specialbuilding" => "icon-gem",
        "clothes.store" => "icon-clothes",
        "styles.store" => "icon-wardrobe-style",
        "dailytasks.specialbuilding" => "icon-tasks",
        "resources.upgrade" => "icon-upgrade",
        _ when data is ConstructionBuildingData => "icon-check",
        _ => "icon-coin",
    };

    private static ProducingBuilding Producer(SceneObject thing, BuildingObject building, BuildingSigns signs, SceneObject strip, Label text, DovrinFeedbacks states, BuildingData data)
    {
        var timer = new TimerSpecialBuilding { buildingObject = building, timerText = text, timerFeedbacks = states };
        // The ID is part of the key, so each kind of building keeps its own count, such as
        // "Buildings:Claims_gems.specialbuilding". A changed ID would start a new count.
        var claims = "Buildings:Claims_" + data.ID;
        var picture = thing.Get<BuildingPicture>()!;
        ProducingBuilding producer;
        // The beginning of the ID decides, so any ID that starts with "gems" gets the gem
        // producer, and the rest become harvestable.
        if (data.ID.StartsWith("gems", StringComparison.Ordinal))
        {
            producer = new SpecialBuildingGemClaim { Signs = signs, timerObject = strip, specialTimer = timer, totalClaimedTimesSaveKey = claims };
            // The picture rests only while gems are ready to claim; each other state shows it at
            // work.
            producer.OnChangeState += state => picture.State = state == HarvBuildingState.ReadyToClaim ? "rest" : "work";
        }
        else
        {
            var farm = new SpecialBuildingHarvestable { Signs = signs, timerObject = strip, specialTimer = timer, totalClaimedTimesSaveKey = claims };
            // The two refer to each other, so the farm has to exist first. Its visual part is
            // added here, the farm itself by Add.
            farm.VisualImplementation = new HarvestBuilding_VisualImplemntation { controller = farm };
            thing.Components.Add(farm.VisualImplementation);
            producer = farm;
        }
        // The building first: it has to hear of a countdown that is over already.
        MoveLast(thing, timer);
        return producer;
    }

    private static ConstructionBuildingImplementation Site(SceneObject thing, BuildingObject building, BuildingSigns signs, SceneObject strip, Label text, DovrinFeedbacks states, SceneObject bubble)
    {
        var timer = new TimerConstructionBuilding { buildingObject = building, timerText = text, timerFeedbacks = states };
        MoveLast(thing, timer);
        var site = new ConstructionBuildingImplementation { Signs = signs, ConstructionTimer = timer, timerObject = strip, buildingIconObject = bubble };
        var picture = thing.Get<BuildingPicture>()!;
        // The event tells only of changes, so the first look is set by hand: None is neither ready
        // nor claimed, which gives "work". Subscribing comes before the site is added to the
        // object, so no change after that is missed.
        Unveil(ConstructionBuildingState.None);
        site.OnChangeState += Unveil;
        return site;

        // What is ready waits under a cloth with a bow.
        void Unveil(ConstructionBuildingState state) =>
            picture.State = state is ConstructionBuildingState.ReadyToClaim or ConstructionBuildingState.Claimed ? "done" : "work";
    }

    /// <summary>
    /// The tree has no BuildingObject among its parameters: taps on its bubble go to the tree's own
    /// OnSelected, and its request is handed to the tree instead of a building.
    /// </summary>
    private static void AddTree(SceneObject thing, BuildingSigns signs, SceneObject bubble, SceneObject strip, Label text, DovrinFeedbacks states)
    {
        var timer = new TimerBuilding { EndDateSaveKey = "Buildings:VadoTreeEndDate", timerText = text, timerFeedbacks = states };
        var moments = new AnimatorEventsWrapper();
        var animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/GreatTree") };
        // A moment in the animation calls the wrapper by name, and the wrapper raises the event
        // for whoever listens, here the tree that receives it below. The names must match those in
        // the loaded animation.
        animator.On("ClaimReward", moments.ClaimReward).On("FinishedRewardAnimation", moments.FinishedRewardAnimation);
        var request = new SpecialBuildingRequest();
        // Half of 2.3, so the spawn point lies 1.15 above the tree's foot.
        var crown = new SceneObject("Coins start here") { Position = new Vector2(0, TreeHeight / 2) };
        // The save keys name stored progress; under another key the tree would no longer find what
        // was saved.
        var tree = new VadoTreeBuilding
        {
            Signs = signs,
            timerContainer = strip,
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
        bubble.Button().Clicked += tree.OnSelected;
        thing.Children.Add(crown);
        var sparks = new VadoTreeParticles();
        // The timer comes last in the list, after the tree that uses it, for the same reason that
        // other buildings put theirs through MoveLast.
        foreach (var part in (Component[])[request, moments, animator, tree, sparks, timer]) thing.Components.Add(part);
        // Comes after the parts it is given have been added to the object.
        thing.Children.Add(VadoTutorialController.Compose(tree, animator, sparks, thing.Get<TapArea>()!));
    }

    /// <summary>A component that starts after all others of its object.</summary>
    private static void MoveLast(SceneObject thing, Component part) => thing.Children.Add(new SceneObject("Countdown clock") { Components = { part } });
}
