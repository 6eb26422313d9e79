namespace Fernhallow.Tests;

public sealed class InterruptionTests
{
    /// <summary>A few examples of the interruptions that <c>bench interruptions</c> tests completely.</summary>
    [Theory]
    [InlineData("the first play", "the clock jumps an hour ahead", 40)]
    [InlineData("the first play", "put aside for two days", 70)]
    [InlineData("the lesson of " + BuildingIds.ClothesStore, "put aside for ten minutes", 4)]
    [InlineData("the lesson of " + BuildingIds.ToolShed, "the clock jumps an hour back", 6)]
    [InlineData("the guided purchase", "put aside for two days", 2)]
    [InlineData("the mine", "put aside for ten seconds", 1.5f)]
    [InlineData("the jar", "the clock jumps an hour back", 1)]
    [InlineData("the film of who rests", "put aside for ten minutes", 3)]
    [InlineData("the first meeting at tea.building", "put aside for two days", 1)]
    public void A_tutorial_or_feature_can_be_completed_after_an_interruption(string scene, string interruptionName, float seconds)
    {
        var interruption = Interruption.All.Single(i => i.Name == interruptionName);
        Assert.Equal((null, true), InterruptionTest.All.Single(s => s.Name == scene).Play(interruption, seconds));
    }
}
