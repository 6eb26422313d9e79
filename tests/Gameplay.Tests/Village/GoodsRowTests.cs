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

    /// <summary>
    /// Two sales at the end of the row let the other cards glide by a whole card. A finger needs some time from the player's last look to the
    /// touch, and comes down where the card was at that look.
    /// </summary>
    /// <param name="count">Number of goods in the row.</param>
    [Theory]
    [InlineData(false, 5)]
    [InlineData(false, 8)]
    [InlineData(true, 5)]
    [InlineData(true, 8)]
    public void Quick_taps_on_gliding_goods_sell_the_cards_at_which_the_player_has_aimed(bool hasMouse, int count)
    {
        var sold = new List<ResourceBarObjectUI>();
        ResourceBarObjectUI.OnClickResource += sold.Add;
        for (var wait = 0.8f; wait < 1.5f; wait += 0.05f)
        {
            var cards = Fill(count);
            foreach (var card in cards.Take(2)) Tap(card.Owner.Transform.WorldPosition);
            Game.Run(wait);
            var (first, second) = (cards[^2].Owner.Transform.WorldPosition, cards[^3].Owner.Transform.WorldPosition);
            Game.Run(0.15f);
            sold.Clear();
            Tap(first);
            Game.Run(0.08f);
            Tap(second);
            Assert.Equal([cards[^2], cards[^3]], sold);
        }

        void Tap(Vector2 place)
        {
            if (hasMouse) Touches.Hover(place);
            Touches.Touch(0, TouchPhase.Pressed, place);
            Game.Run(0.05f);
            Touches.Touch(0, TouchPhase.Released, place);
        }
    }

    [Fact]
    public void A_swipe_over_gliding_goods_begins_with_the_card_at_which_the_player_has_aimed()
    {
        var cards = Fill(8);
        foreach (var card in cards.Take(2)) card.OnClick();
        Game.Run(1);
        var from = cards[4].Owner.Transform.WorldPosition;
        Game.Run(0.15f);
        Touches.Touch(0, TouchPhase.Pressed, from);
        for (var step = 1; step <= 10; step++)
        {
            Game.Step();
            Touches.Touch(0, TouchPhase.Moved, Vector2.Lerp(from, cards[3].Owner.Transform.WorldPosition, step / 10f));
        }
        Game.Run(0.3f);
        Assert.Equal([cards[2], cards[5], cards[6], cards[7]], Bar.Cards);
    }

    /// <param name="isSlow">Whether the finger presses the card before its sale, and is lifted long after it.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tap_that_comes_too_late_for_a_card_does_not_sell_the_card_beside_it(bool isSlow)
    {
        SaveManager.SetPersistentVariable("Tutorial", "KnowsHalfPrice", true);
        Game.Run(11); // for some seconds after a dialogue, all goods keep their price
        var cards = Fill(1);
        Game.Run(3);
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.RunUntil(() => cards[0]._HalfPriceObject.Active);
        var place = cards[0].Owner.Transform.WorldPosition;
        if (isSlow) Touches.Touch(0, TouchPhase.Pressed, place);
        Game.RunUntil(() => cards[0].Clicked);
        Game.Run(isSlow ? 0.5f : 0.1f);
        if (!isSlow) Touches.Touch(0, TouchPhase.Pressed, place);
        Touches.Touch(0, TouchPhase.Released, place);
        Assert.Single(Bar.Cards);
        Game.Run(0.6f);
        Game.Tap(place);
        Assert.Empty(Bar.Cards);
    }

    /// <summary>Sells the goods in the row, and lets new ones arrive.</summary>
    /// <returns>The new cards from left to right.</returns>
    private ResourceBarObjectUI[] Fill(int count)
    {
        foreach (var card in Bar.Cards.ToArray()) card.OnClick();
        Touches.Hover(Screen.Size / 2);
        Game.Run(2);
        for (var i = 0; i < count; i++)
            CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(3);
        return [.. Bar.Cards];
    }

    /// <summary>Returns the horizontal positions of all cards, in pixels.</summary>
    private static Dictionary<ResourceBarObjectUI, float> Find() =>
        Bar.Cards.ToDictionary(static c => c, static c => c.Owner.Transform.WorldPosition.X);
}
