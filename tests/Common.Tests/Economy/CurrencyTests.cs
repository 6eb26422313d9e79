/*
 * Checks the balances in CurrencyData, the prices reserved in its queue and the CurrencyUI counter
 * that displays the coins. The data object comes from CurrencyManager.Instance, and the
 * constructor sets both balances to 0 before a test uses it. The tests compare the recorded update
 * events, or run the game long enough for the counter's animation to end and then read its label.
 */
namespace Fernhallow.Tests;

public sealed class CurrencyTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly List<string> _events = [];
    private readonly CurrencyData _money;

    public CurrencyTests()
    {
        GameSetup.RegisterContent();
        _money = CurrencyManager.Instance.CurrencyData;
        _money.Coins = _money.Gems = 0;
        _money.OnCoinsUpdated += coins => _events.Add($"coins {coins}");
        _money.OnGemsUpdated += gems => _events.Add($"gems {gems}");
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_balance_stays_between_0_and_the_largest_integer()
    {
        // 0 + 30 is 30, 30 - 50 stops at 0, and adding 10 to the largest integer leaves it there
        // instead of overflowing. The last call reports the balance although it didn't change.
        _money.AddCoins(30);
        _money.AddCoins(-50);
        _money.AddCoins(int.MaxValue);
        _money.AddCoins(10);
        Assert.Equal(["coins 30", "coins 0", $"coins {int.MaxValue}", $"coins {int.MaxValue}"], _events);

        _game.Expect("Coins can't be negative");
        CurrencyManager.Instance.SpendCoins(-5);
        Assert.Equal(4, _events.Count);
    }

    [Fact]
    public void A_reserved_price_is_paid_when_the_purchase_is_confirmed_but_not_after_a_cancel()
    {
        // Setting Coins directly raises no event, as the list at the end shows. Two reservations
        // of -100 add up, so confirming them turns 500 into 300. After the cancel nothing is left
        // to pay, yet confirming reports both balances again.
        _money.Coins = 500;
        _money.SetPriceCoinsInQueue(-100);
        _money.SetPriceCoinsInQueue(-100);
        Assert.Equal(500, _money.Coins);
        _money.ConsumePriceInQueue();
        _money.SetPriceCoinsInQueue(-100);
        _money.CancelPriceInQueue();
        _money.ConsumePriceInQueue();
        Assert.Equal(["coins 300", "gems 0", "coins 300", "gems 0"], _events);
    }

    [Fact]
    public void A_counter_falls_at_once_and_rises_when_the_flying_coins_land()
    {
        _money.Coins = 500;
        var label = new Label();
        _game.Spawn(new SceneObject("counter") { Components = { new CurrencyUI { Id = "here", coinsText = label } } });
        Assert.Equal("500", label.Text);

        _money.AddCoins(-100);
        _game.Run(1.5f);
        Assert.Equal("400", label.Text);

        // Five particles share 50 coins, 10 each. Two landings move the counter from 400 to 420
        // and the other three to 450, also when they arrive at another target than "here".
        _money.AddCoins(50);
        for (var i = 0; i < 5; i++) _money.CoinParticleSpawned();
        _game.Run(1.5f);
        Assert.Equal("400", label.Text);
        _money.CoinParticleArrived("here");
        _money.CoinParticleArrived("here");
        _game.Run(1.5f);
        Assert.Equal("420", label.Text);
        for (var i = 0; i < 3; i++) _money.CoinParticleArrived("elsewhere");
        _game.Run(1.5f);
        Assert.Equal("450", label.Text);

        _money.AddCoins(int.MaxValue); // these coins don't fly, so the counter only includes them when the next flying coin lands
        _game.Run(1.5f);
        Assert.Equal("450", label.Text);
        _money.CoinParticleArrived("elsewhere");
        // The balance was capped at the largest integer, so spending one coin ends one below it.
        _money.AddCoins(-1);
        _game.Run(6);
        Assert.Equal(Numbers.Format(int.MaxValue - 1), label.Text);
    }

    [Fact]
    public void A_reactivated_counter_shows_coins_that_landed_while_it_was_inactive()
    {
        var label = new Label();
        var counter = _game.Spawn(new SceneObject("counter") { Components = { new CurrencyUI { coinsText = label } } });
        counter.Active = false;
        _money.AddCoins(50);
        counter.Active = true;
        _game.Run(1.5f);
        Assert.Equal("0", label.Text); // the coins are still flying
        counter.Active = false;
        // No particle was announced as spawned in this test, so a single landing releases all 50
        // coins. The counter is inactive at that moment and has to catch up when it is activated.
        _money.CoinParticleArrived("elsewhere");
        counter.Active = true;
        _game.Run(1.5f);
        Assert.Equal("50", label.Text);
    }
}
