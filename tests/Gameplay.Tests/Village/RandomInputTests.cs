/*
 * Acts as a player who presses things without a plan, to find errors that no planned test looks
 * for. Each of the 1000 rounds restarts the game or makes one press, lets up to 0.6 seconds pass
 * and then checks that no currency is negative. The seed fixes the choices, so a failing run can
 * be repeated.
 */
namespace Fernhallow.Tests;

/// <summary>Presses random controls and places in a village with many buildings.</summary>
public sealed class RandomInputTests() : SettledVillage(9, "clothes.store", "styles.store", "dailytasks.specialbuilding",
    "resources.upgrade", "bench.rest", "tent.rest")
{
    /// <summary>An error in the log ends the test.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Random_input_causes_no_error_and_no_debts(int seed)
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData());
        Money.AddCoins(100_000);
        Money.AddGems(300);
        var random = new Random(seed);
        for (var i = 0; i < 1000; i++)
        {
            // One round in 400 restarts, so 1000 rounds have 2.5 restarts on average. The clock
            // jumps by 0 to 29 hours, which can also cross into another day.
            if (random.Next(400) == 0) Restart(killed: random.Next(2) == 0, () => Game.Clock.Advance(TimeSpan.FromHours(random.Next(30))));
            else Press(random);
            Game.Run(random.NextSingle() * 0.6f);
            Assert.True(Money.Coins >= 0 && Money.Gems >= 0);
        }
    }

    private void Press(Random random)
    {
        // The list is made anew for each press, as the previous one may have opened or closed a
        // window.
        var controls = Scenes.FindAll<Control>()
            .Where(static c => c.IsInteractable && c.Owner.ActiveInScene && c.Owner.GetAbove<Canvas>()?.Enabled == true).ToArray();
        // One press in 12 is Escape. The others are split evenly between controls and random
        // points, unless there are no controls.
        if (random.Next(12) == 0) Game.Press(Key.Escape);
        else if (controls.Length > 0 && random.Next(2) == 0)
        {
            var place = controls[random.Next(controls.Length)].Owner.Transform;
            Game.Tap(place.ToScreen(place.Bounds.Center));
        }
        else Game.Tap(new Vector2(random.Next(1920), random.Next(1080)));
    }
}
