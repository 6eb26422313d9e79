namespace Fernhallow.Tests;

public sealed class NeighbourTests : SettledVillage
{
    public NeighbourTests() : base(3, "bench.rest")
    {
        var wishes = EssentialTasksController.Instance; // nobody is to wait for the player
        wishes.GetEssentialTaskSaveData(wishes.EssentialTasksData.EssentialTasks[0]).IsCompleted = true;
        wishes.SaveEssentialTasksData();
    }

    private static void MakeTired(CharacterRequest neighbour)
    {
        neighbour.ForestCharacter.RemainingRequestsToDo = 0;
        neighbour.GetNewRequest();
    }

    [Fact]
    public void Who_stands_before_a_house_takes_the_tap_and_who_stands_behind_it_does_not()
    {
        var (neighbour, house) = (Neighbours[0], Building("mushroom.building").Owner);
        neighbour.EnableCollider(true);
        foreach (var (away, isTapped) in new[] { (-0.25f, true), (0.25f, false) })
        {
            var at = house.Transform.WorldPosition + new Vector2(0, away);
            (neighbour.Owner.Transform.WorldPosition, neighbour.Owner.Transform.WorldDepth) = (at, house.Transform.WorldDepth + away);
            Game.Run(0.02f);
            var front = TapArea.At(Camera.Main!.ToScreen(neighbour.Owner.Transform.WorldPosition + new Vector2(0, 0.3f)));
            Assert.Equal(isTapped ? neighbour.Owner : house, front?.Owner);
        }
    }

    [Theory] // each walks on another part of the street
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(14)]
    public void Who_walks_past_somebody_with_a_wish_goes_behind_it_and_takes_no_tap_from_it(int seed)
    {
        Dice.Seed(seed);
        var (scout, moss) = (Neighbour("scout"), Neighbour("moss"));
        Wait(() => scout.State == CharacterState.GoingToRequest);
        var door = scout.CurrentBuildingForRequest!.BuildingObject.CurrentCoord + new Vector3Int(-1, -1);
        var cell = SnuvelPathfinding.Instance!.FindCoordsPath(scout.Cell, door)![2];
        moss.State = CharacterState.Pet;
        moss.Begin(new RequestPet());
        moss.StandOn(cell);
        moss.MoveCharacterToCoord(cell);
        var nearest = float.MaxValue;
        while (scout.State == CharacterState.GoingToRequest)
        {
            Game.Step(0.05f);
            var way = scout.Owner.Transform.WorldPosition - moss.Owner.Transform.WorldPosition;
            nearest = MathF.Min(nearest, way.Length());
            Assert.False(MathF.Abs(way.X) < 0.1f && way.Y is < 0 and > -0.3f, $"It walks by at {way}.");
        }
        Assert.True(nearest < 0.3f, "It went another way.");

        var strokes = 0;
        moss.OnCharacterPet += (_, _) => strokes++;
        CameraController.instance.SetStaticPosition(moss.Owner.Transform.WorldPosition);
        scout.InteractionSpot = null;
        scout.Owner.Transform.WorldPosition = moss.Owner.Transform.WorldPosition - new Vector2(0, 0.05f);
        Game.Run(0.05f);
        Game.Tap(moss.Owner.Transform.ToScreen(new Vector2(0, 0.3f)));
        Assert.Equal(1, strokes);
    }

    [Fact]
    public void Whoever_a_lesson_points_at_goes_to_work_when_it_is_tapped()
    {
        var moss = Neighbour("moss");
        moss.State = CharacterState.Pet;
        moss.Begin(new RequestPet());
        CameraController.instance.SetStaticPosition(moss.Owner.Transform.WorldPosition);
        var lesson = moss.Owner.Get<CharacterTutorialRequest>()!;
        lesson.EnableHandTutorial(true);
        lesson.EnableRequestButton(false);
        Game.Run(0.5f);
        Tap();
        Assert.IsType<RequestPet>(moss.request);
        lesson.EnableRequestButton(true);
        Tap();
        Assert.Equal((CharacterState.GoingToRequest, false), (moss.State, lesson.RequestButton.Owner.ActiveInScene));

        void Tap()
        {
            Game.Tap(lesson.RequestButton.Owner.Transform.ToScreen(Vector2.Zero));
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void Who_is_tapped_at_work_waves_and_works_on_and_a_held_finger_still_takes_up_the_house()
    {
        var scout = Neighbour("scout");
        Wait(() => scout.State == CharacterState.DoingRequest);
        Live(1);
        var (figure, work) = (scout.AnimatorController!.Figure, scout.AnimatorController.Figure.Clip);
        CameraController.instance.SetStaticPosition(scout.Owner.Transform.WorldPosition);
        Live(0.5f);
        var body = scout.Owner.Transform.ToScreen(new Vector2(0, 0.3f));
        Game.Tap(body);
        Assert.Equal((FigureClips.Greet, CharacterState.DoingRequest), (figure.Clip, scout.State));
        Assert.NotNull(scout.AnimatorController.EmotionController);
        Live(2.5f);
        Assert.Equal((work, CharacterState.DoingRequest), (figure.Clip, scout.State));

        Touches.Touch(0, TouchPhase.Pressed, body);
        Game.Run(0.6f);
        Touches.Touch(0, TouchPhase.Released, body);
        Assert.Equal(scout.CurrentBuildingForRequest!.BuildingObject, Builder.PlacingObject);
    }

    [Fact]
    public void Nobody_loses_the_head_behind_the_great_tree_where_a_way_leads_round_it()
    {
        Game.Run(4);
        var way = SnuvelPathfinding.Instance!.FindCoordsPath(new Vector3Int(-1, 3), new Vector3Int(5, 0));
        Assert.NotEmpty(way);
        Assert.DoesNotContain(way, static c => StandingPlaces.IsUnderCrown(IsoGrid.Center(c.x, c.y)));
        Assert.True(StandingPlaces.IsUnderCrown(IsoGrid.Center(2, 2)));
    }

    [Fact]
    public void A_day_of_work_ends_on_the_bench_and_begins_anew()
    {
        var scout = Neighbour("scout");
        var (made, states) = (0, new List<CharacterState>());
        CharacterRequest.OnResourceSpawned += (_, _) => made++;
        scout.OnCharacterUpdate += c =>
        {
            states.Add((CharacterState)c.CurrentCharacterState);
        };
        foreach (var other in Neighbours.Where(n => n != scout).ToArray()) other.Owner.Active = false;
        Wait(() => scout.State == CharacterState.DoingRequest);
        var home = scout.CurrentBuildingForRequest!;
        Live(1);
        Assert.Equal(home.BuildingData.BuildingAnimationKeys + "1", scout.AnimatorController!.Figure.Clip);
        Assert.DoesNotContain(home, Requests.AvailableTaskBuildings);
        Assert.InRange(home.timerRequestBuilding!.RemainingTime - scout.timeLeft, -0.6, 0.6);
        Wait(() => scout.State == CharacterState.OnCooldown);
        Assert.InRange(home.timerRequestBuilding.RemainingTime, 0, 0.1); // within the frame
        Assert.Equal(3, made);
        Assert.Contains(home, Requests.AvailableTaskBuildings);
        Wait(() => scout.State == CharacterState.Resting, 600);
        var coins = Money.Coins + 100 * Money.Gems;
        Wait(() => scout.State == CharacterState.OnCooldown);
        Assert.InRange(Money.Coins + 100 * Money.Gems - coins, 10, 199); // something may have been sold meanwhile
        Assert.Equal(2, scout.ForestCharacter.RemainingRequestsToDo);
        Assert.DoesNotContain(CharacterState.None, states);
    }

    [Fact]
    public void Whoever_has_rested_skips_to_work_and_whoever_is_tired_drags_its_feet_to_the_bench()
    {
        var scout = Neighbour("scout");
        Wait(() => scout.State == CharacterState.Resting, 600);
        Assert.Equal(FigureClips.WalkGladly, NextWalk());
        Assert.Equal(FigureClips.Walk, NextWalk());
        Assert.Equal(FigureClips.WalkTired, NextWalk());

        string NextWalk()
        {
            Wait(() => scout.State != CharacterState.GoingToRequest);
            Wait(() => scout.State == CharacterState.GoingToRequest, 600);
            return scout.AnimatorController!.Figure.Clip;
        }
    }

    [Fact]
    public void Steps_sound_like_the_ground_and_the_last_ones_like_boards()
    {
        var steps = new List<string>();
        foreach (var other in Neighbours.Where(static n => n != Neighbour("scout")).ToArray()) other.Owner.Active = false;
        Wait(() =>
        {
            foreach (var name in Sounds.Playing.Select(static s => s.Clip!.Name.Split('_')[0]))
            {
                if (name.StartsWith("Steps", StringComparison.Ordinal) && steps.LastOrDefault() != name) steps.Add(name);
            }
            return Neighbour("scout").State == CharacterState.DoingRequest;
        });
        Assert.Equal(("StepsPath", "StepsWood"), (steps[^2], steps[^1]));
        Assert.Single(steps, "StepsWood");
    }

    [Fact]
    public void Whoever_is_sent_to_work_at_once_walks_one_way_only()
    {
        var scout = Neighbour("scout");
        Building("bench.rest").ActivityBuilding!.InteractingSpots.Clear(); // nowhere to rest
        MakeTired(scout);
        Wait(() => scout.State == CharacterState.NeedsRest);
        var begun = 0;
        CharacterRequest.OnRequestStart += () => begun++;
        foreach (var other in Neighbours.Where(n => n != scout).ToArray()) other.Owner.Active = false;
        for (var i = 0; i < 3; i++) RestCharactersController.Instance!.MakeAllCharactersRest();
        Wait(() => scout.State == CharacterState.DoingRequest);
        Live(10);
        Assert.Equal((1, 0), (begun, MainScene.PlacedBuildings.Sum(static b => b.ActivityBuilding?.WaitingInteractions ?? 0)));
    }

    [Fact]
    public void A_new_name_stays_and_is_used_in_dialogues()
    {
        Roster.SaveData();
        Roster.LoadData();
        Assert.True(Roster.GetCharacterById("character.moss", out var record));
        record!.Name = "Fern"; // as the wardrobe does, which knows only the roster
        Roster.OnNameChange(record);
        Live(60);
        Restart();
        Assert.Equal("Fern", Neighbour("moss").ForestCharacter.Name);
        Assert.Equal("Fern", SpeakerNames.Of("Moss"));

        // Whoever has the name it came with is called so in every language, also after somebody looked at it and pressed "That's it!".
        Assert.True(Roster.GetCharacterById("character.crumb", out var crumb));
        Roster.OnNameChange(crumb!);
        foreach (var (language, name) in ((string, string)[])[("es", "Miga"), ("en", "Crumb"), ("es", "Miga")])
        {
            Localization.Instance.SelectLanguage(language);
            Assert.Equal((name, name, "Fern"), (crumb!.Name, SpeakerNames.Of("Crumb"), Neighbour("moss").ForestCharacter.Name));
        }
        Restart();
        Assert.Equal("Miga", Neighbour("crumb").ForestCharacter.Name);
    }

    [Fact]
    public void A_name_is_read_everywhere_as_it_was_typed_and_nobody_is_left_without_one()
    {
        const string typed = "<b>{0}{%OK}<i>";
        Show<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        Rename(typed);
        var names = Scenes.FindAll<Label>().Where(static l => l.Text.Contains("0}", StringComparison.Ordinal)).ToArray();
        Game.SaveScreenshot("typed-name");
        Assert.NotEmpty(names);
        Assert.All(names, AssertAsTyped);
        // In a hint, and in a talk.
        names[0].Text = Localization.GetFormat("Hint_Tired", Neighbour("moss").ForestCharacter.DisplayName);
        AssertAsTyped(names[0]);
        names[0].Text = SubstituteText.SubstituteVariables(Localization.SubstituteVariables("{$Names:Moss}!"), null);
        AssertAsTyped(names[0]);
        // On a piece that the player wears.
        AvatarManager.Instance.UpdateName(typed);
        var worn = AvatarManager.Instance.SavedData.AvatarClothes[0].ClothesID;
        names[0].Text = CharCustomizeController.DescribeWearer(ClothesInventoryController.Instance.GetClothesByID(worn)!);
        AssertAsTyped(names[0]);

        Rename("María Rosalía de Castro");
        Assert.Equal("¡Buenos días, María Rosalía!", $"¡Buenos días, {SpeakerNames.Of("Moss")}!");
        Rename("  ");
        Assert.Equal(("Moss", "Moss"), (Neighbour("moss").ForestCharacter.Name, SpeakerNames.Of("Moss")));
        Rename("Musgo"); // as it is called in Spanish
        foreach (var language in (string[])["es", "en"])
        {
            Restart(before: () => Localization.Instance.SelectLanguage(language));
            Assert.Equal(("Musgo", "Musgo"), (Neighbour("moss").ForestCharacter.Name, SpeakerNames.Of("Moss")));
        }

        void Rename(string name)
        {
            var window = NameChangeUI.Open()!;
            window.SetCharacter(Neighbour("moss").ForestCharacter);
            window._NameInputField.Value = name;
            window.ConfirmNameChange();
            Game.Run(0.6f);
        }

        static void AssertAsTyped(Label label)
        {
            Assert.Contains(typed, label.Text.Replace("\u2060", "", StringComparison.Ordinal), StringComparison.Ordinal);
            Assert.Equal(label.Text.Length, label.CharacterCount); // none of it was taken for a tag
        }
    }

    [Fact]
    public void Neighbours_wear_their_own_clothes_until_they_are_given_others()
    {
        var (moss, sailor) = (Neighbour("moss"), ClothesInventoryController.Instance.GetClothesByID("sailor")!);
        var figure = moss.AnimatorController!.Figure;
        Assert.True(figure.IsWearing("clothes-shirt-knit") && figure.IsWearing("clothes-head-acorn"));
        Roster.UpdateCharacterClothes(sailor, moss.ForestCharacter);
        Assert.True(figure.IsWearing("clothes-shirt-sailor") && figure.IsWearing("clothes-head-acorn"));
        Restart();
        Assert.True(Neighbour("moss").AnimatorController!.Figure.IsWearing("clothes-shirt-sailor"));
    }

    [Fact]
    public void Work_takes_no_longer_when_the_clock_is_set_back()
    {
        var scout = Neighbour("scout");
        Wait(() => scout.State == CharacterState.DoingRequest);
        var length = scout.ForestCharacter.TaskTime;
        Game.Clock.Advance(TimeSpan.FromHours(-3));
        Wait(() => scout.State != CharacterState.DoingRequest, length + 2);
    }

    [Fact]
    public void A_moved_house_takes_its_worker_along_and_whoever_is_in_the_way_steps_aside()
    {
        var scout = Neighbour("scout");
        Wait(() => scout.State == CharacterState.DoingRequest);
        var house = scout.CurrentBuildingForRequest!.BuildingObject;
        house.EnterBuildingMode(true);
        Live(1);
        Builder.SetCoordPosition(Builder.GetAvailableCoordsForContent(house.CurrentSize, house.ContentMask)![^1]);
        Builder.ConfirmPlacing();
        Live(1);
        Assert.Equal(scout.InteractionSpot!.SpotPosition, scout.Owner.Transform.WorldPosition);
        var free = new List<ActivityBuilding>();
        while (Requests.GetAvailableTaskBuildingForRequest() is { } other) free.Add(other);
        Assert.DoesNotContain(house.ActivityBuilding, free); // nobody else comes to work there
        free.ForEach(Requests.AddAvailableBuildingForRequest);

        Wait(() => scout.MarkedCell != null);
        var cell = scout.MarkedCell!.Value;
        GridController.Instance.MyTilemap[cell].Content |= PlaceableContents.Plot;
        PlaceBuilding("resources.upgrade", cell);
        Assert.NotEqual(cell, scout.MarkedCell);
        var behind = scout.MarkedCell!.Value;
        GridController.Instance.MyTilemap[behind + new Vector3Int(-1, -1)].Content |= PlaceableContents.Plot;
        PlaceBuilding("clothes.store", behind + new Vector3Int(-1, -1));
        Assert.NotEqual(behind, scout.MarkedCell); // a house that is built before somebody hides nobody
        Assert.Equal(0, GridController.Instance.MyTilemap[cell].Content & PlaceableContents.Visitor);
    }

    [Fact]
    public void Whoever_would_work_behind_another_house_works_at_its_other_front()
    {
        var (scout, kind) = (Neighbour("scout"), BuildingDataOf("mill.building"));
        var free = Builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)!;
        var (at, before) = free.Select(static c => (c, c + new Vector3Int(0, -1))).Last(pair => free.Contains(pair.Item2));
        PlaceBuilding("mill.building", at);
        Assert.False(WorksAtLeft());
        PlaceBuilding("dairy.building", before);
        Assert.True(WorksAtLeft());

        bool WorksAtLeft()
        {
            var mill = Building("mill.building");
            scout.HoldBuilding(mill.ActivityBuilding!);
            scout.TakePlace(mill.ActivityBuilding!, mill.ActivityBuilding!.InteractingSpots[0]);
            var isLeft = scout.Owner.Transform.WorldPosition.X < mill.Owner.Transform.WorldPosition.X;
            Assert.Equal(isLeft, scout.AnimatorController!.Figure.LooksLeft);
            return isLeft;
        }
    }

    [Fact]
    public void A_record_that_makes_no_sense_keeps_nobody_waiting()
    {
        Game.Expect("Character state not handled: 77");
        Restart(before: static () =>
        {
            var roster = SaveManager.GetPersistentVariable<CharactersSavedData>("cb97373d-dcc8-4ddb-b847-310be078b83e")!;
            roster.savedCharacters[0].CurrentCharacterState = 77;
            foreach (var worker in roster.savedCharacters.Skip(1)) worker.CurrentCharacterState = (int)CharacterState.DoingRequest;
            roster.savedCharacters[1].CurrentBuildingID = "no.such.house";
            roster.savedCharacters[2].FinishTaskDate = "soon";
            SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
        });
        var atWork = new HashSet<CharacterRequest>(); // at some time, and not all at once
        Assert.Equal(3, Neighbours.Count);
        Wait(() =>
        {
            atWork.UnionWith(Neighbours.Where(static n => n.State == CharacterState.DoingRequest));
            return atWork.Count == 3;
        }, 120);
    }

    [Fact]
    public void Two_who_were_never_introduced_introduce_themselves_one_after_the_other()
    {
        foreach (var neighbour in Neighbours.Take(2)) neighbour.ForestCharacter.CurrentCharacterState = (int)CharacterState.None;
        Restart();
        var strangers = Neighbours.Take(2).ToArray();
        for (var seconds = 0; Array.Exists(strangers, static n => n.State == CharacterState.None); seconds++)
        {
            Assert.True(seconds < 120, "They talk and talk.");
            Game.Run(1);
            if (MenuDialog.ActiveMenuDialog?.Owner.GetBelow<Button>() is [var answer, ..]) answer.Click();
            else if (SayDialog.IsAnyShown) Game.Tap(Screen.Size / 2);
        }
    }

    [Fact]
    public void After_a_second_entrance_everybody_is_there_once()
    {
        Scenes.Load(MainGame.Name);
        Game.Run(0.5f);
        Game.RunUntil(static () => Roster.FinishedLoading);
        Live(30);
        Assert.Equal(3, Neighbours.Count);
        Assert.Equal(3, Scenes.FindAll<CharacterRequest>().Count);
    }

    [Fact]
    public void Everybody_is_rested_when_the_great_tree_has_slept()
    {
        var (scout, moss) = (Neighbour("scout"), Neighbour("moss"));
        MakeTired(scout);
        Wait(() => scout.State == CharacterState.Resting && !Neighbours.Exists(static n => n.State == CharacterState.GoingToRequest));
        moss.ForestCharacter.RemainingRequestsToDo = 0;
        foreach (var neighbour in Neighbours) neighbour.OnVadoSessionReset();
        Assert.NotEqual(CharacterState.Resting, scout.State);
        Assert.All(Neighbours, static n => Assert.Equal(2, n.ForestCharacter.RemainingRequestsToDo));

        Wait(() => moss.State == CharacterState.GoingToRequest);
        moss.ForestCharacter.RemainingRequestsToDo = 1;
        Game.Expect("Character state not handled: 6");
        moss.OnVadoSessionReset();
        Assert.Equal(1, moss.ForestCharacter.RemainingRequestsToDo);
    }

    [Fact]
    public void A_film_ends_a_rest_and_one_that_was_not_watched_does_not()
    {
        var scout = Neighbour("scout");
        MakeTired(scout);
        Wait(() => scout.State == CharacterState.Resting);
        while (!scout.HasRestAdAvailable) scout.GiveRestAdIfAvailable();
        var stock = RestRequestAdManager.Instance!.RestRequestAdSaveData;
        stock.availableAds = 0; // it was the last one
        stock.dateToRefreshAd = stock.dateToRefreshAllAds = NumberText.Of(NTimeManager.CurrentTime.AddHours(1)); // none comes back
        RestRequestAdManager.Instance.SaveAdData();
        Restart();
        scout = Neighbour("scout");
        Assert.Equal((CharacterState.Resting, 0, true),
            (scout.State, RestRequestAdManager.Instance!.RestRequestAdSaveData.availableAds, scout.HasRestAdAvailable));
        var rest = (RequestResting)scout.request!;
        rest.OnRestAdFinished(default!, completed: false);
        Assert.Equal(CharacterState.Resting, scout.State);
        rest.OnRestAdFinished(default!, completed: true);
        Assert.Equal((CharacterState.OnCooldown, 2), (scout.State, scout.ForestCharacter.RemainingRequestsToDo));
        var (coins, gems) = (Money.Coins, Money.Gems);
        rest.OnRestAdFinished(default!, completed: true); // the film of a rest that is over
        Assert.Equal((coins, gems), (Money.Coins, Money.Gems));
    }

    [Fact]
    public void The_rest_for_all_says_what_its_film_is_for_and_shows_that_it_helped()
    {
        var films = AddAds();
        var button = Scenes.Find<RestAdButton>()!._Button;
        foreach (var answer in (string[])["RestAll_Later", "RestAll_Watch"])
        {
            button.Button().Click();
            Game.Run(0.5f);
            Game.SaveScreenshot("rest-for-all");
            Assert.False(films.Screen.ActiveInScene);
            Scenes.Find("Dialog")!.GetBelow<Button>()
                .First(b => b.Owner.GetBelow<Label>()[0].Text == Localization.Get(answer)).Click();
            Game.Run(0.5f);
            Assert.Null(Scenes.Find("Dialog"));
        }
        Assert.True(films.Screen.ActiveInScene);
        Game.RunUntil(() => !films.Screen.ActiveInScene, limit: 40);
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        Game.RunUntil(() => hint.Text == Localization.Get("Hint_AllRested"), limit: 10); // and behind it somebody says that it helped
    }

    [Fact]
    public void A_film_that_ends_a_rest_begins_only_for_who_wants_it_and_while_the_rest_lasts()
    {
        var films = AddAds();
        var scout = Neighbour("scout");
        Rest();
        Answer("RestAll_Later");
        Assert.False(films.Screen.ActiveInScene);
        Answer("RestAll_Watch", before: scout.CompleteRestingTimer);
        Assert.False(films.Screen.ActiveInScene);

        Rest();
        Answer("RestAll_Watch");
        Assert.True(films.Screen.ActiveInScene);

        void Rest()
        {
            MakeTired(scout);
            Wait(() => scout.State == CharacterState.Resting);
            while (!scout.HasRestAdAvailable) scout.GiveRestAdIfAvailable();
        }

        void Answer(string key, Action? before = null)
        {
            scout.OnRequestClick();
            Game.Run(0.5f);
            Game.SaveScreenshot("rest-film");
            Assert.False(films.Screen.ActiveInScene);
            before?.Invoke();
            Scenes.Find("Dialog")!.GetBelow<Button>().First(b => b.Owner.GetBelow<Label>()[0].Text == Localization.Get(key)).Click();
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void A_gem_of_a_rest_flies_at_once_and_a_word_about_it_follows_as_soon_as_there_is_time()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        var counter = Scenes.FindAll<CurrencyUI>().First(static c => c.gemsText != null).gemsText!;
        (string[] Rested, string[] Words)[] rests =
        [
            (["scout"], [Localization.GetFormat("Hint_RestingGem", "Scout")]),
            (["scout"], ["Scout has rested well. A gem for you!"]),
            (["scout", "moss"], ["Moss has rested well. A gem for you!"]), // the other one was up long before
        ];
        foreach (var (rested, words) in rests)
        {
            var gems = Money.Gems;
            using (GameStates.Enter(GameState.Story, MainScene))
            {
                foreach (var neighbour in rested.Select(Neighbour))
                {
                    MakeTired(neighbour);
                    Wait(() => neighbour.State == CharacterState.Resting);
                    VadoTreeBuilding.RemainingRestingGems = 10;
                    neighbour.CompleteRestingTimer();
                    Game.Step();
                    Assert.Contains(Scenes.FindAll<ParticleUI>(),
                        static p => p.Owner.Name.StartsWith("GemParticle", StringComparison.Ordinal));
                }
                Game.Run(3);
                Assert.Equal((gems + rested.Length, 9), (Money.Gems, VadoTreeBuilding.RemainingRestingGems));
                Assert.Equal(($"{gems + rested.Length}", ""), (counter.Text, hint.Text));
            }
            foreach (var line in words)
            {
                Game.RunUntil(() => hint.Text.Length > 0, limit: 2);
                Assert.Equal(line, hint.Text);
                Game.RunUntil(() => hint.Text.Length == 0, limit: 8);
            }
            Game.Run(2);
            Assert.Equal("", hint.Text);
        }
    }

    [Fact]
    public void What_is_long_over_is_not_told_any_more_but_what_it_shows_still_comes()
    {
        var (hint, shown) = (Scenes.The<PassingHint>()!.Board.textDialogue, 0);
        SaveManager.SetPersistentVariable("Tutorial", "KnowsRestingGems", true);
        VadoTreeBuilding.RemainingRestingGems = 10;
        foreach (var name in (string[])["scout", "moss"]) RestThanks.Leave(Neighbour(name));
        foreach (var name in (string[])["Scout", "Moss"]) // one at a time
        {
            Game.RunUntil(() => hint.Text == $"{name} has rested well. A gem for you!", limit: 5);
            Game.RunUntil(() => hint.Text.Length == 0, limit: 5);
        }

        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        VadoTreeBuilding.RemainingRestingGems = 10;
        foreach (var neighbour in Neighbours) RestThanks.Leave(neighbour);
        PassingHint.Mention("KnowsRested", "Hint_AllRested", "Hint_AllRestedAgain", () => shown++);
        Game.Run(10);
        Assert.Equal(0, shown);
        Menu.GoBack();
        Game.RunUntil(() => shown == 1, limit: 2);
        for (var frame = 0; frame < 300; frame++)
        {
            Game.Step();
            Assert.Equal("", hint.Text);
        }
    }

    [Fact]
    public void The_last_gem_comes_with_a_word_about_when_there_are_new_ones()
    {
        var (scout, gems) = (Neighbour("scout"), Money.Gems);
        foreach (var other in Neighbours.Where(n => n != scout).ToArray()) other.Owner.Active = false; // what they say would come first
        VadoTreeBuilding.RemainingRestingGems = 1;
        while (Money.Gems == gems)
        {
            MakeTired(scout);
            Wait(() => scout.State == CharacterState.Resting);
            scout.CompleteRestingTimer();
        }
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        Game.RunUntil(() => hint.Text == Localization.GetFormat("Hint_LastGem", "Scout"), limit: 10);
        Game.Run(1);
        Game.SaveScreenshot("last-gem");
        Assert.Equal(0, VadoTreeBuilding.RemainingRestingGems);
    }

    [Fact]
    public void Who_is_tired_and_finds_no_seat_is_explained_once_and_to_whoever_asks()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        var seats = Building("bench.rest").ActivityBuilding!.Spots.Count;
        foreach (var neighbour in Neighbours) MakeTired(neighbour);
        const string words = "is tired, and every seat is taken. The store has more of them!";
        Game.RunUntil(() => hint.Text.EndsWith(words, StringComparison.Ordinal), 60);
        Assert.Equal(seats, Neighbours.Count(static n => n.State == CharacterState.Resting)); // nobody is still on the way to one
        Game.Run(0.5f);
        Game.SaveScreenshot("no-seat");
        Game.RunUntil(static () => SaveManager.GetPersistentVariable("Tutorial", "KnowsTired", false), 60);
        Live(15, () => Assert.Equal("", hint.Text));
        TapSpeaker(words);
    }

    [Fact]
    public void Whoever_taps_on_and_on_hears_of_the_missing_seat_as_soon_as_somebody_wants_one()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        foreach (var neighbour in Neighbours) MakeTired(neighbour);
        for (var seconds = 0f; !hint.Text.Contains("every seat", StringComparison.Ordinal);)
        {
            Game.Tap(Screen.Size * new Vector2(0.75f, 0.6f));
            Game.Run(0.15f);
            if (Neighbours.Exists(static n => n.LacksSeat)) seconds += 0.15f;
            Assert.True(seconds < 8, "Nobody says it.");
        }
        Assert.False(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void Whoever_was_in_a_window_hears_it_of_somebody_who_still_has_no_seat()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        foreach (var neighbour in Neighbours) MakeTired(neighbour);
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Wait(static () => Neighbours.Any(static n => n.State == CharacterState.NeedsRest));
        var first = Neighbours.First(static n => n.State == CharacterState.NeedsRest);
        Wait(() => first.State == CharacterState.Resting);
        foreach (var neighbour in Neighbours.Where(static n => n.State != CharacterState.Resting).ToArray()) MakeTired(neighbour);
        Wait(() => Neighbours.Any(n => n != first && n.LacksSeat));
        Menu.GoBack();
        Game.RunUntil(() => hint.Text.Contains("every seat", StringComparison.Ordinal), limit: 10);
        Assert.Contains(Neighbours, n => n.LacksSeat && hint.Text.StartsWith(n.ForestCharacter.DisplayName, StringComparison.Ordinal));
    }

    [Fact]
    public void Where_no_place_to_rest_is_sold_any_more_nobody_speaks_of_one()
    {
        var (bench, tent) = (BuildingDataOf("bench.rest"), BuildingDataOf("tent.rest"));
        var usual = (bench.TimesCanBeBought, tent.TimesCanBeBought);
        (bench.TimesCanBeBought, tent.TimesCanBeBought) = (1, 0);
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        for (var minute = 0; minute < 3; minute++)
        {
            foreach (var neighbour in Neighbours.Where(static n => n.State != CharacterState.Resting).ToArray()) MakeTired(neighbour);
            Live(30, () => Assert.DoesNotContain("is tired", hint.Text, StringComparison.Ordinal));
        }
        TapSpeaker("is tired, and every seat is taken. One will be free soon.");
        Game.RunUntil(() => hint.Text.Length == 0, 10);
        Game.Run(1);
        Assert.False(SaveManager.GetPersistentVariable("Tutorial", "KnowsTired", true)); // what the store has is still to be told
        (bench.TimesCanBeBought, tent.TimesCanBeBought) = usual;
    }

    private void TapSpeaker(string words)
    {
        Wait(static () => Neighbours.Any(static n => n.LacksSeat));
        var sad = Neighbours.First(static n => n.LacksSeat);
        CameraController.instance.SetStaticPosition(sad.Owner.Transform.WorldPosition);
        Live(0.5f);
        Game.Tap(Camera.Main!.ToScreen(sad.Owner.Transform.WorldPosition + new Vector2(0, 0.3f)));
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        Game.RunUntil(() => hint.Text == sad.ForestCharacter.DisplayName + " " + words, 2);
    }

    [Fact]
    public void A_gem_is_seen_flying_also_from_a_neighbour_who_is_out_of_sight()
    {
        var neighbour = Neighbours[0];
        neighbour.Owner.Transform.WorldPosition = new Vector2(-60, -40);
        for (var i = 0; i < 20; i++)
        {
            neighbour.GiveCurrencyReward(1, CurrencyType.Gems);
            Game.Step(0.02f);
            foreach (var one in Scenes.FindAll<ParticleUI>())
            {
                var gem = one.Owner.Transform.ToScreen(Vector2.Zero);
                Assert.True(gem.X > 0 && gem.X < Screen.Width && gem.Y > 0 && gem.Y < Screen.Height, $"It is at {gem}.");
            }
        }
    }

    [Fact]
    public void The_rest_for_all_waits_until_it_comes_again()
    {
        var button = Scenes.Find<RestAdButton>()!._Button;
        Assert.True(button.Active);
        RestCharactersController.Instance!.MakeAllCharactersRest();
        var asleep = Scenes.Find<RestAdButton>()!;
        Assert.Equal((false, true, "5:00"), (button.Active, asleep.CooldownView.Active, asleep.Countdown.Text));
        Game.Clock.Advance(TimeSpan.FromHours(-1)); // it takes no longer for that
        Live(299);
        Assert.Equal((false, true), (button.Active, asleep.CooldownView.Active));
        Live(3);
        Assert.Equal((true, false), (button.Active, asleep.CooldownView.Active));
        RestCharactersController.Instance!.MakeAllCharactersRest();
        Game.Clock.Advance(TimeSpan.FromHours(-1)); // somebody sets the clock right
        Live(302);
        Assert.True(button.Active);
        Roster.SavedData.savedCharacters.Clear();
        RestCharactersController.Instance.CheckADTimer();
        Assert.False(button.Active); // nobody is there to rest
    }

    [Fact]
    public void Where_there_is_room_for_all_no_place_is_sold()
    {
        Money.AddCoins(5000);
        var before = Money.Coins;
        var all = Resources.Load<CharactersDatabase>("CharactersDatabase")!.Characters.Count;
        Roster.IncreaseMaxCapacity();
        Assert.Equal((before, all), (Money.Coins, Roster.SavedData.currentCapacity));
        Roster.SavedData.currentCapacity--;
        Roster.IncreaseMaxCapacity();
        Roster.IncreaseMaxCapacity();
        Assert.Equal((before - 200, all), (Money.Coins, Roster.SavedData.currentCapacity));
        Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        Assert.Equal($"Capacity: 3 / {all}", Scenes.Find<CapacityUI>()!._CapacityText.Text);
    }

    [Fact]
    public void The_great_tree_shows_who_stands_behind_it_while_the_mouse_is_there()
    {
        var crown = Building("vado.tree").Owner.GetBelow<SeeThrough>().Single().Parts[0];
        var hidden = Neighbours[0].Owner.Transform;
        (hidden.WorldPosition, hidden.WorldDepth) = (new Vector2(-0.25f, 2), 2);
        Hover(new Vector2(0, 1.5f)); // over the crown, with nobody near
        Assert.Equal(1, crown.Opacity);
        Hover(new Vector2(-0.25f, 2.2f));
        Assert.Equal(0.5f, crown.Opacity, 0.001f);
        Hover(new Vector2(3, 2));
        Assert.Equal(1, crown.Opacity);

        void Hover(Vector2 at)
        {
            Touches.Hover(Camera.Main!.ToScreen(at));
            Game.Run(0.4f);
        }
    }
}
