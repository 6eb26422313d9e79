namespace Fernhallow;

/// <summary>Request in which a tired neighbour looks for a rest station. It tries again after a pause until there is a free one.</summary>
public sealed class RequestNeedRest : SnuvelRequest
{
    private const string Known = "KnowsTired";
    private const string Hint = "Hint_Tired";

    private static bool IsTold => SaveManager.GetPersistentVariable("Tutorial", Known, false);

    /// <summary>Tells the player why this neighbour can't rest, even if the hint was shown before.</summary>
    internal static void ShowHintAgain(string name)
    {
        var (known, words) = RequestsManager.IsPlaceToRestSold ? (Known, Hint) : ("KnowsNoSeat", "Hint_NoSeat");
        if (PassingHint.CanBeRead) PassingHint.Mention(known, words, words, static () => { }, name);
    }

    public override void ClickCharacter()
    {
        if (Buildings.IsRestStationAvailable() && Buildings.GetAvailableRestStationForRequest() is { } station) SetRestBuilding(station);
        else
        {
            // This hint is shown even if the player is busy, because the tired neighbour can't produce anything until there is a free seat.
            if (CharacterRequest.LacksSeat && !IsTold && RequestsManager.IsPlaceToRestSold) ShowHintAgain(Record.DisplayName);
            CharacterRequest.ReleaseBuilding();
            CharacterRequest.RunSteps(CharacterRequest.RequestCooldown(tutorialCooldown: false));
        }
    }

    private protected override void Enter()
    {
        CharacterRequest.State = CharacterState.NeedsRest;
        CharacterRequest.EnableCollider(false);
        CharacterRequest.RaiseUpdate();
        OnInitEvent?.Invoke();
        ClickCharacter();
    }

    private void SetRestBuilding(ActivityBuilding station)
    {
        CharacterRequest.HoldBuilding(station);
        SetRestTimer();
        CharacterRequest.GoToRequest();
    }

    private void SetRestTimer()
    {
        var delay = CharactersManager.Instance!.TiredDelay;
        Record.TaskTime = Dice.Float(delay.X, delay.Y);
        Record.FinishTaskDate = NumberText.Of(NTimeManager.CurrentTime.AddSeconds(Record.TaskTime));
    }
}
