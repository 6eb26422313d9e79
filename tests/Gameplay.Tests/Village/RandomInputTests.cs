namespace Fernhallow.Tests;

/// <summary>A small child has the mouse, in a village with everything there is.</summary>
public sealed class RandomInputTests() : SettledVillage(9, "clothes.store", "styles.store", "dailytasks.specialbuilding",
    "resources.upgrade", "bench.rest", "tent.rest")
{
    /// <summary>The game ends with every error that it has written into its log.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Nothing_breaks_whatever_is_pressed(int seed)
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Money.AddCoins(100_000);
        Money.AddGems(300);
        var chance = new Random(seed);
        for (var i = 0; i < 1000; i++)
        {
            if (chance.Next(400) == 0) Restart(killed: chance.Next(2) == 0, () => Game.Clock.Advance(TimeSpan.FromHours(chance.Next(30))));
            else Press(chance);
            Game.Run(chance.NextSingle() * 0.6f);
            Assert.True(Money.Coins >= 0 && Money.Gems >= 0);
        }
    }

    private void Press(Random chance)
    {
        var controls = Scenes.FindAll<Control>()
            .Where(static c => c.IsInteractable && c.Owner.ActiveInScene && c.Owner.GetAbove<Canvas>()?.Enabled == true).ToArray();
        if (chance.Next(12) == 0) Game.Press(Key.Escape);
        else if (controls.Length > 0 && chance.Next(2) == 0)
        {
            var place = controls[chance.Next(controls.Length)].Owner.Transform;
            Game.Tap(place.ToScreen(place.Bounds.Center));
        }
        else Game.Tap(new Vector2(chance.Next(1920), chance.Next(1080)));
    }
}
