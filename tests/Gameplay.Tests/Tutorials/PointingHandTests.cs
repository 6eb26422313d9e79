/*
 * Checks which pointing hand is visible when several want to be, and that the moving hand of a
 * building keeps pointing at it. Hand spawns an active hand on a canvas of its own, and AssertSeen
 * runs the game briefly before it compares the images, as the choice isn't expected to be
 * immediate.
 */
namespace Fernhallow.Tests;

public sealed class PointingHandTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Only_one_hand_is_shown_and_tutorials_come_before_wishes()
    {
        // The hands are spawned in this order on canvases with the same number. The window's hand
        // comes later and wins over the tutorial's, while the wish loses to both.
        var (tutorial, window, wish) = (Hand(), Hand(), Hand(isLowPriority: true));
        AssertSeen(window, tutorial, wish);
        window.Parent!.Get<Canvas>()!.Enabled = false; // hides the canvas, as a closed window does
        AssertSeen(tutorial, wish);
        tutorial.Active = false;
        AssertSeen(wish);
        // A wish stays hidden during placing even without a rival, and returns when the state is
        // left at the end of the block.
        using (GameStates.Enter(GameState.Placing, wish.Get<PointingHand>()!))
        {
            _game.Run(0.1f);
            Assert.False(wish.Get<Image>()!.Enabled);
        }
        AssertSeen(wish);
    }

    [Theory]
    [InlineData(BuildingIds.ClothesStore)]
    [InlineData(BuildingIds.NoticeBoard)]
    [InlineData(BuildingIds.ToolShed)]
    public void The_fingertip_of_the_moving_hand_always_stays_on_its_building(string id)
    {
        GameSetup.Register();
        var house = BuildingTemplate.Compose((BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!);
        _game.Spawn(new SceneObject("meadow") { Children = { house } });
        var building = house.Get<BuildingObject>()!;
        _game.Step();
        building.EnableHandTutorial(true);
        for (var i = 0; i < 30; i++)
        {
            _game.Step();
            var (hand, half) = (building.HandTutorial!.Transform, building.HandTutorial.Transform.Bounds.Size / 2);
            // The fingertip is the corner at minus X and plus Y of the image. For a hand of 90 by
            // 90 it lies (-45, 45) from the centre, and the matrix then carries it into the world
            // with the current movement.
            var tip = Vector2.Transform(hand.Bounds.Center + new Vector2(-half.X, half.Y), hand.LocalToWorld);
            Assert.True(building.buildingCollider!.Contains(tip));
        }
    }

    private SceneObject Hand(bool isLowPriority = false)
    {
        var hand = PointingHand.At(RectLayout.Center(90, 90), isLowPriority);
        _game.Spawn(Ui.Canvas("canvas", 0, hand));
        hand.Active = true;
        return hand;
    }

    private void AssertSeen(SceneObject seen, params SceneObject[] others)
    {
        _game.Run(0.1f);
        Assert.True(seen.Get<Image>()!.Enabled);
        Assert.All(others, static h => Assert.False(h.Get<Image>()!.Enabled));
    }
}
