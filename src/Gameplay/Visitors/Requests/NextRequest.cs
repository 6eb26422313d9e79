namespace Fernhallow;

/// <summary>What a neighbour does next: one of the large wishes, a small one, or work; and how it goes on after a start.</summary>
internal static class NextRequest
{
    /// <summary>A wish, if one is due. Without one it looks for work after a pause.</summary>
    internal static ISnuvelRequest Choose(CharacterRequest neighbour)
    {
        neighbour.State = CharacterState.OnCooldown;
        return LargeWish(neighbour) ?? new RequestOnCooldown();
    }

    /// <summary>How it goes on after a start. A walk is over by then; work and rest begin anew. Null leaves it without anything.</summary>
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
                if (type == BuildingType.RestStation) return new RequestResting { GoesOn = state == CharacterState.Resting };
                if (type != BuildingType.TaskBuilding)
                {
                    Log.Error("Building type not handled: " + type);
                    break;
                }
                return state == CharacterState.ClaimCoin || state == CharacterState.DoingRequest && neighbour.CheckRequestTimeFinished()
                    ? new RequestClaimCoins() : new RequestDoing();
            case CharacterState.Photo:
                neighbour.MoveCharacterToRandomCoord();
                return new RequestPhoto();
            case CharacterState.Pet:
                neighbour.MoveCharacterToRandomCoord();
                return new RequestPet();
            case >= CharacterState.BuildClotheStore when EssentialTasksController.Instance.FindTask((EssentialTaskType)state) != null:
                neighbour.MoveCharacterToRandomCoord();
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

    /// <summary>A picture, or a stroke.</summary>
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
        if (neighbour.ForestCharacter.RemainingRequestsToDo <= 0) return null;
        var wishes = EssentialTasksController.Instance;
        if (wishes.GetNextEssentialTask() is { } task && wishes.CanTriggerEssentialTask(task))
        {
            var others = Others(neighbour);
            var speakers = SpeaksLittle(neighbour) ? others.FindAll(static n => !SpeaksLittle(n)) : [];
            if (speakers.Count > 0) FreeOne(speakers); // it leaves the speech to them
            else if (FreeOne(others)) return Essential(neighbour, task);
        }
        // Whoever has just got a wish says thank you first.
        return neighbour.request is not (RequestPet or RequestPhoto or RequestBuildEssentialBuilding)
            && Others(neighbour).Exists(IsFree) && IsSmallOneDue(neighbour) ? SmallWish(neighbour) : null;
    }

    private static List<CharacterRequest> Others(CharacterRequest neighbour) =>
        CharactersManager.Instance!.CharactersInScene.FindAll(n => n != neighbour);

    /// <summary>Whoever has a wish waits for the player. Somebody else must go on working meanwhile, or the village stands still.</summary>
    private static bool IsFree(CharacterRequest neighbour) =>
        neighbour.State is >= CharacterState.AskingRequest and < CharacterState.Photo;

    /// <summary>
    /// A small wish may be left waiting for days, and must not keep a large one away so long: who has it gives way when nobody else is
    /// free, but not while the player is busy with it.
    /// </summary>
    private static bool FreeOne(List<CharacterRequest> neighbours)
    {
        var waiting = neighbours.FindAll(static n => n.request is RequestPet or RequestPhoto);
        if (waiting.Count == 0 || neighbours.Exists(IsFree)) return true;
        var patient = waiting.Find(static n => n.request is not SnuvelRequest { IsBeingFulfilled: true });
        patient?.ResetExtraRequest();
        return patient != null;
    }

    private static bool SpeaksLittle(CharacterRequest neighbour) => neighbour.ForestCharacter.CharacterData() is { SpeaksLittle: true };

    /// <summary>Now and then, when none of the large ones is due.</summary>
    private static bool IsSmallOneDue(CharacterRequest neighbour) =>
        ExtraTasksController.Instance is { } wishes
        && !GameStates.Is(GameState.MainTutorial)
        && wishes.LastWisher != neighbour.CharacterID // or it would always be the same picture
        && wishes.IsExtraTaskAvailable() && Dice.Unit() < wishes.GetProbabilityForExtraRequest();
}
