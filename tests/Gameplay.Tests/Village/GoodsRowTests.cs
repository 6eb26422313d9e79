namespace Fernhallow.Tests;

/// <summary>Tests how the cards in the row of goods move.</summary>
public sealed class GoodsRowTests : VillageGame
{
    /// <summary>Greatest distance in pixels that a card may move in one frame. Half a card is 60 pixels wide.</summary>
    private const float LongestStep = 15;

    private static ResourceBarController Bar => Scenes.The<ResourceBarController>()!;

    /// <param name="pause">Seconds between two new goods. With short pauses, the row is soon full, and the oldest goods are sold.</param>
    [Theory]
    [InlineData(1.5f, 6)]
    [InlineData(2.2f, 16)]
    public void New_goods_land_where_their_card_appears_and_the_others_make_room_smoothly(float pause, int count)
    {
        SaveManager.SetPersistentVariable("Tutorial", "KnowsHalfPrice", true);
        Game.Run(11); // for some seconds after a dialogue, new goods don't replace the oldest ones
        var (wood, places, landings) = (BuildingDataOf("lumberjack.building").BuildingResourceData!, Find(), 0);
        for (var frame = 0; frame < count * pause * 60 + 120; frame++)
        {
            if (frame % (int)(pause * 60) == 0 && frame < count * pause * 60) CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
            var flying = Scenes.FindAll<ParticleUI>().Select(static p => p.Owner.Transform.WorldPosition).ToArray();
            Game.Step();
            var now = Find();
            foreach (var (card, x) in now)
            {
                if (places.TryGetValue(card, out var before)) Assert.InRange(MathF.Abs(x - before), 0, LongestStep);
                else
                {
                    landings++;
                    Assert.Contains(flying, p => Vector2.Distance(p, card.Owner.Transform.WorldPosition) < 30);
                    Assert.Equal(now.Values.Max(), x); // new goods always come to the right end
                }
            }
            places = now;
        }
        Assert.Equal(count, landings);
        var row = places.Values.Order().ToArray();
        Assert.All(row.Zip(row.Skip(1)), static pair => Assert.Equal(ResourceIcons.Size.X, pair.Second - pair.First, 0.5f));
    }

    [Fact]
    public void After_a_sale_the_other_goods_close_the_gap_smoothly_but_not_while_one_of_them_is_pressed()
    {
        for (var i = 0; i < 4; i++)
            CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(3);
        var cards = Bar.Cards.ToArray();
        cards[1].OnClick();
        var (before, places) = (Find(), Find());
        for (var frame = 0; frame < 66; frame++) Step(); // the gap has just begun to close
        var pressed = new Vector2(places[cards[3]], cards[3].Owner.Transform.WorldPosition.Y);
        Touches.Touch(0, TouchPhase.Pressed, pressed);
        Step();
        var held = Find();
        Game.Run(0.3f);
        Assert.Equal(held, Find());
        Assert.InRange(before[cards[3]] - held[cards[3]], 1, 59);
        Touches.Touch(0, TouchPhase.Released, pressed);
        Assert.True(cards[3].Clicked);
        places = Find();
        for (var frame = 0; frame < 150; frame++) Step();
        Assert.Equal(ResourceIcons.Size.X, places[cards[2]] - places[cards[0]], 0.5f);

        void Step()
        {
            Game.Step();
            var now = Find();
            Assert.All(now, c => Assert.InRange(MathF.Abs(c.Value - places[c.Key]), 0, LongestStep));
            places = now;
        }
    }

    /// <summary>Returns the horizontal positions of all cards, in pixels.</summary>
    private static Dictionary<ResourceBarObjectUI, float> Find() =>
        Bar.Cards.ToDictionary(static c => c, static c => c.Owner.Transform.WorldPosition.X);
}
