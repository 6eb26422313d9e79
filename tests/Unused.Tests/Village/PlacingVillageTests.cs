namespace Fernhallow.Tests;

public sealed class PlacingVillageTests : VillageGame
{
    [Fact]
    public void Parts_start_at_even_shares_of_the_time_and_each_tells_its_end()
    {
        var parts = Enumerable.Range(0, 3).Select(static i => new SceneObject("part " + i)).ToArray();
        var growth = new ChainedSpawnBuildingAnimation
        {
            _config = new(),
            _buildingElementsConfig = [
                .. parts.Select(static p => new BuildingElementSpawnConfig(p.Transform, false, SpawnParticleType.None))],
        };
        Game.Spawn(new SceneObject("Hut") { Components = { growth }, Children = { parts } });
        var ended = 0;
        growth.OnFinishedAnimation += () => ended++;
        growth.StartChainedSpawnAnimation();
        foreach (var (seconds, grown, told) in (ReadOnlySpan<(float, float[], int)>)[(0.48f, [0, 0, 0], 0),
            (0.4f, [0.5f, 0, 0], 0), (0.5f, [1, 0.5f, 0], 0), (1f, [1, 1, 1], 1), (1.2f, [1, 1, 1], 3)])
        {
            Game.Run(seconds);
            Assert.All(parts.Zip(grown), static p => Assert.Equal(p.Second, p.First.Transform.Scale.X, 0.12f));
            Assert.Equal(told, ended);
        }
    }
}
