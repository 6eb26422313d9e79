/*
 * Checks that of two neighbours in the same situation, with a wish that the village can fulfil,
 * just the talkative one asks for a building.
 */
namespace Fernhallow.Tests;

public sealed class FewWordsTests() : SettledVillage(neighbours: 8)
{
    [Fact]
    public void Neighbours_who_speak_little_do_not_ask_for_new_buildings()
    {
        var (umber, moss) = (Neighbour("umber"), Neighbour("moss"));
        // inactive neighbours ask only when the test calls GetNewRequest()
        foreach (var neighbour in Neighbours.ToArray()) neighbour.Owner.Active = false;
        var wishes = EssentialTasksController.Instance;
        // Without an available wish neither of them would ask, and the test would prove nothing.
        Wait(() => wishes.GetNextEssentialTask() is { } task && wishes.CanTriggerEssentialTask(task), 900);
        Assert.False(IsAsking(umber));
        Assert.True(IsAsking(moss));

        static bool IsAsking(CharacterRequest neighbour)
        {
            // With requests left, GetNewRequest doesn't send the neighbour to rest.
            neighbour.ForestCharacter.RemainingRequestsToDo = 5;
            neighbour.GetNewRequest();
            // Relies on the order of the enum: BuildClotheStore and the states after it count as
            // asking.
            return neighbour.State >= CharacterState.BuildClotheStore;
        }
    }
}
