/*
 * Runs a construction site from its first placement until the finished building replaces it.
 * OnStarted connects the countdown and picks the state, OnPlacedFirstTime starts the countdown,
 * OnCompleteTimer makes the site claimable, and Claim swaps the buildings. Each change of state
 * goes through SetState, which also tells the listeners and switches the icons.
 */
namespace Fernhallow;

/// <summary>Construction site. When its countdown is over, a tap replaces the site by the finished building.</summary>
public sealed class ConstructionBuildingImplementation : CountdownBuilding
{
    private static readonly ResetAtRestart _reset = new(() => ActiveConstructionBuilding = null);

    public event Action<ConstructionBuildingState>? OnChangeState;

    public static ConstructionBuildingImplementation? ActiveConstructionBuilding { get; private set; }

    public static bool IsConstructionBuildingActive => ActiveConstructionBuilding.Alive();

    public TimerConstructionBuilding? ConstructionTimer { get; set; }
    public SceneObject? buildingIconObject { get; set; }
    public string _claimParticlePoolKey { get; init; } = "NewPuffParticles ExtraBig";
    public ConstructionBuildingState CurrentState { get; private set; }

    private int SecondsToBuild => ((ConstructionBuildingData)SpecialBuildingData!).SecondsToBuild;

    /// <summary>
    /// Creates the finished building first and removes the site afterwards. If the game ends in between, one of them is still in the save.
    /// </summary>
    public override void Claim()
    {
        if (CurrentState != ConstructionBuildingState.ReadyToClaim) return;
        // The pattern fails both for data of another type and for a missing building. The site
        // then stays claimable.
        if (SpecialBuildingData is not ConstructionBuildingData { BuildingToConstruct: { } finished } data)
        {
            Log.Error("Building to construct is null".SetColor("#F3E919"));
            return;
        }
        // Read before the spawn, because the callback removes the site and still needs its
        // coordinates.
        var (builder, coord, site) = (PlaceableObjects_Builder.Instance, BuildingObject.SavedCoord, BuildingObject);
        // Leaving ReadyToClaim first means that another tap before the callback runs does nothing.
        SetState(ConstructionBuildingState.Claimed);
        builder.IsBuildingMode = true;
        builder.SpawnPlaceableObject(finished, PlacingType.ByPlacingFirstTime, made =>
        {
            // The spawn failed and the site still stands, so building mode ends and the player can
            // tap again.
            if (made == null)
            {
                builder.IsBuildingMode = false;
                SetState(ConstructionBuildingState.ReadyToClaim);
                return;
            }
            // The new building takes over the site's coordinates, so the site is removed before
            // they are set.
            builder.DespawnPlaceableObject(site);
            builder.SetCoordPosition(coord);
            builder.SetPlacingState(PlacingObjectState.None);
            builder.HandleSpawningBuilding();
            builder.ConfirmPlacing();
            if (PoolManager.Instance.Pools.TryGetValue(_claimParticlePoolKey, out var pool)) pool.Spawn(made.Owner.Transform.WorldPosition);
            ExplainFinished(data, (BuildingObject)made);
        });
    }

    public void OnCompleteTimer(TimerConstructionBuilding timer)
    {
        // While the site is being moved, the state stays Building. That lets the handler from
        // SubscribeToTimer call this method again once the site is placed.
        if (BuildingObject.PlacingState != PlacingObjectState.Confirming) SetState(ConstructionBuildingState.ReadyToClaim);
    }

    protected override void OnStarted()
    {
        var hasTimer = SubscribeToTimer(
            ConstructionTimer, () => SecondsToBuild, () => CurrentState == ConstructionBuildingState.Building, OnCompleteTimer);
        if (!hasTimer) return;
        ActiveConstructionBuilding = this;
        // A site not yet placed stays in None, which is the initial value, so SetState raises
        // nothing. A placed site whose countdown ended while the game was closed becomes claimable
        // at once.
        SetState(BuildingObject.PlacingState != PlacingObjectState.Placed ? ConstructionBuildingState.None
            : ConstructionTimer!.RemainingTime > 0 ? ConstructionBuildingState.Building : ConstructionBuildingState.ReadyToClaim);
    }

    protected override void OnDestroyed()
    {
        // A site that started later may have registered itself here already, and must stay
        // registered.
        if (ActiveConstructionBuilding == this) ActiveConstructionBuilding = null;
    }

    /// <summary>
    /// Queues the dialogue about the finished building. The dialogue is skipped if the building's window is already open when the dialogue
    /// is due.
    /// </summary>
    private static void ExplainFinished(ConstructionBuildingData data, BuildingObject finished)
    {
        EssentialTasksController.Instance.ForgetBeginning(data);
        if (!data.ClaimFlowchartPrefab.HasKey) return;
        var window = (data.BuildingToConstruct as SpecialBuildingData)?.UIToOpen ?? "";
        StoryMode.Enqueue(data.ClaimFlowchartPrefab, focus: finished.Owner.Transform.WorldPosition,
            isKnown: () => MenuController.Instance.IsWindowShowing(window));
    }

    private protected override void OnPlacedFirstTime()
    {
        // The timer is set before the state, so listeners to Building find the countdown already
        // started. The length is in seconds here, while ProducingBuilding passes minutes.
        ConstructionTimer!.SetTimer(SecondsToBuild, areMinutes: false);
        SetState(ConstructionBuildingState.Building);
    }

    private void SetState(ConstructionBuildingState state)
    {
        // Setting the same state again neither raises the event nor touches the icons.
        if (state == CurrentState) return;
        CurrentState = state;
        OnChangeState.Raise(state);
        Icons.Show(timerObject, state == ConstructionBuildingState.Building);
        Icons.Show(buildingIconObject, state == ConstructionBuildingState.ReadyToClaim);
    }
}
