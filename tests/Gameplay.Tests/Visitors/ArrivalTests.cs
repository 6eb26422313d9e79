/*
 * Plays through the arrival of new neighbours in a village that starts without any, from the
 * placing of a house to the first work of its neighbour. A test places a house, waits until
 * CanUnlockCharacter holds, opens the arrival window by a tap and closes it again, after which the
 * neighbour stands in the village with the state None. MoveIn bundles these steps, and
 * ReadDialogues then answers the introduction until the state changes. AssertStandsAtHome expects
 * the state None, so it has to run after MoveIn and before ReadDialogues.
 */
namespace Fernhallow.Tests;

public sealed class ArrivalTests() : SettledVillage(0)
{
    /// <summary>
    /// Looked up at each use and not kept, so that it also finds the current window after a
    /// restart.
    /// </summary>
    private static CharacterBFD_UI Window => (CharacterBFD_UI)Menu.GetWindowByID(WindowIDs.CHARACTER_BFD_WINDOW_ID)!;

    /// <summary>Reads the dialogues on the screen, always with the first answer, until a condition holds.</summary>
    private void ReadDialogues(Func<bool> done)
    {
        // The condition is checked before each pass, so nothing is tapped if it already holds. A
        // pass lasts one second of game time, which makes 120 passes a limit of two minutes.
        for (var seconds = 0; !done(); seconds++)
        {
            Assert.True(seconds < 120, "The dialogue never ends.");
            Game.Run(1);
            // The pattern fails both without a menu and with a menu that has no buttons. In these
            // cases a tap on the middle of the screen moves the spoken text on.
            if (MenuDialog.ActiveMenuDialog?.Owner.GetBelow<Button>() is [var answer, ..]) answer.Click();
            else Game.Tap(Screen.Size / 2);
        }
    }

    [Fact]
    public void A_new_house_brings_its_neighbour_who_introduces_itself_and_goes_to_work()
    {
        PlaceBuilding("lumberjack.building");
        var house = Building("lumberjack.building");
        Game.RunUntil(house.CanUnlockCharacter);
        // The house stands already, but it must not be offered as a workplace before its neighbour
        // is there.
        Assert.Empty(RequestsManager.Instance!.AvailableTaskBuildings);
        // Here the game has run since the house was placed, and selecting the house opens the
        // arrival. After a restart it takes a tap on the icon instead.
        house.OnSelected();
        Game.Run(1);
        Assert.True(Menu.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID));
        Assert.Empty(Neighbours);

        Window.OnTapExit(); // skips the animation of the arrival
        Game.Run(0.5f);
        Assert.True(Menu.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID));
        // The first call ended just the animation and left the window open. This second one closes
        // it, and the neighbour appears in the village afterwards.
        Window.OnTapExit();
        Game.Run(1);
        var scout = Assert.Single(Neighbours);
        // The manager's record and the one held by the figure in the scene must be the same
        // object, or changes to one would be lost to the other.
        Assert.Same(CharactersManager.Instance!.CurrentCharacters.Single(), scout.ForestCharacter);
        Assert.Equal((CharacterState.None, "lumberjack.building"), (scout.State, scout.ForestCharacter.CurrentBuildingID));
        // the neighbour stands at its door
        Assert.InRange(Vector2.Distance(house.Owner.Transform.WorldPosition, scout.Owner.Transform.WorldPosition), 0, 0.7f);
        Assert.Null(scout.AnimatorController!.Figure.Parameters); // the white effect of the arrival has ended
        Assert.False(house.BuildingUIController!._CharacterToGiveIcon!.Active);
        // The position is kept for the comparison after the dialogue, which moves the camera in
        // the meantime.
        var (camera, position) = (CameraController.instance, new Vector2(2, 1.5f));
        // Nine turns of the wheel, one in each frame, are enough to reach the smallest size, which
        // is asserted to be exactly 1.8.
        for (var i = 0; i < 9; i++)
        {
            Touches.Wheel(Screen.Size / 2, Vector2.UnitY); // zooms in as far as possible
            Game.Step();
        }
        var nearest = camera.VirtualCamera.OrthographicSize;
        Assert.Equal(1.8f, nearest);
        camera.SetStaticPosition(position);
        // The state stays None until the introduction is over, so leaving it marks the end of the
        // dialogue.
        ReadDialogues(() => scout.State != CharacterState.None);
        Game.Run(1);
        // after the dialogue the camera returns to its old position
        Assert.InRange(Vector2.Distance(position, camera.CameraPosition), 0, 0.01f);
        // The dialogue must leave behind neither a shifted view nor another zoom.
        Assert.Equal((0, nearest), (camera.VirtualCamera.DownwardOffset, camera.VirtualCamera.OrthographicSize));
        Game.RunUntil(() => scout.State == CharacterState.DoingRequest);
        // The first work of a newcomer is at its own house.
        Assert.Equal(house.ActivityBuilding, scout.CurrentBuildingForRequest);
    }

    [Fact]
    public void A_neighbour_can_arrive_with_a_place_to_rest_that_all_neighbours_may_use()
    {
        Game.Allow("There is no text \"BUILDING_HAMMOCK_REST\""); // the added building has no name in the texts
        // The building line names character.fern, so the house that brings this neighbour is a
        // place to rest and not a workshop. The using statement disposes the lines at the end of
        // the test, even if an assertion fails.
        using var added = new AddedLines(
            "characters: character.fern,figure-fox,,clothes-shirt-knit,1,1,IdleBase_1,Joy,CHARACTER_THIMBLE,CHARACTER_THIMBLE_BIRTH,"
                + "CHARACTER_THIMBLE_ABOUT,Generous,StarryFang,0,Voice_Round,d4,3.6,0",
            "buildings: hammock.rest,Rest,RestingStation,building-rest-bench,1,1,,character.fern,,1,Rest,None,,,,,",
            "rest-stations: hammock.rest,40,1,Coins,30,1,FALSE", "rest-spots: hammock.rest,0,0.1");
        // The restart follows the adding of the lines, so that the game loads them. The save also
        // has to hold other neighbours, because the last check waits for a guest other than fern.
        Restart(before: static () =>
        {
            SetUp();
            SavedVillage.Write(2);
        });
        PlaceBuilding("hammock.rest");
        var hammock = Building("hammock.rest");
        Game.RunUntil(hammock.CanUnlockCharacter);
        hammock.BuildingUIController!._CharacterToGiveIcon!.Button().Click();
        Game.Run(1);
        Window.OnTapExit(); // skips the animation of the arrival
        Game.Run(0.5f);
        Window.OnTapExit();
        Game.Run(1);
        Assert.InRange(Vector2.Distance(hammock.Owner.Transform.WorldPosition, Neighbour("fern").Owner.Transform.WorldPosition), 0, 0.8f);
        // The first pass checks the running game, the second one the same village after it has
        // been loaded from its save.
        foreach (var isRestarted in (bool[])[false, true])
        {
            if (isRestarted) Restart();
            // Its own building offers just a rest, so fern has to find work at another one.
            Wait(static () => Neighbour("fern").State == CharacterState.DoingRequest);
            // The long limit is needed because a neighbour other than fern must first become tired
            // and then choose this very seat.
            Wait(static () => Neighbours.Exists(static n => n.CurrentBuildingForRequest == Building("hammock.rest").ActivityBuilding
                && n is { State: CharacterState.Resting, CharacterID: not "character.fern" }), 900);
        }
    }

    [Theory]
    [InlineData(0.2f)]
    [InlineData(0.35f)]
    public void Continued_taps_on_a_new_house_open_the_arrival_but_do_not_skip_it(float pause)
    {
        PlaceBuilding("lumberjack.building");
        var house = Building("lumberjack.building");
        Game.RunUntil(house.CanUnlockCharacter);
        // Kept as a point on the screen, so that all taps hit the same place whatever is there.
        var at = Camera.Main!.ToScreen(house.Owner.Transform.WorldPosition + new Vector2(0, 0.5f));
        var strokes = 0;
        // A bare tap area plays a neighbour in front of the house. With its priority it receives
        // the taps that would otherwise reach the house.
        var tapArea = new TapArea { HasPriority = true };
        tapArea.Tapped += _ => strokes++;
        var neighbour = Game.Spawn(new SceneObject("friend") { Position = Camera.Main.ToWorld(at), Components = { tapArea } });
        Stroke(1);
        // With a pause of 0.35, one second holds 3 taps. With 0.2 it holds 5, or 6 if rounding
        // leaves a tiny rest.
        Assert.InRange(strokes, 3, 6);
        neighbour.Destroy(); // the neighbour is gone, but the player keeps tapping the same place
        // Each attempt is a single tap, because a stroke as long as the pause ends after one pass.
        // The window must therefore open within 12 taps.
        for (var attempts = 0; !Window.IsShown; attempts++)
        {
            Assert.True(attempts < 12);
            Stroke(pause);
        }
        // The player goes on tapping for another second, and these taps must not close the window
        // that has just opened.
        Stroke(1);
        Assert.True(Window.IsShown);

        void Stroke(float seconds)
        {
            // Taps at the start of each pause. For one second and a pause of 0.35, the rest goes
            // from 1 to 0.65 and 0.3 and then below zero, which makes three taps.
            for (var left = seconds; left > 0; left -= pause)
            {
                Game.Tap(at);
                Game.Run(pause);
            }
        }
    }

    [Fact]
    public void A_newcomer_stands_near_its_own_house_although_other_buildings_surround_it()
    {
        (string House, int X, int Y)[] town =
        [
            ("lumberjack.building", 3, 0), ("mushroom.building", 5, -2), ("carrots.specialbuilding", 0, -3),
            ("resources.upgrade.site", -2, -3), ("bakery.building", 4, -1),
        ];
        // The order matters: the bakery comes last, when the buildings around it already take up
        // their cells.
        foreach (var (house, x, y) in town) PlaceBuilding(house, new Vector3Int(x, y));
        var bakery = Building("bakery.building");
        // Asks for the standing place directly, so no neighbour has to arrive. A null result would
        // fail here, before the distance is measured.
        var cell = StandingPlaces.FindNear(bakery, isAtHome: true)!.Value;
        Assert.InRange(Vector2.Distance(IsoGrid.Center(cell.x, cell.y), bakery.Owner.Transform.WorldPosition), 0, 1.1f);
    }

    [Fact]
    public void In_a_crowded_village_each_newcomer_stands_in_front_of_its_own_house()
    {
        Restart(killed: true, before: static () =>
        {
            SetUp();
            SavedVillage.Write(2);
        });
        (string House, int X, int Y)[] town =
            [("bakery.building", 5, -2), ("honey.building", 4, -1), ("fisher.building", 8, -1), ("carrotfield.building", 6, 3)];
        // Each house is added to those already standing, so each newcomer has to find its place
        // among more houses and neighbours than the one before.
        foreach (var (id, x, y) in town)
        {
            PlaceBuilding(id, new Vector3Int(x, y));
            MoveIn(id);
            AssertStandsAtHome(id);
            // The last entry is the neighbour that has just moved in. Its introduction may be read
            // only now, because the check before needs the state None.
            ReadDialogues(() => Neighbours[^1].State != CharacterState.None);
        }
    }

    /// <summary>The letterbox of a moment stands near the new house.</summary>
    [Theory]
    [InlineData(4, -1)]
    [InlineData(5, -2)]
    public void A_moment_near_the_house_does_not_hide_the_newcomer_even_after_a_restart(int x, int y)
    {
        const string home = "mushroom.building";
        Restart(killed: true, before: static () => // only the first area is unlocked
            SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", MainSceneDataEntity.Default));
        PlaceBuilding("lumberjack.building", new Vector3Int(3, 0));
        MoveIn("lumberjack.building");
        // The first neighbour finishes its introduction before the second house is placed, so just
        // one newcomer is waiting afterwards.
        ReadDialogues(static () => Neighbours[0].State != CharacterState.None);
        PlaceBuilding(home, new Vector3Int(x, y));
        // The moment appears while the arrival is still playing. Other activities are unloaded
        // first, so that Letters is the one whose letterbox could hide the newcomer.
        MoveIn(home, meanwhile: static () =>
        {
            SnuvelActivityLoader.UnloadAllActivities();
            UnseenMoments.Spawn(NActivityDatabase.GetActivityByName("Letters")!);
        });
        AssertStandsAtHome(home);
        Restart();
        // Activities load some time after the restart. Without this wait the check could look
        // through an empty root and would pass without proving anything.
        Game.RunUntil(static () => SnuvelActivityLoader.LoadedActivities.Count > 0);
        AssertStandsAtHome(home);
    }

    /// <summary>A neighbour works at the right side of its house, or at the left side if another house hides the right one.</summary>
    [Theory]
    [InlineData(-2, -3, -2, -4, false)]
    [InlineData(-2, 6, -3, 6, true)]
    public void The_players_figure_leaves_the_place_where_a_newcomer_will_work(int x, int y, int figureX, int figureY, bool worksAtLeft)
    {
        var avatar = AvatarManager.Instance;
        // The extra house covers the right side. For the bakery at (-2, 6) it stands at (-2, 5),
        // and the figure waits on the left at (-3, 6). Without it, the figure waits on the right:
        // at (-2, -4) for a bakery at (-2, -3).
        if (worksAtLeft) PlaceBuilding("honey.building", new Vector3Int(x, y - 1));
        avatar.Avatar!.Transform.WorldPosition = IsoGrid.Center(figureX, figureY);
        // The position was set directly on the transform, so the place has to be reserved after
        // that and before the bakery is built.
        avatar.ReservePlace();
        PlaceBuilding("bakery.building", new Vector3Int(x, y));
        MoveIn("bakery.building");
        var baker = Neighbours.Single();
        ReadDialogues(() => baker.State == CharacterState.DoingRequest);
        CameraController.instance.SetStaticPosition(baker.Owner.Transform.WorldPosition);
        Game.Run(0.5f);
        Game.SaveScreenshot($"figure-and-baker-{(worksAtLeft ? "left" : "right")}");
        Assert.Equal(worksAtLeft, baker.InteractionSpot!.IsLeft);
        // Points on the baker's body relative to its feet: three across, at two heights. A part of
        // the player's figure that is opaque at one of them would cover the baker.
        Vector2[] body = [new(-0.15f, 0.2f), new(0, 0.2f), new(0.15f, 0.2f), new(-0.15f, 0.5f), new(0, 0.5f), new(0.15f, 0.5f)];
        Assert.DoesNotContain(avatar.Avatar.GetBelow<SpriteRenderer>(),
            part => Array.Exists(body, at => part.IsOpaqueAt(baker.Owner.Transform.WorldPosition + at)));
    }

    /// <summary>Waits for a new house's neighbour and lets it arrive.</summary>
    /// <param name="meanwhile">Called during the animation of the arrival.</param>
    private void MoveIn(string id, Action? meanwhile = null)
    {
        var house = Building(id);
        Game.RunUntil(house.CanUnlockCharacter);
        house.BuildingUIController!._CharacterToGiveIcon!.Button().Click();
        // Lets the arrival get under way, so that the callback runs in the middle of it.
        Game.Run(1.1f);
        meanwhile?.Invoke();
        Window.OnTapExit(); // skips the animation of the arrival
        Game.Run(0.5f);
        Window.OnTapExit();
        // Gives the neighbour time to appear and to take its place. The introduction is not read
        // here, so the state is still None when this method returns.
        Game.Run(4);
    }

    /// <summary>Asserts that the latest neighbour stands in front of its own house and that no moment hides it.</summary>
    private void AssertStandsAtHome(string id)
    {
        var newcomer = Neighbours[^1];
        Game.SaveScreenshot("hello-" + id);
        // The state None shows that the introduction is still to come, and thus that the neighbour
        // hasn't left for its work.
        Assert.Equal((CharacterState.None, id), (newcomer.State, newcomer.ForestCharacter.CurrentBuildingID));
        var feet = newcomer.Owner.Transform.WorldPosition;
        // The distance is measured to the nearest cell that a building covers and not to its
        // origin, or a large house would seem too far away. Buildings that bring no neighbour
        // don't count.
        var nearest = MainScene.PlacedBuildings.Where(static b => b.BuildingData!.CharacterToGive != null)
            .MinBy(b => b.CurrentCoords.Min(c => Vector2.Distance(IsoGrid.Center(c.x, c.y), feet)));
        Assert.Equal(id, nearest!.BuildingData!.ID);
        // Looks at two heights above the feet, 0.2 and 0.5, for an opaque pixel of a moment.
        Assert.DoesNotContain(SnuvelActivityLoader.ActivitiesRoot.GetBelow<SpriteRenderer>(),
            part => part.IsOpaqueAt(feet + new Vector2(0, 0.2f)) || part.IsOpaqueAt(feet + new Vector2(0, 0.5f)));
    }

    [Fact]
    public void The_camera_moves_if_the_HUD_covers_the_icon_of_a_newcomer()
    {
        Money.AddCoins(80);
        PlaceBuilding("lumberjack.building", new(-3, 7));
        var house = Building("lumberjack.building");
        var camera = CameraController.instance;
        // The way from the centre of the camera to the world point under the pixel (180, 915),
        // where a card of the HUD lies. Subtracting it from a target puts this target under the
        // card.
        var toCard = Camera.Main!.ToWorld(new Vector2(180, 915)) - camera.CameraPosition;
        // The target is the icon, 1.6 above the position of the house.
        camera.SetStaticPosition(house.Owner.Transform.WorldPosition + new Vector2(0, 1.6f) - toCard);
        var bubble = house.BuildingUIController!._CharacterToGiveIcon!.Button();
        Game.RunUntil(house.CanUnlockCharacter);
        Game.Run(0.5f);
        Game.SaveScreenshot("newcomer-behind-card");
        // Half a second after the house is ready, the icon must still be covered. Otherwise the
        // later check would not show that the camera has moved.
        Assert.False(bubble.IsReachable);
        Game.Run(3);
        Game.SaveScreenshot("newcomer-in-reach");
        Assert.True(bubble.IsReachable);
    }

    [Theory]
    [InlineData("lumberjack.building", CharacterEmotions.Joy)]
    [InlineData("mushroom.building", CharacterEmotions.Flowers)]
    [InlineData("fisher.building", CharacterEmotions.Star)]
    public void Each_newcomer_greets_with_its_own_emotion(string house, CharacterEmotions emotion)
    {
        PlaceBuilding(house);
        Game.RunUntil(Building(house).CanUnlockCharacter);
        Building(house).OnSelected();
        Game.Run(1);
        Window.OnTapExit();
        Game.Run(0.5f);
        Window.OnTapExit();
        // Counting starts when the newcomer has fully appeared. The pattern also fails as long as
        // there is no neighbour or more than one.
        Game.RunUntil(static () => Neighbours is [{ AnimatorController.IsAppearing: false }]);
        var secondsShown = new Dictionary<CharacterEmotions, float>();
        // 240 frames of 1/60 second are four seconds, longer than the greeting may last.
        for (var frame = 0; frame < 240; frame++)
        {
            Game.Step();
            foreach (var controller in Scenes.FindAll<CharacterEmotionController>().Where(static e => e.IsPlayingEmotion))
                secondsShown[controller.PlayingEmotion] = secondsShown.GetValueOrDefault(controller.PlayingEmotion) + 1 / 60f;
        }
        // Single fails if no emotion was shown, and also if another one was shown besides the
        // expected one.
        Assert.Equal(emotion, Assert.Single(secondsShown).Key);
        Assert.InRange(secondsShown[emotion], 1.5f, 3);
    }

    [Fact]
    public void After_a_restart_a_tap_on_the_icon_of_a_new_house_calls_its_neighbour()
    {
        PlaceBuilding("lumberjack.building");
        Restart();
        var house = Building("lumberjack.building");
        // After a restart the icon is there at once, without the wait that a newly placed house
        // needs.
        Assert.True(house.BuildingUIController!._CharacterToGiveIcon!.Active);
        house.OnSelected();
        Assert.Empty(CharactersManager.Instance!.CurrentCharacters); // a tap on the house itself doesn't let the neighbour arrive
        house.BuildingUIController._CharacterToGiveIcon.Button().Click();
        // No frame has run since the click: the record is created at once, while the figure
        // appears later.
        Assert.Single(CharactersManager.Instance.CurrentCharacters);
    }

    [Fact]
    public void If_two_new_houses_are_tapped_at_once_the_second_neighbour_arrives_later()
    {
        PlaceBuilding("lumberjack.building");
        PlaceBuilding("mushroom.building");
        Restart();
        Button[] icons = [.. new[] { "lumberjack.building", "mushroom.building" }
            .Select(static id => Building(id).BuildingUIController!._CharacterToGiveIcon!.Button())];
        // Both clicks fall into the same frame, and just the first one may start an arrival.
        foreach (var icon in icons) icon.Click();
        Assert.Single(CharactersManager.Instance!.CurrentCharacters);
        Menu.GoBack();
        Game.Run(1);
        Assert.Single(Neighbours);
        // The ignored click must not have used up the second icon, so another click on it has to
        // work now.
        icons[1].Click();
        Menu.GoBack();
        Game.Run(1);
        Assert.Equal(2, Neighbours.Count);
    }

    [Fact]
    public void The_last_neighbour_of_the_story_arrives_only_after_all_others()
    {
        foreach (var house in (string[])["postoffice.building", "tea.building", "lantern.building"]) PlaceBuilding(house);
        Restart();
        // Each pair names a house and its neighbour, who must come before the last one. In both
        // passes the post office is tried first and answers with just a hint, even when a single
        // neighbour is missing.
        foreach (var expected in (string[][])[["tea.building", "character.willow"], ["lantern.building", "character.ember"]])
        {
            Press("postoffice.building");
            Game.RunUntil(static () => Scenes.The<PassingHint>()!.Board.textDialogue.Text == Localization.Get("Hint_OthersFirst"), 10);
            Assert.Null(CharactersManager.Instance!.GetCharacterRequestByID("character.quill"));
            Press(expected[0]);
            Meet(expected[1]);
        }
        // Now the others are there, and the same tap that gave a hint before lets the last
        // neighbour arrive.
        Press("postoffice.building");
        Meet("character.quill");

        void Press(string house)
        {
            Game.Run(1);
            Building(house).BuildingUIController!._CharacterToGiveIcon!.Button().Click();
        }

        void Meet(string neighbour)
        {
            Game.Run(1);
            Menu.GoBack();
            // The pattern is false for null too, so this waits for the neighbour to exist and then
            // for the end of its introduction.
            ReadDialogues(() => CharactersManager.Instance!.GetCharacterRequestByID(neighbour) is { State: not CharacterState.None });
        }
    }

    [Fact]
    public void No_neighbour_arrives_while_the_player_places_a_building()
    {
        PlaceBuilding("lumberjack.building");
        Restart();
        Money.AddCoins(500);
        // Buying leaves the new building in the player's hand, so the game is in the placing mode
        // from here on.
        Buy("mushroom.building");
        Game.Run(1);
        Assert.NotNull(Builder.PlacingObject);
        var icon = Building("lumberjack.building").BuildingUIController!._CharacterToGiveIcon!;
        // A real tap on the screen, and not a click on the button, so that it passes through the
        // input that the placing mode controls.
        Game.Tap(icon.Transform.ToScreen(icon.Transform.Bounds.Center));
        Game.Run(1);
        Assert.NotNull(Builder.PlacingObject);
        Assert.Empty(CharactersManager.Instance!.CurrentCharacters);
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        Game.Run(1);
        Assert.NotNull(Building("mushroom.building"));
        // The icon was blocked just during the placing. Once the building is confirmed, the same
        // icon works again.
        icon.Button().Click();
        Assert.Single(CharactersManager.Instance.CurrentCharacters);
    }

    [Fact]
    public void Every_neighbour_has_an_introduction_that_lets_it_start_to_work()
    {
        foreach (var character in Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.Characters)
        {
            var story = character.IntroductionFlowchart?.Get<Flowchart>();
            // One block must end with the command that continues the introduction, or the
            // neighbour would keep the state None. A missing flowchart gives null, which fails
            // here as well.
            Assert.True(story?.Blocks.Exists(static b => b.Commands[^1] is ContinueIntroductionCommand), character.ID);
            Assert.True(character.Nature >= 0 && character.ConstellationType >= 0, character.ID);
            Assert.NotNull(character.TarnelCharacter);
            Assert.True(character is { BelovedThigs.Icon: not null, FearedThings.Icon: not null, Icon: not null }, character.ID);
        }
        // An unknown ID gives the data of character.scout and not null.
        Assert.Equal("character.scout", CharactersManager.Instance!.GetCharacterDataByID("nobody").ID);
        Assert.Equal("Icy Beak", CharactersManager.Instance.GetConstellationNameByType(ConstellationTypes.IcyBeaky));
    }
}
