namespace Fernhallow.Tests;

/// <summary>The first two neighbours.</summary>
public sealed class YoungVillageTests() : SettledVillage(2, "bench.rest", "bench.rest")
{
    [Fact]
    public void It_works_and_earns_also_while_its_player_only_watches()
    {
        for (var part = 0; part < 4; part++)
        {
            var before = Money.Coins;
            Live(600);
            Assert.True(Money.Coins > before + 50, $"After {part * 10} minutes ten more have brought {Money.Coins - before} coins.");
        }
        Assert.Contains(Neighbours, static n => n.State >= CharacterState.Photo); // and one of them has a wish all the same
    }

    [Theory]
    [InlineData(CharacterState.Pet)]
    [InlineData(CharacterState.Photo)]
    public void A_small_wish_that_nobody_fulfils_gives_way_to_a_large_one(CharacterState small)
    {
        var (waiting, other) = (Neighbours[0], Neighbours[1]);
        waiting.State = small;
        waiting.Begin(small == CharacterState.Pet ? new RequestPet() : new RequestPhoto());
        if (small == CharacterState.Photo)
        {
            ScreenshotUI.SetPhotoMode(true); // the player looks for the best place
            Live(300);
            Assert.Equal((small, false), (waiting.State, IsAsking(other)));
            ScreenshotUI.SetPhotoMode(false);
        }
        else waiting.OnRequestClick(); // once, and no more
        Live(300);
        Assert.True(IsAsking(other) && waiting.State < CharacterState.Photo, $"{waiting.State} and {other.State}");
        Assert.NotEqual(true, waiting.Owner.Get<CharacterRequestIcon>()!.Icons?.Heart.ActiveInScene);
        Live(600); // and that one goes on working
        Assert.True(waiting.State < CharacterState.Photo);
    }

    [Fact]
    public void Whoever_looks_long_at_a_picture_is_thanked_for_it_all_the_same()
    {
        var wishing = Neighbours[0];
        wishing.State = CharacterState.Photo;
        wishing.Begin(new RequestPhoto());
        wishing.OnRequestClick();
        Game.Run(1);
        Scenes.Find<ScreenshotUI>()!.TakeFrameScreenshot();
        Game.RunUntil(static () => Menu.IsWindowShowing(WindowIDs.SHARE_PREVIEW_WINDOW_ID), 5);
        Live(300); // a large wish is due by now
        Assert.Equal((CharacterState.Photo, false), (wishing.State, RequestPhoto.IsKnown));
        var before = Money.Coins;
        Menu.GoBack();
        Assert.Equal((before + ExtraTasksController.Instance!.GetCoinsForExtraTask(), true), (Money.Coins, RequestPhoto.IsKnown));
    }

    [Fact]
    public void Who_lives_alone_may_ask_for_a_building()
    {
        Restart(before: static () =>
        {
            SavedVillage.Write(1, "bench.rest", "bench.rest", "bench.rest");
        });
        Live(300);
        Assert.True(IsAsking(Assert.Single(Neighbours)));
    }

    private static bool IsAsking(CharacterRequest neighbour) => neighbour.State >= CharacterState.BuildClotheStore;

    [Fact]
    public void Nobody_is_sent_to_stand_in_a_gap_behind_two_houses()
    {
        PlaceBuilding("tailor.building", new Vector3Int(3, 0));
        PlaceBuilding("dairy.building", new Vector3Int(4, -1));
        var houses = MainScene.PlacedBuildings.SelectMany(static b => b.Owner.GetBelow<SpriteRenderer>()).ToArray();
        for (var i = 0; i < 200; i++)
        {
            var cell = StandingPlaces.Anywhere()!.Value;
            var feet = IsoGrid.Center(cell.x, cell.y);
            foreach (var arm in (float[])[-0.15f, 0.15f])
            {
                Assert.DoesNotContain(houses, h =>
                    h.Owner.Transform.WorldDepth < feet.Y && h.IsOpaqueAt(feet + new Vector2(arm, 0.25f)));
            }
        }
        Assert.NotEqual(new Vector3Int(4, 0), StandingPlaces.Near(Building("dairy.building")));
    }

    [Fact]
    public void Nobody_is_sent_to_stand_behind_a_kite()
    {
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([NActivityDatabase.GetActivityByName("Kite")!], out var made);
        Game.Run(1);
        var kite = made.Values.Single().Owner.GetBelow<SpriteRenderer>().ToArray();
        for (var i = 0; i < 400; i++)
        {
            var cell = StandingPlaces.Anywhere()!.Value;
            Assert.DoesNotContain(kite, part => part.IsOpaqueAt(IsoGrid.Center(cell.x, cell.y) + new Vector2(0, 0.4f)));
        }
    }

    [Fact]
    public void A_tap_on_somebody_beside_the_string_of_a_kite_is_not_one_on_the_kite_and_one_between_the_ropes_of_the_swing_is_no_grass()
    {
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([NActivityDatabase.GetActivityByName("Kite")!], out var made);
        Game.Run(1);
        var (kite, scout) = (made.Values.Single().Owner, Neighbour("scout"));
        var (drawn, box) = (kite.GetBelow<SpriteRenderer>().ToArray(), kite.Get<TapArea>()!.Rect);
        var beside = kite.Transform.WorldPosition + box.Center + new Vector2(-0.3f * box.Size.X, 0.1f);
        Assert.DoesNotContain(drawn, part => part.IsOpaqueAt(beside));
        CameraController.instance.SetStaticPosition(beside);
        Game.Run(0.1f);
        Assert.Same(kite, TapArea.At(Camera.Main!.ToScreen(beside))!.Owner); // there is nothing else
        scout.Owner.Transform.WorldPosition = beside - new Vector2(0, 0.35f);
        Assert.NotNull(TapArea.At(Camera.Main.ToScreen(beside))!.Owner.GetAbove<CharacterRequest>());

        CameraController.instance.SetStaticPosition(Vector2.Zero);
        Game.Run(0.1f);
        var tree = Building("vado.tree").Owner;
        var swing = tree.GetBelow<SpriteRenderer>().First(static p => p.Owner.Name.EndsWith("swing", StringComparison.Ordinal)).Bounds;
        Assert.Same(tree, TapArea.At(Camera.Main.ToScreen(swing.Min + new Vector2(swing.Size.X / 2, 0.3f * swing.Size.Y)))!.Owner);
    }

    [Fact]
    public void Whoever_speaks_at_a_moment_comes_to_it_is_seen_there_above_the_words_and_goes_home()
    {
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([NActivityDatabase.GetActivityByName("AcornChess")!], out var made);
        var chess = made.Values.Single().Owner;
        var (eye, home) = (Camera.Main!.Owner.Transform, Neighbour("moss").AnimatorController!.VisualObject.Transform);
        Game.Run(2);
        var before = eye.WorldPosition;
        Game.Tap(Camera.Main.ToScreen(chess.Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.Run(1.5f);
        Assert.Single(chess.GetBelow<Figure>());
        Assert.Equal(Vector2.Zero, home.Scale); // not in two places
        Assert.InRange(Camera.Main.ToViewport(chess.Transform.WorldPosition).Y, 0.49f, 0.9f);

        for (var i = 0; i < 100 && GameStates.Is(GameState.Story); i++)
        {
            foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu) menu.ShownOptions[0].Get<Button>()!.Click();
            Game.Run(0.2f);
        }
        Game.Run(1);
        Assert.Equal(before, eye.WorldPosition);
        Game.RunUntil(() => home.Scale == Vector2.One, limit: 30); // it walks
        Assert.Empty(chess.GetBelow<Figure>());
    }
}
