namespace Fernhallow.Tests;

public sealed class InterruptionTests
{
    /// <summary>Some of the moments that <c>bench interruptions</c> tries.</summary>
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
    public void Nothing_keeps_a_lesson_from_its_end(string scene, string what, float after)
    {
        var interruption = Interruption.All.Single(i => i.Name == what);
        Assert.Equal((null, true), InterruptionTest.All.Single(s => s.Name == scene).Play(interruption, after));
    }
}
