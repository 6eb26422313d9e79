namespace Fernhallow.Game.Tests;

/// <summary>Two neighbours, and somebody who only watches them.</summary>
public sealed class WatchedVillageTests() : SettledVillage(2, "bench.rest", "bench.rest")
{
    [Fact]
    public void A_young_village_works_and_earns_also_while_its_player_only_watches()
    {
        for (var part = 0; part < 4; part++)
        {
            var before = Money.Coins;
            Live(600);
            Assert.True(Money.Coins > before + 50, $"After {part * 10} minutes ten more have brought {Money.Coins - before} coins.");
        }
        Assert.Contains(Neighbours, static n => n.State >= Visitors.CharacterState.Photo); // and one of them has a wish all the same
    }
}
