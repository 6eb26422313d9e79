/*
 * Lets a building grow from three parts and compares the scale of each part, and the number of
 * finish events, at chosen moments.
 */
namespace Fernhallow.Tests;

public sealed class PlacingVillageTests : VillageGame
{
    [Fact]
    public void The_parts_of_a_building_appear_one_after_another_at_even_intervals()
    {
        var parts = Enumerable.Range(0, 3).Select(static i => new SceneObject("part " + i)).ToArray();
        var animation = new ChainedSpawnBuildingAnimation
        {
            _config = new(),
            _buildingElementsConfig = [
                .. parts.Select(static p => new BuildingElementSpawnConfig(p.Transform, false, SpawnParticleType.None))],
        };
        Game.Spawn(new SceneObject("Hut") { Components = { animation }, Children = { parts } });
        var ended = 0;
        animation.OnFinishedAnimation += () => ended++;
        animation.StartChainedSpawnAnimation();
        // The seconds add up to 0.48, 0.88, 1.38, 2.38 and 3.58. At 0.88 the first part is half
        // grown, and at 1.38 the second is, half a second later. The event comes again after the
        // parts are complete, so its count reaches 3.
        foreach (var (seconds, grown, expectedEnds) in (ReadOnlySpan<(float, float[], int)>)[(0.48f, [0, 0, 0], 0),
            (0.4f, [0.5f, 0, 0], 0), (0.5f, [1, 0.5f, 0], 0), (1f, [1, 1, 1], 1), (1.2f, [1, 1, 1], 3)])
        {
            Game.Run(seconds);
            Assert.All(parts.Zip(grown), static p => Assert.Equal(p.Second, p.First.Transform.Scale.X, 0.12f));
            Assert.Equal(expectedEnds, ended);
        }
    }
}
