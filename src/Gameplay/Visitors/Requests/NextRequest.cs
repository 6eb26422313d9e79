namespace Fernhallow;

/// <summary>
/// Chooses what a neighbour does next: ask for a building that unlocks a feature, have a small wish, or work. It also restores the
/// neighbour's task after a restart.
/// </summary>
internal static class NextRequest
{
    /// <summary>
    /// Returns a wish if one is due, or else a pause after which the neighbour looks for work. While the player is away, there are no new
    /// wishes.
    /// </summary>
    internal static ISnuvelRequest Choose(CharacterRequest neighbour)
    {
        neighbour.State = CharacterState.OnCooldown;
        return LargeWish(neighbour) ?? new RequestOnCooldown();
    }

    /// <summary>
    /// Returns the task with which a neighbour continues after a restart. A walk counts as finished; work and rest begin again.
    /// </summary>
    internal static ISnuvelRequest? Restore(CharacterRequest neighbour)
    {
        var state = neighbour.State;
        switch (state)
        {
            case CharacterState.None:
                return new RequestNone();
            case CharacterState.DoingRequest or CharacterState.ClaimCoin or CharacterState.Resting or CharacterState.GoingToRequest:
                if (neighbour.TakeBuilding() is not { } building) break;
                var type = building.BuildingData.BuildingType;
                if (type == BuildingType.RestStation) return new RequestResting { IsResumed = state == CharacterState.Resting };
                if (type != BuildingType.TaskBuilding)
                {
                    Log.Error("Building type not handled: " + type);
                    break;
                }
                return state == CharacterState.ClaimCoin || state == CharacterState.DoingRequest && neighbour.CheckRequestTimeFinished()
                    ? new RequestClaimCoins() : new RequestDoing();
            case CharacterState.Photo:
                neighbour.MoveCharacterToRandomCoord(hasWish: true);
                return new RequestPhoto();
            case CharacterState.Pet:
                neighbour.MoveCharacterToRandomCoord(hasWish: true);
                return new RequestPet();
            case >= CharacterState.BuildClotheStore when EssentialTasksController.Instance.FindTask((EssentialTaskType)state) != null:
                neighbour.MoveCharacterToRandomCoord(hasWish: true);
                return new RequestBuildEssentialBuilding();
            case CharacterState.AskingRequest or CharacterState.OnCooldown or CharacterState.NeedsRest:
                break;
            default:
                neighbour.LogUnhandled();
                break;
        }
        neighbour.ForestCharacter.CurrentBuildingID = "";
        neighbour.State = CharacterState.OnCooldown;
        neighbour.MoveCharacterToRandomCoord();
        return new RequestOnCooldown();
    }

    internal static RequestBuildEssentialBuilding? Essential(CharacterRequest neighbour, EssentialTaskData task)
    {
        if (task.Type < EssentialTaskType.BuildClotheStore)
        {
            Log.Error("Essential Task Type not found: " + task.Type);
            return null;
        }
        neighbour.State = (CharacterState)task.Type;
        EssentialTasksController.Instance.TriggerEssentialTask(task);
        CharacterRequest.SendAnalytics("TriggerEssentialRequest", "essential_request_type", task.Id);
        return new RequestBuildEssentialBuilding();
    }

    /// <summary>Gives the neighbour a small wish: a photo, or to be petted.</summary>
    internal static ISnuvelRequest SmallWish(CharacterRequest neighbour)
    {
        var wishes = ExtraTasksController.Instance!;
        wishes.LastWisher = neighbour.CharacterID;
        var type = wishes.GiveExtraTask();
        neighbour.State = Enum.Parse<CharacterState>(type.ToString());
        CharacterRequest.SendAnalytics("StartExtraRequest", "extra_request_type", neighbour.State.ToString());
        return type == ExtraTaskType.Pet ? new RequestPet() : new RequestPhoto();
    }

    private static ISnuvelRequest? LargeWish(CharacterRequest neighbour)
    {
        if (neighbour.ForestCharacter.RemainingRequestsToDo <= 0 || CharacterRequest.IsPlayerAway) return null;
        var wishes = EssentialTasksController.Instance;
        if (wishes.GetNextEssentialTask() is { } task && wishes.CanTriggerEssentialTask(task))
        {
            var others = Others(neighbour);
            var speakers = SpeaksLittle(neighbour) ? others.FindAll(static n => !SpeaksLittle(n)) : [];
            // A neighbour that speaks little doesn't ask for the building. Instead, a more talkative neighbour is kept free to do so.
            if (speakers.Count > 0) FreeOne(speakers);
            else if (FreeOne(others)) return Essential(neighbour, task);
        }
        // A neighbour whose wish was just fulfilled doesn't get another one immediately.
        return neighbour.request is not (RequestPet or RequestPhoto or RequestBuildEssentialBuilding)
            && Others(neighbour).Exists(IsFree) && IsSmallOneDue(neighbour) ? SmallWish(neighbour) : null;
    }

    private static List<CharacterRequest> Others(CharacterRequest neighbour) =>
        CharactersManager.Instance!.CharactersInScene.FindAll(n => n != neighbour);

    /// <summary>
    /// Whether the neighbour is available for work. Neighbours with a wish wait for the player and don't work. So at least one neighbour
    /// without a wish is needed, or all work in the village would stop.
    /// </summary>
    private static bool IsFree(CharacterRequest neighbour) =>
        neighbour.State is >= CharacterState.AskingRequest and < CharacterState.Photo;

    /// <summary>
    /// Makes one of these neighbours give up its small wish if none of them is available for work. A wish that the player is fulfilling is
    /// never given up. Without this method, a small wish that the player ignores for days would also delay the buildings that unlock
    /// features.
    /// </summary>
    /// <returns>False if the player is fulfilling the only small wish that could be given up.</returns>
    private static bool FreeOne(List<CharacterRequest> neighbours)
    {
        var waiting = neighbours.FindAll(static n => n.request is RequestPet or RequestPhoto);
        if (waiting.Count == 0 || neighbours.Exists(IsFree)) return true;
        var patient = waiting.Find(static n => n.request is not SnuvelRequest { IsBeingFulfilled: true });
        patient?.ResetExtraRequest();
        return patient != null;
    }

    private static bool SpeaksLittle(CharacterRequest neighbour) => neighbour.ForestCharacter.CharacterData() is { SpeaksLittle: true };

    /// <summary>Whether the neighbour gets a small wish now. This is partly random.</summary>
    private static bool IsSmallOneDue(CharacterRequest neighbour) =>
        ExtraTasksController.Instance is { } wishes
        && !GameStates.Is(GameState.MainTutorial)
        && wishes.LastWisher != neighbour.CharacterID // otherwise the same neighbour could ask for every photo
        && wishes.IsExtraTaskAvailable() && Dice.Unit() < wishes.GetProbabilityForExtraRequest();
}
