namespace Fernhallow.Tests;

public sealed class PointingHandTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void One_hand_at_a_time_is_seen_and_a_lesson_comes_before_a_wish()
    {
        var (lesson, window, wish) = (Hand(), Hand(), Hand(isLowPriority: true));
        AssertSeen(window, lesson, wish);
        window.Parent!.Get<Canvas>()!.Enabled = false; // a closed window
        AssertSeen(lesson, wish);
        lesson.Active = false;
        AssertSeen(wish);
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
    public void The_finger_of_a_lesson_never_leaves_its_house_while_the_hand_beats(string id)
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
