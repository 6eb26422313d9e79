/*
 * Checks that a flying sprite ends at the counter of its own currency. The callback measures the
 * distance on arrival, while the particle still exists, and the test judges it afterwards.
 */
namespace Fernhallow.Tests;

public sealed class CurvedFlightTests : VillageGame
{
    [Theory]
    [InlineData(eParticleTarget.coins, "InGameCoins")]
    [InlineData(eParticleTarget.gems, "InGameGems")]
    public void Sprites_fly_in_a_curve_to_the_counter_of_their_currency(eParticleTarget target, string counter)
    {
        var controller = Game.Spawn(ParticleController.Compose()).Get<ParticleController>()!;
        Game.Run(3);
        // If the callback never runs, NaN remains and fails the range check, which 0 would pass.
        var distance = float.NaN;
        controller.SpawnParticle(new Vector2(960, 300), Sprites.Get("icon-gem"), target, () =>
        {
            var particle = controller.Owner.GetBelow<CurvedAnimation>()[0].Owner.Transform.WorldPosition;
            distance = Vector2.Distance(particle, ParticleUISpot.GetSpotById(counter).Owner.Transform.WorldPosition);
        });
        Game.Run(0.2f);
        Game.SaveScreenshot($"Curved-{target}");
        Game.Run(2);
        Assert.InRange(distance, 0, 140); // less than the distance between two counters, so the sprite has reached the right one
    }
}
