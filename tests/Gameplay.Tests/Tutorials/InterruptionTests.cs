/*
 * Plays named scenes, interrupts each one after the given number of seconds and checks that it can
 * still be completed. The names select entries from the lists of InterruptionTest and
 * Interruption, which do the actual work.
 */
namespace Fernhallow.Tests;

public sealed class InterruptionTests
{
    /// <summary>A few examples of the interruptions that <c>bench interruptions</c> tests completely.</summary>
    [Theory]
    [InlineData("the first play", "the clock jumps an hour ahead", 40)]
    [InlineData("the first play", "minimised for two days", 70)]
    [InlineData("the tutorial of " + BuildingIds.ClothesStore, "minimised for ten minutes", 4)]
    [InlineData("the tutorial of " + BuildingIds.ToolShed, "the clock jumps an hour back", 6)]
    [InlineData("the guided purchase", "minimised for two days", 2)]
    [InlineData("the mine", "minimised for ten seconds", 1.5f)]
    [InlineData("the jar", "the clock jumps an hour back", 1)]
    [InlineData("the film for a resting neighbour", "minimised for ten minutes", 3)]
    [InlineData("the first meeting at tea.building", "minimised for two days", 1)]
    public void A_tutorial_or_feature_can_be_completed_after_an_interruption(string scene, string interruptionName, float seconds)
    {
        // Single throws if a name matches no entry or more than one, so a renamed scene or
        // interruption fails here instead of being skipped.
        var interruption = Interruption.All.Single(i => i.Name == interruptionName);
        Assert.Equal((null, true), InterruptionTest.All.Single(s => s.Name == scene).Play(interruption, seconds));
    }
}
