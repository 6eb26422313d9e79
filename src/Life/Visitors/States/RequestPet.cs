/*
 * Counts strokes until the number drawn up in Enter is reached, then pays coins, stops taking taps
 * and asks for a new request.
 */
namespace Fernhallow;

/// <summary>It would like to be stroked, a few times.</summary>
public sealed class RequestPet : SnuvelRequest
{
    private int _TimesPet;
    private int _NeededTimesToPet;

    public override void ClickCharacter()
    {
        var (wishes, looks) = (ExtraTasksController.Instance!, CharacterRequest.AnimatorController);
        CharacterRequest.TriggerPetEvent(_TimesPet, _NeededTimesToPet);
        looks?.PlayTapHappyAnimation(true);
        // With 3 needed, the first two taps end here and the third pays; listeners hear 0, 1 and 2
        // of 3, then 3 of 3.
        if (++_TimesPet < _NeededTimesToPet) return;
        CharacterRequest.TriggerPetEvent(_TimesPet, _NeededTimesToPet);
        looks?.PlayHappyTapFinishAnimation(true);
        CharacterRequest.GiveCoinsRewards(wishes.GetCoinsForExtraTask());
        CharacterRequest.EnableCollider(false);
        CharacterRequest.GetNewRequest();
        wishes.StartExtraTask(ExtraTaskType.Pet);
    }

    private protected override void Enter()
    {
        _NeededTimesToPet = ExtraTasksController.Instance?.GetNeededPetTimes() ?? 1;
        CharacterRequest.EnableCollider(true);
        CharacterRequest.TellUpdate();
        CharacterRequest.AnimatorController?.PlaySadAnimation(true);
    }
}
