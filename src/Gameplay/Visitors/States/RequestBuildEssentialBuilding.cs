namespace Fernhallow;

/// <summary>
/// Request in which a neighbour asks for a building that unlocks a feature, such as the clothes store. It ends when the player has placed
/// the construction site.
/// </summary>
public sealed class RequestBuildEssentialBuilding : SnuvelRequest
{
    /// <summary>Seconds for which the wish waits until a hint leads the player to it.</summary>
    private const float SecondsUntilHint = 240;

    private Subscription? _building;
    private Routine? _hint;
    private Subscription? _loading;

    public EssentialTaskData? EssentialTaskData { get; private set; }

    /// <summary>Dialogue in which the neighbour asks for the building. Null if it is not running.</summary>
    public SceneObject? SpawnedFlowchart { get; private set; }

    private static PlaceableObjects_Builder Builder => PlaceableObjects_Builder.Instance;

    public override void ClickCharacter()
    {
        if (Builder.IsBuildingMode || _loading != null || SpawnedFlowchart.Alive() || EssentialTaskData == null) return;
        _loading = GameStates.Enter(GameState.Story, CharacterRequest);
        EssentialTaskData.initFlowchartPrefab.Instantiate(null, OnLoaded);
    }

    public override void FinishRequest()
    {
        _building?.Dispose();
        _hint?.Stop();
        Release();
    }

    public void OnFlowchartEventReceived(string eventName)
    {
        if (eventName == "Finish_DialogBuild") OfferSite();
        else if (eventName == "End") Release();
    }

    public void OnAddedPlacedBuilding(BuildingObject placedObject, PlacingType placingType)
    {
        // The request also ends if the finished building was placed without a construction site.
        if (EssentialTaskData is not { constructionBuilding: { } site } task) return;
        var id = placedObject.MySaveData.DataId;
        if (id != site.ID && id != site.BuildingToConstruct?.ID) return;
        EssentialTasksController.Instance.CompleteEssentialTask(task, placedObject.Owner.Transform.WorldPosition);
        CharacterRequest.SendAnalytics("CompleteEssentialRequest", "essential_request_type", task.Id);
        _building?.Dispose();
        CharacterRequest.EnableCollider(false);
        CharacterRequest.GetNewRequest();
    }

    private protected override void Enter()
    {
        Log.Info("RequestBuildEssentialBuilding, InitRequest");
        var wishes = EssentialTasksController.Instance;
        // The neighbour's record says which building it asks for. The controller may already have chosen the next building.
        EssentialTaskData = wishes.FindTask((EssentialTaskType)CharacterRequest.State);
        if (EssentialTaskData == null || wishes.GetEssentialTaskSaveData(EssentialTaskData).IsCompleted)
        {
            CharacterRequest.GetNewRequest();
            return;
        }
        CharacterRequest.EnableCollider(true);
        _building = CharacterRequest.Listen(MainSceneController.Instance,
            t => t.OnAddedPlacedBuilding += OnAddedPlacedBuilding,
            t => t.OnAddedPlacedBuilding -= OnAddedPlacedBuilding, whileEnabled: true);
        CharacterRequest.RaiseUpdate();
        if (!wishes.HasBuiltAny) _hint = wishes.Run(LeadPlayerHere()); // the neighbour may be inactive now
    }

    /// <summary>
    /// Shows a hint about the wish. The store sells none of the feature buildings, so a player who overlooks all wishes never gets them.
    /// The camera moves to the neighbour only while the player is idle.
    /// </summary>
    private IEnumerator<Wait> LeadPlayerHere()
    {
        yield return Wait.Seconds(SecondsUntilHint);
        yield return Wait.Until(() => PassingHint.CanBeRead && CharacterRequest.Owner.ActiveInScene
            && (GameStates.IsPlayerIdle || CharacterRequest.Owner.Get<CharacterRequestIcon>()?.IsInView == true));
        PassingHint.MentionAtTop("KnowsWishes", "Hint_Wish", () => CameraController.instance.OrNull()?.BringIntoView(
            CharacterRequest.Owner.Transform.WorldPosition, 1.8f, keepVisible: CharacterRequestIcon.WithinReach), Record.DisplayName);
    }

    private void OnLoaded(SceneObject? made)
    {
        // ends the lock that was set while the dialogue was loading; the running dialogue sets the game state itself
        using var ends = _loading;
        _loading = null;
        if (made?.Get<ZeltFlowchart>() is not { } story) return;
        if (CharacterRequest.request != this)
        {
            TemplateReference.Release(made);
            return;
        }
        SpawnedFlowchart = made;
        story.GetVariable<SceneObject?>("actor")?.Value = CharacterRequest.Owner;
        if (story.GetVariable<List<ZeltCharacter>>("characters") is { } speakers)
            speakers.Value = Record.CharacterData()?.TarnelCharacter is { } speaker ? [speaker] : [];
        if (story.GetVariable<FlowchartEventHandler>(FlowchartEventHandler.Key) is { } events)
            events.Value.OnEventReceived += OnFlowchartEventReceived;
        story.ExecuteBlock("Init");
    }

    /// <summary>Starts the placement of the construction site on a free plot. If there is none, the window for buying land opens.</summary>
    private void OfferSite()
    {
        if (EssentialTaskData?.constructionBuilding is not { } site)
        {
            Log.Error("ConstructionBuildingData is null for EssentialTaskData");
            return;
        }
        if (Builder.GetAvailableCoordsForContent(site.Size, site.ContentMask) is { } free)
            Builder.Begin(site, Dice.Pick(PlotsInSight.SortBySight(free, site)), price: 0);
        else
        {
            Log.Info("No available coords");
            // This window explains to the player that there is no free plot.
            if (GridAreas_StateController.Instance.GetNextAreaToUnlock() != null)
                MenuController.Instance.ShowWindow(WindowIDs.EXPAND_FOREST_WINDOW_ID, hideOtherWindows: true);
        }
    }

    private void Release()
    {
        if (SpawnedFlowchart.Alive()) TemplateReference.Release(SpawnedFlowchart);
        SpawnedFlowchart = null;
    }
}
