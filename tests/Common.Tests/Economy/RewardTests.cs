/*
 * Gives rewards in a small scene and checks that the player owns them at once while the display
 * follows later. The scene has a camera, a bush as the source, a HUD with the counter and its
 * target spot, and a canvas on which the particles fly. Rewards.Give changes the balance or calls
 * the item's callback immediately, and running the game lets the particles land and the counter
 * rise.
 */
namespace Fernhallow.Tests;

public sealed class RewardTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly Label _counter = new();
    private readonly SceneObject _hud;
    private readonly SceneObject _bush = new("Bush") { Position = new Vector2(1, 2) };
    private readonly SceneObject _flying = new("Flying") { Components = { new Canvas() } };

    public RewardTests()
    {
        GameSetup.RegisterContent();
        CurrencyManager.Data.Coins = 100;
        _game.Spawn(new SceneObject("Camera") { Components = { new Camera() } });
        _game.Spawn(_bush);
        // The counter and the spot share the id "InGameCoins": coins fly to the spot, and the
        // counter shows their arrival.
        _hud = _game.Spawn(new SceneObject("HUD")
        {
            Components = { new Canvas(), new CurrencyUI { Id = "InGameCoins", coinsText = _counter } },
            Children = { new SceneObject("Spot") { Rect = RectLayout.At(0, 1, 10, 10),
                Components = { new ParticleUISpot { Id = "InGameCoins" } } } },
        });
        Template Piece(string name) =>
            new(name, () => new SceneObject(name) { Rect = RectLayout.Center(64, 64), Components = { new Image(), new ParticleUI() } });
        _flying.Components.Add(new ParticlesUIManager
        {
            prefabsDictionary = { ["CoinParticle"] = Piece("Coin"),
            ["ThingParticle"] = Piece("Thing") }
        });
        _game.Spawn(_flying);
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Coins_are_added_at_once_and_the_counter_rises_when_they_land()
    {
        Rewards.Give(Reward.Coins(12), from: _bush);
        Assert.Equal(112, CurrencyManager.Data.Coins);
        // The bush stands in the world but the coins fly on a canvas, so its position has to pass
        // through the camera first.
        Assert.True(Vector2.Distance(_flying.Children[0].Transform.WorldPosition,
            Camera.Main!.ToScreen(_bush.Transform.WorldPosition)) < 1);
        // All six particles are in the air after 0.8 seconds, and the counter still shows the old
        // 100.
        _game.Run(0.8f);
        Assert.Equal((6, "100"), (_flying.Children.Count, _counter.Text));
        _game.Run(2);
        Assert.Equal("112", _counter.Text);
    }

    [Fact]
    public void The_counter_is_also_updated_when_no_coins_can_fly()
    {
        // Without a source, or with a target id that no spot has, nothing can fly. The counter
        // must then rise without waiting for a landing.
        Rewards.Give(Reward.Coins(5), from: null);
        _game.Run(1);
        Assert.Equal("105", _counter.Text);

        Rewards.Give(Reward.Coins(5), from: _bush, to: "A window that is closed");
        _game.Run(1);
        Assert.Equal("110", _counter.Text);

        Rewards.Give(Reward.Coins(5), from: _bush);
        _hud.Active = false; // the HUD is closed while the coins fly
        _game.Run(3);
        _hud.Active = true;
        _game.Run(1);
        Assert.Equal("115", _counter.Text);
    }

    [Fact]
    public void The_player_gets_an_item_at_once_although_its_sprite_is_still_flying()
    {
        var (received, hat) = (0, new Sprite { Name = "hat" });
        // The callback counts its calls: once at the start, and still once after the sprite has
        // landed. The coins stay at 100, although the item flies to the coin spot.
        Rewards.Give(Reward.Item(hat, "InGameCoins", () => received++), from: _bush);
        Assert.Equal(1, received);
        Assert.Same(hat, Assert.Single(_flying.Children).Get<Image>()!.Sprite);
        _game.Run(2);
        Assert.Equal((1, 100), (received, CurrencyManager.Data.Coins));
    }
}
