/*
 * Runs a village with two neighbours, where a single open wish already takes up half of them, and
 * one test with only a single neighbour. The first tests check that the village still earns coins
 * and that wishes for a cuddle or a photo give way to those for a building. The later ones compare
 * places to stand and points to tap with the opaque pixels of houses and moments. They load one
 * activity by name after unloading the others, so that Single finds its moment.
 */
namespace Fernhallow.Tests;

/// <summary>Tests in a village with only two neighbours.</summary>
public sealed class YoungVillageTests() : SettledVillage(2, "bench.rest", "bench.rest")
{
    [Fact]
    public void A_small_village_earns_coins_even_if_the_player_does_nothing()
    {
        for (var part = 0; part < 4; part++)
        {
            var before = Money.Coins;
            Live(600);
            // Each stretch of 600 seconds has to bring more than 50 coins by itself, so a good
            // start can't hide a standstill later.
            Assert.True(Money.Coins > before + 50, $"After {part * 10} minutes ten more have brought {Money.Coins - before} coins.");
        }
        // one of the neighbours has a wish and doesn't work, and the village earns coins all the same
        Assert.Contains(Neighbours, static n => n.State >= CharacterState.Photo);
    }

    [Theory]
    [InlineData(CharacterState.Pet)]
    [InlineData(CharacterState.Photo)]
    public void A_wish_for_a_building_replaces_an_open_wish_for_a_cuddle_or_a_photo(CharacterState smallWish)
    {
        var (waiting, other) = (Neighbours[0], Neighbours[1]);
        waiting.State = smallWish;
        // The request has to match the state that was set just before, since the two together make
        // up the wish.
        waiting.Begin(smallWish == CharacterState.Pet ? new RequestPet() : new RequestPhoto());
        if (smallWish == CharacterState.Photo)
        {
            ScreenshotUI.SetPhotoMode(true); // the player is choosing the frame of the photo
            Live(300);
            // While the player frames the photo, the wish stays open and the other neighbour
            // doesn't ask for a building yet.
            Assert.Equal((smallWish, false), (waiting.State, IsAsking(other)));
            ScreenshotUI.SetPhotoMode(false);
        }
        else waiting.OnRequestClick(); // a single tap, which doesn't fulfil the wish for a cuddle
        Live(300);
        Assert.True(IsAsking(other) && waiting.State < CharacterState.Photo, $"{waiting.State} and {other.State}");
        // Icons may be null here. Comparing with true accepts both null and false, and fails only
        // if the heart is really shown.
        Assert.NotEqual(true, waiting.Owner.Get<CharacterRequestIcon>()!.Icons?.Heart.ActiveInScene);
        Live(600); // enough time for the first neighbour to return to work
        Assert.True(waiting.State < CharacterState.Photo);
    }

    [Fact]
    public void A_photo_that_stays_open_for_long_still_fulfils_its_wish()
    {
        var wishing = Neighbours[0];
        wishing.State = CharacterState.Photo;
        wishing.Begin(new RequestPhoto());
        wishing.OnRequestClick();
        Game.Run(1);
        Scenes.Find<ScreenshotUI>()!.TakeFrameScreenshot();
        Game.RunUntil(static () => Menu.IsWindowShowing(WindowIDs.SHARE_PREVIEW_WINDOW_ID), 5);
        Live(300); // long enough for a wish for a building to become due
        // The wish is kept as long as the preview is open, and the photo doesn't count as known
        // before it's closed.
        Assert.Equal((CharacterState.Photo, false), (wishing.State, RequestPhoto.IsKnown));
        var before = Money.Coins;
        Menu.GoBack();
        // There's no step of the game after GoBack, so closing the preview has to pay at once.
        Assert.Equal((before + ExtraTasksController.Instance!.GetCoinsForExtraTask(), true), (Money.Coins, RequestPhoto.IsKnown));
    }

    [Fact]
    public void The_only_neighbour_of_a_village_can_ask_for_a_building()
    {
        Restart(before: static () =>
        {
            SavedVillage.Write(1, "bench.rest", "bench.rest", "bench.rest");
        });
        Live(300);
        // With nobody else to ask, the only neighbour has to do it.
        Assert.True(IsAsking(Assert.Single(Neighbours)));
    }

    [Fact]
    public void Neighbours_with_a_wish_yawn_and_stretch_while_they_wait_but_never_both_at_once()
    {
        // Starts both neighbours in the same way at the same moment, which is when their gestures
        // would most easily coincide.
        foreach (var neighbour in Neighbours)
        {
            neighbour.State = CharacterState.Photo;
            neighbour.Begin(new RequestPhoto());
            neighbour.AnimatorController!.ActivateAppearParticle(0, null); // as after work
        }
        // Keeps the order of Neighbours, so index 0 and 1 stand for the same neighbour in each
        // frame.
        var arms = Neighbours.ConvertAll(static n => n.AnimatorController!.Figure.Owner.Part("Puppet/Rig/Body/ArmR").Transform);
        var seen = new HashSet<(int, int)>(); // for each neighbour 1 while it stretches, -1 while it yawns behind its paw, or 0
        // 900 frames of 0.1 make 90, in which each neighbour has to show both gestures and the
        // rest between them.
        for (var frame = 0; frame < 900; frame++)
        {
            Game.Step(0.1f);
            seen.Add((Gesture(arms[0]), Gesture(arms[1])));
        }
        // The gestures are movements within the idle clip and don't replace it.
        Assert.All(Neighbours, static n => Assert.Equal(FigureClips.Idle, n.AnimatorController!.Figure.Clip));
        Assert.Equal([-1, 0, 1], seen.Select(static s => s.Item1).Distinct().Order());
        Assert.Equal([-1, 0, 1], seen.Select(static s => s.Item2).Distinct().Order());
        // Forbids the same gesture at the same time, such as (1, 1) or (-1, -1). One may yawn
        // while the other stretches.
        Assert.DoesNotContain(seen, static s => s.Item1 != 0 && s.Item1 == s.Item2);

        // Only an arm that is turned by 100 or more counts as a gesture, and the sign tells which:
        // 120 gives 1, -120 gives -1 and 40 gives 0.
        static int Gesture(Transform arm) => MathF.Abs(arm.Angle) < 100 ? 0 : MathF.Sign(arm.Angle);
    }

    private static bool IsAsking(CharacterRequest neighbour) => neighbour.State >= CharacterState.BuildClotheStore;

    [Fact]
    public void Neighbours_never_stand_in_a_gap_behind_two_houses()
    {
        // The two houses stand next to the cell (4, 0), which leaves the gap that is checked at
        // the end.
        PlaceBuilding("tailor.building", new Vector3Int(3, 0));
        PlaceBuilding("dairy.building", new Vector3Int(4, -1));
        var houses = MainScene.PlacedBuildings.SelectMany(static b => b.Owner.GetBelow<SpriteRenderer>()).ToArray();
        // Asks many times, because the answer can differ from call to call.
        for (var i = 0; i < 200; i++)
        {
            var cell = StandingPlaces.Anywhere()!.Value;
            var feet = IsoGrid.Center(cell.x, cell.y);
            // Tests a point on either side of the body, 0.25 above the feet, so that a neighbour
            // who is covered only halfway is found too.
            foreach (var arm in (float[])[-0.15f, 0.15f])
            {
                // A smaller depth than the Y of the feet means that the house is drawn in front.
                // It hides the neighbour only where its sprite is opaque.
                Assert.DoesNotContain(houses, h =>
                    h.Owner.Transform.WorldDepth < feet.Y && h.IsOpaqueAt(feet + new Vector2(arm, 0.25f)));
            }
        }
        Assert.NotEqual(new Vector3Int(4, 0), StandingPlaces.FindNear(Building("dairy.building")));
    }

    [Fact]
    public void Neighbours_never_stand_behind_the_kite()
    {
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([NActivityDatabase.GetActivityByName("Kite")!], out var moments);
        Game.Run(1);
        var kite = moments.Values.Single().Owner.GetBelow<SpriteRenderer>().ToArray();
        for (var i = 0; i < 400; i++)
        {
            var cell = StandingPlaces.Anywhere()!.Value;
            // Checks the middle of the body, 0.4 above the feet, against each sprite of the kite.
            Assert.DoesNotContain(kite, part => part.IsOpaqueAt(IsoGrid.Center(cell.x, cell.y) + new Vector2(0, 0.4f)));
        }
    }

    [Fact]
    public void A_tap_in_a_gap_of_the_kite_or_the_swing_reaches_the_object_behind_it()
    {
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([NActivityDatabase.GetActivityByName("Kite")!], out var moments);
        Game.Run(1);
        var (kite, scout) = (moments.Values.Single().Owner, Neighbour("scout"));
        var (sprites, box) = (kite.GetBelow<SpriteRenderer>().ToArray(), kite.Get<TapArea>()!.Rect);
        // Lies 30% of the width to the left of the centre, so it's inside the tap area, which
        // reaches 50%. The next line makes sure that no sprite is opaque there.
        var beside = kite.Transform.WorldPosition + box.Center + new Vector2(-0.3f * box.Size.X, 0.1f);
        Assert.DoesNotContain(sprites, part => part.IsOpaqueAt(beside));
        CameraController.instance.SetStaticPosition(beside);
        Game.Run(0.1f);
        Assert.Same(kite, TapArea.At(Camera.Main!.ToScreen(beside))!.Owner); // without a neighbour the tap reaches the kite
        // Puts the neighbour's body, 0.35 above its feet, on the same point. Now the neighbour has
        // to get the tap and not the kite.
        scout.Owner.Transform.WorldPosition = beside - new Vector2(0, 0.35f);
        Assert.NotNull(TapArea.At(Camera.Main.ToScreen(beside))!.Owner.GetAbove<CharacterRequest>());

        CameraController.instance.SetStaticPosition(Vector2.Zero);
        Game.Run(0.1f);
        var tree = Building("vado.tree").Owner;
        var swing = tree.GetBelow<SpriteRenderer>().First(static p => p.Owner.Name.EndsWith("swing", StringComparison.Ordinal)).Bounds;
        // Taps halfway across the swing and at 30% of its height, which has to reach the tree that
        // it belongs to.
        Assert.Same(tree, TapArea.At(Camera.Main.ToScreen(swing.Min + new Vector2(swing.Size.X / 2, 0.3f * swing.Size.Y)))!.Owner);
    }

    [Fact]
    public void A_neighbour_who_takes_part_in_a_moment_is_visible_only_there_during_the_dialogue()
    {
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([NActivityDatabase.GetActivityByName("AcornChess")!], out var moments);
        var chess = moments.Values.Single().Owner;
        var (camera, visual) = (Camera.Main!.Owner.Transform, Neighbour("moss").AnimatorController!.VisualObject.Transform);
        Game.Run(2);
        var before = camera.WorldPosition;
        Game.Tap(Camera.Main.ToScreen(chess.Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.Run(1.5f);
        // The moment shows a figure of its own for the neighbour, while the usual one is scaled to
        // zero.
        Assert.Single(chess.GetBelow<Figure>());
        Assert.Equal(Vector2.Zero, visual.Scale); // the neighbour must not be visible in two places
        Assert.InRange(Camera.Main.ToViewport(chess.Transform.WorldPosition).Y, 0.49f, 0.9f);

        // Plays the story to its end by skipping lines and choosing the first option of each menu.
        // The limit of 100 rounds keeps a stuck dialogue from running forever.
        for (var i = 0; i < 100 && GameStates.Is(GameState.Story); i++)
        {
            foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu) menu.ShownOptions[0].Get<Button>()!.Click();
            Game.Run(0.2f);
        }
        Game.Run(1);
        Assert.Equal(before, camera.WorldPosition);
        Game.RunUntil(() => visual.Scale == Vector2.One, limit: 30); // the neighbour walks back first
        Assert.Empty(chess.GetBelow<Figure>());
    }
}
