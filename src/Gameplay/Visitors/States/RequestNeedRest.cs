namespace Fernhallow;

/// <summary>It is tired and looks for a place to rest; now and again, until there is one.</summary>
public sealed class RequestNeedRest : SnuvelRequest
{
    private const string Known = "KnowsTired";
    private const string Hint = "Hint_Tired";

    private static bool IsTold => SaveManager.GetPersistentVariable("Tutorial", Known, false);

    /// <summary>Says it to whoever asks, as often as that is.</summary>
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
            // It asks again every few seconds, and goods come slowly meanwhile: the word about it waits for no hands.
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
