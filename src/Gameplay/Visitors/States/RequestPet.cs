/*
 * Counts taps on a neighbour and, at the number set in Enter, pays coins, asks for a new request
 * and starts this wish's cooldown.
 */
namespace Fernhallow;

/// <summary>Wish of a neighbour to be petted a few times.</summary>
public sealed class RequestPet : SnuvelRequest
{
    /// <summary>Seconds after the last tap, in which the wish still counts as being fulfilled.</summary>
    private const float SecondsBetweenStrokes = 10;

    private int _TimesPet;
    private int _NeededTimesToPet;
    /// <summary>
    /// Infinitely long ago, so the wish doesn't count as being fulfilled before the first tap.
    /// </summary>
    private double _strokedAt = double.NegativeInfinity;

    internal override bool IsBeingFulfilled => Time.RealSeconds - _strokedAt < SecondsBetweenStrokes;

    public override void ClickCharacter()
    {
        var (wishes, looks) = (ExtraTasksController.Instance!, CharacterRequest.AnimatorController);
        _strokedAt = Time.RealSeconds;
        CharacterRequest.TriggerPetEvent(_TimesPet, _NeededTimesToPet);
        looks?.PlayTapHappyAnimation(true);
        // With 3 needed, the event above reports 0, 1 and 2; the third tap continues and also
        // reports 3.
        if (++_TimesPet < _NeededTimesToPet) return;
        CharacterRequest.TriggerPetEvent(_TimesPet, _NeededTimesToPet);
        looks?.PlayHappyTapFinishAnimation(true);
        CharacterRequest.GiveCoinsRewards(wishes.GetCoinsForExtraTask());
        // Comes before the new request, whose Enter may switch taps on again.
        CharacterRequest.EnableCollider(false);
        CharacterRequest.GetNewRequest();
        // The wish stays taken until this cooldown ends, so GiveExtraTask can't pick it earlier.
        wishes.StartExtraTask(ExtraTaskType.Pet);
    }

    private protected override void Enter()
    {
        _NeededTimesToPet = ExtraTasksController.Instance?.GetNeededPetTimes() ?? 1;
        CharacterRequest.EnableCollider(true);
        CharacterRequest.RaiseUpdate();
        CharacterRequest.AnimatorController?.PlaySadAnimation(true);
    }
}
