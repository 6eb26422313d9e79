/*
 * Tries to find a rest station as soon as the request begins, and again with each ClickCharacter.
 * If there is one, the neighbour is held for it, gets a rest time and sets off; otherwise it is
 * let go and a cooldown is run.
 */
namespace Fernhallow;

/// <summary>It is tired and looks for a place to rest; now and again, until there is one.</summary>
public sealed class RequestNeedRest : SnuvelRequest
{
    public override void ClickCharacter()
    {
        if (Buildings.IsRestStationAvailable() && Buildings.GetAvailableRestStationForRequest() is { } station) SetRestBuilding(station);
        else
        {
            if (!Play.Is(PlayMode.Taught)) PassingHint.TellWhen(LacksPlace, "KnowsTired", "Hint_Tired", Record.ShownName);
            CharacterRequest.LetGo();
            CharacterRequest.Do(CharacterRequest.RequestCooldown(tutorialCooldown: false));
        }
    }

    private protected override void Enter()
    {
        CharacterRequest.State = CharacterState.NeedsRest;
        CharacterRequest.EnableCollider(false);
        CharacterRequest.TellUpdate();
        OnInitEvent?.Invoke();
        ClickCharacter();
    }

    /// <summary>
    /// Handed over as a delegate, so each call looks at the state and the seats anew.
    /// </summary>
    private bool LacksPlace() =>
        CharacterRequest.State == CharacterState.NeedsRest && Buildings.IsEverySeatTaken && RequestsManager.IsPlaceToRestSold;

    private void SetRestBuilding(ActivityBuilding station)
    {
        CharacterRequest.Hold(station);
        // Set before the walk is started, so this finish date counts from now and not from the
        // arrival.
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
