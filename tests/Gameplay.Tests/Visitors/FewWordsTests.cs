namespace Fernhallow.Tests;

public sealed class FewWordsTests() : SettledVillage(neighbours: 8)
{
    [Fact]
    public void Who_speaks_little_leaves_the_speech_about_a_new_building_to_somebody_else()
    {
        var (umber, moss) = (Neighbour("umber"), Neighbour("moss"));
        foreach (var neighbour in Neighbours.ToArray()) neighbour.Owner.Active = false; // nobody asks of its own accord
        var wishes = EssentialTasksController.Instance;
        Wait(() => wishes.GetNextEssentialTask() is { } task && wishes.CanTriggerEssentialTask(task), 900);
        Assert.False(IsAsking(umber));
        Assert.True(IsAsking(moss));

        static bool IsAsking(CharacterRequest neighbour)
        {
            neighbour.ForestCharacter.RemainingRequestsToDo = 5;
            neighbour.GetNewRequest();
            return neighbour.State >= CharacterState.BuildClotheStore;
        }
    }
}
