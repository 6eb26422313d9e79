/*
 * Follows the daily life of three neighbours in a village with one bench: work, walks, rests,
 * taps, names and clothes, and the gems, ads and hints that belong to a rest. The tests mostly let
 * the game run with Wait or Live until a neighbour's State changes, and then check the figure, the
 * workshop or the save. MakeTired is the short way to a rest. Where events or hints of others
 * would disturb a test, it makes the other neighbours inactive, and after a Restart it fetches its
 * neighbours anew.
 */
namespace Fernhallow.Tests;

public sealed class NeighbourTests : SettledVillage
{
    public NeighbourTests() : base(3, "bench.rest")
    {
        // marks the first wish as fulfilled, because a neighbour with a wish would wait for the player
        var wishes = EssentialTasksController.Instance;
        wishes.GetEssentialTaskSaveData(wishes.EssentialTasksData.EssentialTasks[0]).IsCompleted = true;
        // Saved as well, so that the wish stays fulfilled in tests that restart the game.
        wishes.SaveEssentialTasksData();
    }

    /// <summary>
    /// With no requests left, GetNewRequest leads to a rest. The neighbour still has to find a seat
    /// and walk to it, so callers wait for Resting, or for NeedsRest if no seat is free.
    /// </summary>
    private static void MakeTired(CharacterRequest neighbour)
    {
        neighbour.ForestCharacter.RemainingRequestsToDo = 0;
        neighbour.GetNewRequest();
    }

    [Fact]
    public void A_tap_reaches_a_neighbour_in_front_of_a_house_but_no_neighbour_behind_a_house()
    {
        var (neighbour, house) = (Neighbours[0], Building("mushroom.building").Owner);
        neighbour.EnableCollider(true);
        // The same offset shifts the height and the depth. At -0.25 the neighbour is lower on the
        // screen and in front of the house, at 0.25 it is higher and behind it.
        foreach (var (offset, isTapped) in new[] { (-0.25f, true), (0.25f, false) })
        {
            var at = house.Transform.WorldPosition + new Vector2(0, offset);
            (neighbour.Owner.Transform.WorldPosition, neighbour.Owner.Transform.WorldDepth) = (at, house.Transform.WorldDepth + offset);
            Game.Run(0.02f);
            // Asks which area would get a tap on the body, 0.3 above the feet, without tapping.
            var front = TapArea.At(Camera.Main!.ToScreen(neighbour.Owner.Transform.WorldPosition + new Vector2(0, 0.3f)));
            Assert.Equal(isTapped ? neighbour.Owner : house, front?.Owner);
        }
    }

    [Theory] // with each seed, the neighbours walk along another part of the street
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(14)]
    public void A_passing_neighbour_takes_no_taps_from_a_neighbour_with_a_wish(int seed)
    {
        Dice.Seed(seed);
        var (scout, moss) = (Neighbour("scout"), Neighbour("moss"));
        Wait(() => scout.State == CharacterState.GoingToRequest);
        // The cell diagonally before the workshop, where the walk ends.
        var door = scout.CurrentBuildingForRequest!.BuildingObject.CurrentCoord + new Vector3Int(-1, -1);
        // The third cell of scout's path to this door, so that scout is likely to come close to
        // whoever waits there.
        var cell = SnuvelPathfinding.Instance!.FindCoordsPath(scout.Cell, door)![2];
        // Makes moss wait for a stroke in the middle of the way. The state is set before the
        // request begins.
        moss.State = CharacterState.Pet;
        moss.Begin(new RequestPet());
        moss.StandOn(cell);
        moss.MoveCharacterToCoord(cell);
        var nearest = float.MaxValue;
        while (scout.State == CharacterState.GoingToRequest)
        {
            Game.Step(0.05f);
            var distance = scout.Owner.Transform.WorldPosition - moss.Owner.Transform.WorldPosition;
            nearest = MathF.Min(nearest, distance.Length());
            // The distance points from moss to scout. Less than 0.1 to the side and up to 0.3
            // below means that scout covers moss: (0.05, -0.2) fails, while (0.15, -0.2) is far
            // enough aside.
            Assert.False(MathF.Abs(distance.X) < 0.1f && distance.Y is < 0 and > -0.3f, $"It walks by at {distance}.");
        }
        // If scout had taken another street, the checks in the loop would have passed without a
        // meeting.
        Assert.True(nearest < 0.3f, "It went another way.");

        var strokes = 0;
        moss.OnCharacterPet += (_, _) => strokes++;
        CameraController.instance.SetStaticPosition(moss.Owner.Transform.WorldPosition);
        scout.InteractionSpot = null;
        // Now the meeting is forced: scout stands 0.05 lower than moss and thus in front, but the
        // tap must still reach moss.
        scout.Owner.Transform.WorldPosition = moss.Owner.Transform.WorldPosition - new Vector2(0, 0.05f);
        Game.Run(0.05f);
        Game.Tap(moss.Owner.Transform.ToScreen(new Vector2(0, 0.3f)));
        Assert.Equal(1, strokes);
    }

    [Fact]
    public void In_a_tutorial_a_neighbour_starts_to_work_after_a_tap_only_if_it_is_highlighted()
    {
        var moss = Neighbour("moss");
        moss.State = CharacterState.Pet;
        moss.Begin(new RequestPet());
        CameraController.instance.SetStaticPosition(moss.Owner.Transform.WorldPosition);
        var tutorial = moss.Owner.Get<CharacterTutorialRequest>()!;
        // The tutorial runs, but its button is disabled, so the first tap may change nothing.
        tutorial.EnableHandTutorial(true);
        tutorial.EnableRequestButton(false);
        Game.Run(0.5f);
        Tap();
        // The request is still the one from the start, which shows that the tap was ignored.
        Assert.IsType<RequestPet>(moss.request);
        tutorial.EnableRequestButton(true);
        Tap();
        // With the button enabled, the same tap sends the neighbour to work, and the button
        // disappears.
        Assert.Equal((CharacterState.GoingToRequest, false), (moss.State, tutorial.RequestButton.Owner.ActiveInScene));

        void Tap()
        {
            Game.Tap(tutorial.RequestButton.Owner.Transform.ToScreen(Vector2.Zero));
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void A_tap_makes_a_worker_wave_and_a_long_press_picks_up_its_house()
    {
        var scout = Neighbour("scout");
        Wait(() => scout.State == CharacterState.DoingRequest);
        // Gives the work animation time to start, because its clip is remembered in the next line
        // for the comparison after the greeting.
        Live(1);
        var (figure, work) = (scout.AnimatorController!.Figure, scout.AnimatorController.Figure.Clip);
        CameraController.instance.SetStaticPosition(scout.Owner.Transform.WorldPosition);
        Live(0.5f);
        // Calculated after the camera has moved, as the point on the screen would be wrong
        // otherwise.
        var body = scout.Owner.Transform.ToScreen(new Vector2(0, 0.3f));
        Game.Tap(body);
        // Checked right after the tap: the clip changes at once, but the neighbour stays at work.
        Assert.Equal((FigureClips.Greet, CharacterState.DoingRequest), (figure.Clip, scout.State));
        Assert.NotNull(scout.AnimatorController.EmotionController);
        // Long enough for the greeting to end, after which the earlier clip must play again.
        Live(2.5f);
        Assert.Equal((work, CharacterState.DoingRequest), (figure.Clip, scout.State));

        // The finger stays down for a second before it is lifted, which makes this a long press
        // and not a tap.
        Touches.Touch(0, TouchPhase.Pressed, body);
        Game.Run(1);
        Touches.Touch(0, TouchPhase.Released, body);
        Assert.Equal(scout.CurrentBuildingForRequest!.BuildingObject, Builder.PlacingObject);
    }

    /// <param name="right">Building that hides the right side of the workshop, or an empty text.</param>
    /// <param name="left">Building that hides the left side of the workshop, or an empty text.</param>
    /// <param name="side">Side at which the neighbour works: 1 for the right one, -1 for the left one, 0 for the front corner or the street
    /// before it.</param>
    [Theory]
    [InlineData("", "", 1)]
    [InlineData("gems.specialbuilding", "", -1)]
    [InlineData("gems.specialbuilding", "bench.rest", 0)]
    [InlineData("tailor.building", "dairy.building", 0)]
    public void A_neighbour_works_where_its_face_is_visible(string right, string left, int side)
    {
        // With the workshop at (7, 1), a building at (6, 1) hides its left side and one at (7, 0)
        // its right side.
        var (scout, workshop) = (Neighbour("scout"), new Vector3Int(7, 1));
        PlaceBuilding("fisher.building", workshop);
        if (left.Length > 0) PlaceBuilding(left, workshop - new Vector3Int(1, 0));
        // Holding the workshop and beginning the work directly saves the walk to it.
        scout.HoldBuilding(Building("fisher.building").ActivityBuilding!);
        scout.Begin(new RequestDoing());
        Live(1);
        // The right side is blocked only after the work has begun, so the neighbour has to change
        // its place while it works.
        if (right.Length > 0) PlaceBuilding(right, workshop - new Vector3Int(0, 1)); // the neighbour is already at work
        Live(1);
        CameraController.instance.SetStaticPosition(scout.Owner.Transform.WorldPosition);
        Live(0.5f);
        Game.SaveScreenshot($"worker-{right}{left}");
        Assert.Equal(CharacterState.DoingRequest, scout.State);
        var feet = scout.Owner.Transform.WorldPosition;
        var aside = feet.X - Building("fisher.building").Owner.Transform.WorldPosition.X;
        // Less than 0.05 to the side counts as the middle. A worker 0.2 to the left gives -1 and
        // has to look left, while in the other two cases it looks right.
        Assert.Equal((side, side < 0), (MathF.Abs(aside) < 0.05f ? 0 : MathF.Sign(aside), scout.AnimatorController!.Figure.LooksLeft));
        // A smaller depth is nearer to the viewer. A building in front of the neighbour must not
        // be opaque at the height of its face, 0.43 above the feet.
        Assert.DoesNotContain(MainScene.PlacedBuildings.SelectMany(static b => b.Owner.GetBelow<SpriteRenderer>()), house =>
            house.Owner.Transform.WorldDepth < scout.Owner.Transform.WorldDepth && house.IsOpaqueAt(feet + new Vector2(0, 0.43f)));
    }

    [Fact]
    public void A_neighbour_never_works_where_another_one_waits()
    {
        var (scout, moss, workshop) = (Neighbour("scout"), Neighbour("moss"), new Vector3Int(7, 1));
        PlaceBuilding("fisher.building", workshop);
        PlaceBuilding("dairy.building", workshop - new Vector3Int(1, 0));
        PlaceBuilding("tailor.building", workshop - new Vector3Int(0, 1)); // now only the street is a good place to work
        moss.State = CharacterState.Photo;
        moss.Begin(new RequestPhoto());
        // This is the cell (6, 0), the street diagonally before the workshop at (7, 1), and so the
        // place that scout would want.
        moss.StandOn(workshop - new Vector3Int(1, 1));
        moss.MoveCharacterToCoord(workshop - new Vector3Int(1, 1));
        scout.HoldBuilding(Building("fisher.building").ActivityBuilding!);
        scout.Begin(new RequestDoing());
        Live(1);
        // At least 0.15 keeps the two figures apart, and at most 1 shows that scout still works
        // nearby and has not been sent away.
        Assert.InRange(Vector2.Distance(scout.Owner.Transform.WorldPosition, moss.Owner.Transform.WorldPosition), 0.15f, 1);
    }

    [Fact]
    public void Neighbours_walk_around_the_rock_beside_the_great_tree()
    {
        var (scout, door) = (Neighbour("scout"), new Vector3Int(5, 4));
        // The building stands at (6, 5), so that its front corner is the door cell (5, 4). The
        // walks start two cells away, at (3, 4).
        PlaceBuilding("fisher.building", door + new Vector3Int(1, 1));
        var rocks = Scenes.FindAll<ShakeOnTap>().Where(static p => p.Owner.Name == "rock").Select(static p => p.Owner.Transform.WorldPosition)
            .ToArray();
        for (var walk = 0; walk < 5; walk++)
        {
            // The workshop is released first, so that each of the five walks starts under the same
            // conditions.
            scout.ReleaseBuilding();
            scout.StandOn(door - new Vector3Int(2, 0));
            scout.MoveCharacterToCoord(door - new Vector3Int(2, 0));
            scout.HoldBuilding(Building("fisher.building").ActivityBuilding!);
            scout.GoToRequest();
            var nearest = float.MaxValue;
            while (scout.State == CharacterState.GoingToRequest)
            {
                Game.Step(0.05f);
                // Keeps the smallest distance to a rock over the whole walk, sampled every 0.05
                // seconds.
                nearest = MathF.Min(nearest, rocks.Min(r => Vector2.Distance(r, scout.Owner.Transform.WorldPosition)));
            }
            // The lower limit shows that nobody walks through the rock. The upper one shows that
            // the way led past it, without which the test would be empty.
            Assert.InRange(nearest, 0.14f, 0.5f);
        }
    }

    [Fact]
    public void Neighbours_never_wait_inside_a_parcel_or_a_jar()
    {
        var rewards = Scenes.FindAll<HiddenReward>().Select(static r => r.Owner.Transform.WorldPosition).ToArray();
        // Makes sure that the rewards were found, because the check below would pass with an empty
        // list.
        Assert.Equal(4, rewards.Length);
        // One cell would prove little, so many are drawn and each is compared with the four
        // rewards.
        for (var i = 0; i < 400; i++)
        {
            var cell = StandingPlaces.Anywhere()!.Value;
            Assert.DoesNotContain(rewards, r => Vector2.Distance(r, IsoGrid.Center(cell.x, cell.y)) < 0.2f);
        }
    }

    [Fact]
    public void Paths_avoid_the_crown_of_the_great_tree_if_there_is_a_way_around_it()
    {
        Game.Run(4);
        // The direct way between these two cells leads past the great tree, whose crown covers the
        // cell (2, 2).
        var path = SnuvelPathfinding.Instance!.FindCoordsPath(new Vector3Int(-1, 3), new Vector3Int(5, 0));
        Assert.NotEmpty(path);
        Assert.DoesNotContain(path, static c => StandingPlaces.IsUnderCrown(IsoGrid.Center(c.x, c.y)));
        // The counter-check: the method does recognise a place under the crown, so the result
        // above means something.
        Assert.True(StandingPlaces.IsUnderCrown(IsoGrid.Center(2, 2)));
    }

    [Fact]
    public void After_work_a_neighbour_rests_on_the_bench_and_then_works_again()
    {
        var scout = Neighbour("scout");
        var (goodsCount, states) = (0, new List<CharacterState>());
        // This event is static and counts the goods of the whole village. That is one reason why
        // the other neighbours are made inactive below.
        CharacterRequest.OnResourceSpawned += (_, _) => goodsCount++;
        scout.OnCharacterUpdate += c =>
        {
            states.Add((CharacterState)c.CurrentCharacterState);
        };
        // Copied to an array first, so that the loop doesn't depend on the list staying unchanged
        // while neighbours become inactive.
        foreach (var other in Neighbours.Where(n => n != scout).ToArray()) other.Owner.Active = false;
        Wait(() => scout.State == CharacterState.DoingRequest);
        var home = scout.CurrentBuildingForRequest!;
        Live(1);
        Assert.Equal(home.BuildingData.BuildingAnimationKeys + "1", scout.AnimatorController!.Figure.Clip);
        // A workshop in use is taken off the list, so that nobody else is sent there. After the
        // work it must be back.
        Assert.DoesNotContain(home, Requests.AvailableTaskBuildings);
        // The workshop and the neighbour count down separately, and the two may differ by at most
        // 0.6 seconds.
        Assert.InRange(home.timerRequestBuilding!.RemainingTime - scout.timeLeft, -0.6, 0.6);
        Wait(() => scout.State == CharacterState.OnCooldown);
        // The workshop's timer must end together with the neighbour's work, so that the workshop is free again.
        Assert.InRange(home.timerRequestBuilding.RemainingTime, 0, 0.1);
        Assert.Equal(3, goodsCount);
        Assert.Contains(home, Requests.AvailableTaskBuildings);
        Wait(() => scout.State == CharacterState.Resting, 600);
        // The reward can be coins or a gem, so both are added up with a gem as 100 coins.
        var coins = Money.Coins + 100 * Money.Gems;
        Wait(() => scout.State == CharacterState.OnCooldown);
        Assert.InRange(Money.Coins + 100 * Money.Gems - coins, 10, 199); // the player may have sold goods in the meantime
        // A rest gives the neighbour two new requests.
        Assert.Equal(2, scout.ForestCharacter.RemainingRequestsToDo);
        // The state None belongs to the introduction, so a neighbour that already lives here must
        // never report it.
        Assert.DoesNotContain(CharacterState.None, states);
    }

    [Fact]
    public void A_neighbour_walks_happily_after_a_rest_and_slowly_when_it_is_tired()
    {
        var scout = Neighbour("scout");
        Wait(() => scout.State == CharacterState.Resting, 600);
        // A rest gives two requests, so the first two walks lead to work. The third one comes when
        // none are left, and the neighbour is tired.
        Assert.Equal(FigureClips.WalkGladly, NextWalk());
        Assert.Equal(FigureClips.Walk, NextWalk());
        Assert.Equal(FigureClips.WalkTired, NextWalk());

        string NextWalk()
        {
            // A walk that is still going on has to end first, or two calls in a row would report
            // the same one.
            Wait(() => scout.State != CharacterState.GoingToRequest);
            Wait(() => scout.State == CharacterState.GoingToRequest, 600);
            return scout.AnimatorController!.Figure.Clip;
        }
    }

    [Fact]
    public void The_sound_of_steps_changes_from_path_to_wood_at_a_workshop()
    {
        var steps = new List<string>();
        foreach (var other in Neighbours.Where(static n => n != Neighbour("scout")).ToArray()) other.Owner.Active = false;
        // The condition also collects the sounds each time it is checked. It cuts the name at the
        // first underscore and notes it only when it differs from the last one, so repeated steps
        // on one ground give one entry.
        Wait(() =>
        {
            foreach (var name in Sounds.Playing.Select(static s => s.Clip!.Name.Split('_')[0]))
            {
                if (name.StartsWith("Steps", StringComparison.Ordinal) && steps.LastOrDefault() != name) steps.Add(name);
            }
            return Neighbour("scout").State == CharacterState.DoingRequest;
        });
        Assert.Equal(("StepsPath", "StepsWood"), (steps[^2], steps[^1]));
        // Wood is heard once, at the end, so no part of the way before the workshop sounds like
        // it.
        Assert.Single(steps, "StepsWood");
    }

    [Fact]
    public void Repeated_orders_to_rest_start_only_one_task()
    {
        var scout = Neighbour("scout");
        Building("bench.rest").ActivityBuilding!.InteractingSpots.Clear(); // removes the only place to rest
        MakeTired(scout);
        // Without a seat the neighbour stays in this state, in which the orders below reach it.
        Wait(() => scout.State == CharacterState.NeedsRest);
        var startedTasks = 0;
        // The event is static, so the others are made inactive before the orders are given. Their
        // tasks would be counted too.
        CharacterRequest.OnRequestStart += () => startedTasks++;
        foreach (var other in Neighbours.Where(n => n != scout).ToArray()) other.Owner.Active = false;
        for (var i = 0; i < 3; i++) RestCharactersController.Instance!.MakeAllCharactersRest();
        Wait(() => scout.State == CharacterState.DoingRequest);
        Live(10);
        // Three orders may start one task, and no building may keep an interaction that is still
        // waiting for a neighbour.
        Assert.Equal((1, 0), (startedTasks, MainScene.PlacedBuildings.Sum(static b => b.ActivityBuilding?.WaitingInteractions ?? 0)));
    }

    [Fact]
    public void A_neighbours_new_name_is_saved_and_used_in_dialogues()
    {
        // After saving and loading, the roster works with newly loaded records. A new name must
        // therefore find its way from there to the neighbour.
        Roster.SaveData();
        Roster.LoadData();
        Assert.True(Roster.GetCharacterById("character.moss", out var record));
        record!.Name = "Fern"; // renames the neighbour in the roster only, as the wardrobe does
        Roster.OnNameChange(record);
        // A minute of play gives the game the chance to save again, which must not bring the old
        // name back.
        Live(60);
        Restart();
        Assert.Equal("Fern", Neighbour("moss").ForestCharacter.Name);
        Assert.Equal("Fern", SpeakerNames.Of("Moss"));

        // The original names of neighbours are translated. A name stays translated even if the player has confirmed it without a change.
        Assert.True(Roster.GetCharacterById("character.crumb", out var crumb));
        Roster.OnNameChange(crumb!);
        // Spanish comes first and last, so the name has to change in both directions. The name
        // chosen by the player stays the same in each language.
        foreach (var (language, name) in ((string, string)[])[("es", "Miga"), ("en", "Crumb"), ("es", "Miga")])
        {
            Localization.Instance.SelectLanguage(language);
            Assert.Equal((name, name, "Fern"), (crumb!.Name, SpeakerNames.Of("Crumb"), Neighbour("moss").ForestCharacter.Name));
        }
        // The loop ended with Spanish, so this is the language after the restart.
        Restart();
        Assert.Equal("Miga", Neighbour("crumb").ForestCharacter.Name);
    }

    [Fact]
    public void Names_are_shown_exactly_as_typed_and_an_empty_name_restores_the_original()
    {
        // Contains a tag, a placeholder of a format and the braces of a text variable, each of
        // which could be replaced or swallowed on the way to the screen.
        const string typed = "<b>{0}{%OK}<i>";
        Show<CharCustomatizationUI>(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        Rename(typed);
        // Searches for a short fragment, because labels may hold invisible characters between
        // those that were typed.
        var names = Scenes.FindAll<Label>().Where(static l => l.Text.Contains("0}", StringComparison.Ordinal)).ToArray();
        Game.SaveScreenshot("typed-name");
        Assert.NotEmpty(names);
        Assert.All(names, AssertAsTyped);
        // Shows the name in a hint and in a dialogue.
        names[0].Text = Localization.GetFormat("Hint_Tired", Neighbour("moss").ForestCharacter.DisplayName);
        AssertAsTyped(names[0]);
        // The name is inserted by the first substitution and then passes through the second, which
        // must leave its braces alone.
        names[0].Text = SubstituteText.SubstituteVariables(Localization.SubstituteVariables("{$Names:Moss}!"), null);
        AssertAsTyped(names[0]);
        // Shows the name on a piece of clothing that the player wears.
        AvatarManager.Instance.UpdateName(typed);
        var worn = AvatarManager.Instance.SavedData.AvatarClothes[0].ClothesID;
        names[0].Text = CharCustomizeController.DescribeWearer(ClothesInventoryController.Instance.GetClothesByID(worn)!);
        AssertAsTyped(names[0]);

        Rename("María Rosalía de Castro");
        // Dialogues use a shorter form of a long name, here the first two of four words.
        Assert.Equal("¡Buenos días, María Rosalía!", $"¡Buenos días, {SpeakerNames.Of("Moss")}!");
        // A name of spaces counts as empty.
        Rename("  ");
        Assert.Equal(("Moss", "Moss"), (Neighbour("moss").ForestCharacter.Name, SpeakerNames.Of("Moss")));
        Rename("Musgo"); // the player has chosen this name, so it is never translated, although it is the Spanish original name
        foreach (var language in (string[])["es", "en"])
        {
            // The language is chosen before the game starts, so the name is loaded under each of
            // the two languages.
            Restart(before: () => Localization.Instance.SelectLanguage(language));
            Assert.Equal(("Musgo", "Musgo"), (Neighbour("moss").ForestCharacter.Name, SpeakerNames.Of("Moss")));
        }

        void Rename(string name)
        {
            var window = NameChangeUI.Open()!;
            window.SetCharacter(Neighbour("moss").ForestCharacter);
            window._NameInputField.Value = name;
            window.ConfirmNameChange();
            // Lets the window close before the labels are read.
            Game.Run(0.6f);
        }

        static void AssertAsTyped(Label label)
        {
            // Removes the invisible word joiners that the label may contain, and then expects the
            // typed characters without any change.
            Assert.Contains(typed, label.Text.Replace("\u2060", "", StringComparison.Ordinal), StringComparison.Ordinal);
            Assert.Equal(label.Text.Length, label.CharacterCount); // no part of the name was parsed as a tag
        }
    }

    [Fact]
    public void Neighbours_wear_their_own_clothes_until_the_player_changes_them()
    {
        var (moss, sailor) = (Neighbour("moss"), ClothesInventoryController.Instance.GetClothesByID("sailor")!);
        var figure = moss.AnimatorController!.Figure;
        Assert.True(figure.IsWearing("clothes-shirt-knit") && figure.IsWearing("clothes-head-acorn"));
        Roster.UpdateCharacterClothes(sailor, moss.ForestCharacter);
        // The new shirt replaces the old one at once, and the acorn on the head stays, as it
        // belongs to another part of the body.
        Assert.True(figure.IsWearing("clothes-shirt-sailor") && figure.IsWearing("clothes-head-acorn"));
        Restart();
        Assert.True(Neighbour("moss").AnimatorController!.Figure.IsWearing("clothes-shirt-sailor"));
    }

    [Fact]
    public void A_task_takes_no_longer_if_the_clock_is_set_back()
    {
        var scout = Neighbour("scout");
        Wait(() => scout.State == CharacterState.DoingRequest);
        // The full length of the task is used as the limit, although a part of it has already
        // passed.
        var length = scout.ForestCharacter.TaskTime;
        Game.Clock.Advance(TimeSpan.FromHours(-3));
        // If the task followed the clock alone, it would now last three hours longer and miss this
        // limit.
        Wait(() => scout.State != CharacterState.DoingRequest, length + 2);
    }

    [Fact]
    public void A_worker_moves_with_its_house_and_neighbours_step_aside_for_new_buildings()
    {
        var scout = Neighbour("scout");
        Wait(() => scout.State == CharacterState.DoingRequest);
        var house = scout.CurrentBuildingForRequest!.BuildingObject;
        house.EnterBuildingMode(true);
        Live(1);
        // Takes the last of the available places and moves the house there together with its
        // worker.
        Builder.SetCoordPosition(Builder.GetAvailableCoordsForContent(house.CurrentSize, house.ContentMask)![^1]);
        Builder.ConfirmPlacing();
        Live(1);
        // The positions must be exactly equal: the worker stands at the spot of the moved house
        // and not where it was before.
        Assert.Equal(scout.InteractionSpot!.SpotPosition, scout.Owner.Transform.WorldPosition);
        // Each call takes one workshop off the list until none is left. In this way the whole list
        // can be examined, and it is filled again two lines later.
        var free = new List<ActivityBuilding>();
        while (Requests.GetAvailableTaskBuildingForRequest() is { } other) free.Add(other);
        Assert.DoesNotContain(house.ActivityBuilding, free); // no other neighbour can work there
        free.ForEach(Requests.AddAvailableBuildingForRequest);

        // The marked cell is the place that a neighbour keeps while it stands in the village, so
        // it is null for one at work.
        Wait(() => scout.MarkedCell != null);
        var cell = scout.MarkedCell!.Value;
        // Permits a building on this cell, so that it can be placed right on the neighbour.
        GridController.Instance.MyTilemap[cell].Content |= PlaceableContents.Plot;
        PlaceBuilding("resources.upgrade", cell);
        Assert.NotEqual(cell, scout.MarkedCell);
        var otherCell = scout.MarkedCell!.Value;
        GridController.Instance.MyTilemap[otherCell + new Vector3Int(-1, -1)].Content |= PlaceableContents.Plot;
        PlaceBuilding("clothes.store", otherCell + new Vector3Int(-1, -1));
        Assert.NotEqual(otherCell, scout.MarkedCell); // the neighbour moves away, as the new building in front would hide it
        // The neighbour has moved away twice, and the first cell must not be marked as occupied
        // any longer.
        Assert.Equal(0, GridController.Instance.MyTilemap[cell].Content & PlaceableContents.Visitor);
    }

    [Fact]
    public void A_neighbour_works_on_the_left_of_its_workshop_if_another_building_hides_the_right_side()
    {
        var (scout, kind) = (Neighbour("scout"), BuildingDataOf("mill.building"));
        var free = Builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)!;
        // Looks for a free place whose neighbour on the right, one less in y, is free too: for
        // example (4, 2) with (4, 1). The mill gets the first and the dairy the second.
        var (at, before) = free.Select(static c => (c, c + new Vector3Int(0, -1))).Last(pair => free.Contains(pair.Item2));
        PlaceBuilding("mill.building", at);
        Assert.False(WorksAtLeft());
        PlaceBuilding("dairy.building", before);
        Assert.True(WorksAtLeft());

        // Sends the neighbour to the spot without a walk, so that its side is chosen anew for the
        // buildings standing now. It also checks that the figure looks to that side.
        bool WorksAtLeft()
        {
            var mill = Building("mill.building");
            scout.HoldBuilding(mill.ActivityBuilding!);
            scout.MoveToSpot(mill.ActivityBuilding!, mill.ActivityBuilding!.InteractingSpots[0]);
            var isLeft = scout.Owner.Transform.WorldPosition.X < mill.Owner.Transform.WorldPosition.X;
            Assert.Equal(isLeft, scout.AnimatorController!.Figure.LooksLeft);
            return isLeft;
        }
    }

    [Fact]
    public void Neighbours_with_invalid_saved_records_return_to_work()
    {
        // The unknown state is reported in the log, and without this line the message would count
        // as a failure.
        Game.Expect("Character state not handled: 77");
        Restart(before: static () =>
        {
            var roster = SaveManager.GetPersistentVariable<CharactersSavedData>("cb97373d-dcc8-4ddb-b847-310be078b83e")!;
            roster.savedCharacters[0].CurrentCharacterState = 77;
            // The others are saved as being at work, so that their building and the end of their
            // task matter when the game loads them.
            foreach (var worker in roster.savedCharacters.Skip(1)) worker.CurrentCharacterState = (int)CharacterState.DoingRequest;
            // The three records have one error each: a state that doesn't exist, a building that
            // doesn't exist and a date that can't be read.
            roster.savedCharacters[1].CurrentBuildingID = "no.such.house";
            roster.savedCharacters[2].FinishTaskDate = "soon";
            SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
        });
        var atWork = new HashSet<CharacterRequest>(); // collects the neighbours over time, because they don't all work at once
        Assert.Equal(3, Neighbours.Count);
        Wait(() =>
        {
            atWork.UnionWith(Neighbours.Where(static n => n.State == CharacterState.DoingRequest));
            // A set keeps each neighbour once, so the count reaches three only when all of them
            // have worked.
            return atWork.Count == 3;
        }, 120);
    }

    [Fact]
    public void Two_new_neighbours_introduce_themselves_one_after_the_other()
    {
        // In this state the neighbours count as strangers, so both want to introduce themselves
        // after the restart.
        foreach (var neighbour in Neighbours.Take(2)) neighbour.ForestCharacter.CurrentCharacterState = (int)CharacterState.None;
        Restart();
        var strangers = Neighbours.Take(2).ToArray();
        for (var seconds = 0; Array.Exists(strangers, static n => n.State == CharacterState.None); seconds++)
        {
            Assert.True(seconds < 120, "The dialogue never ends.");
            Game.Run(1);
            // Taps only while a dialogue is shown, so that no tap reaches the village between the
            // two introductions.
            if (MenuDialog.ActiveMenuDialog?.Owner.GetBelow<Button>() is [var answer, ..]) answer.Click();
            else if (SayDialog.IsAnyShown) Game.Tap(Screen.Size / 2);
        }
    }

    [Fact]
    public void Loading_the_village_again_creates_no_neighbour_twice()
    {
        // Loads the scene again within the running game and not by a restart, so everything that
        // outlives a scene is still there.
        Scenes.Load(MainGame.Name);
        Game.Run(0.5f);
        Game.RunUntil(static () => Roster.FinishedLoading);
        Live(30);
        Assert.Equal(3, Neighbours.Count);
        // Counts the figures in the scene too, because a second one might be missing from the
        // list.
        Assert.Equal(3, Scenes.FindAll<CharacterRequest>().Count);
    }

    [Fact]
    public void All_neighbours_have_rested_after_the_great_tree_has_slept()
    {
        var (scout, moss) = (Neighbour("scout"), Neighbour("moss"));
        MakeTired(scout);
        // Nobody may be on the way when the reset comes, because a walking neighbour keeps its
        // requests, as the second half of this test shows.
        Wait(() => scout.State == CharacterState.Resting && !Neighbours.Exists(static n => n.State == CharacterState.GoingToRequest));
        moss.ForestCharacter.RemainingRequestsToDo = 0;
        foreach (var neighbour in Neighbours) neighbour.OnVadoSessionReset();
        Assert.NotEqual(CharacterState.Resting, scout.State);
        // Resting or not, each neighbour has the full two requests again.
        Assert.All(Neighbours, static n => Assert.Equal(2, n.ForestCharacter.RemainingRequestsToDo));

        Wait(() => moss.State == CharacterState.GoingToRequest);
        moss.ForestCharacter.RemainingRequestsToDo = 1;
        Game.Expect("Character state not handled: 6");
        moss.OnVadoSessionReset();
        // The reset has not touched the neighbour on its way: it still has one request and not
        // two.
        Assert.Equal(1, moss.ForestCharacter.RemainingRequestsToDo);
    }

    [Fact]
    public void Only_a_completed_ad_ends_a_neighbours_rest()
    {
        var scout = Neighbour("scout");
        MakeTired(scout);
        Wait(() => scout.State == CharacterState.Resting);
        while (!scout.HasRestAdAvailable) scout.GiveRestAdIfAvailable();
        var stock = RestRequestAdManager.Instance!.RestRequestAdSaveData;
        stock.availableAds = 0; // the neighbour offers the last available ad
        // no new ad becomes available during the test
        stock.dateToRefreshAd = stock.dateToRefreshAllAds = NumberText.Of(NTimeManager.CurrentTime.AddHours(1));
        RestRequestAdManager.Instance.SaveAdData();
        Restart();
        // The old variable belongs to the village before the restart, so the neighbour is fetched
        // again.
        scout = Neighbour("scout");
        // The offer must survive the restart although no ad is available any more, because the
        // last one was already assigned to this neighbour.
        Assert.Equal((CharacterState.Resting, 0, true),
            (scout.State, RestRequestAdManager.Instance!.RestRequestAdSaveData.availableAds, scout.HasRestAdAvailable));
        var request = (RequestResting)scout.request!;
        // An ad that was broken off gives nothing, and the rest goes on.
        request.OnRestAdFinished(default!, completed: false);
        Assert.Equal(CharacterState.Resting, scout.State);
        request.OnRestAdFinished(default!, completed: true);
        Assert.Equal((CharacterState.OnCooldown, 2), (scout.State, scout.ForestCharacter.RemainingRequestsToDo));
        var (coins, gems) = (Money.Coins, Money.Gems);
        request.OnRestAdFinished(default!, completed: true); // the player finishes an ad although the rest is already over
        // A finished ad pays once, so the second call must leave the money as it is.
        Assert.Equal((coins, gems), (Money.Coins, Money.Gems));
    }

    [Fact]
    public void The_game_explains_the_ad_that_ends_all_rests_before_and_after_the_ad()
    {
        var ads = AddAds();
        var button = Scenes.Find<RestAdButton>()!._Button;
        // Declines first and accepts then. That declining starts no ad is checked in the second
        // pass, where the ad screen must still be hidden before the answer.
        foreach (var answer in (string[])["RestAll_Later", "RestAll_Watch"])
        {
            button.Button().Click();
            Game.Run(0.5f);
            Game.SaveScreenshot("rest-for-all");
            Assert.False(ads.Screen.ActiveInScene);
            // The buttons are told apart by the text of their first label, compared with the
            // translation of the key.
            Scenes.Find("Dialog")!.GetBelow<Button>()
                .First(b => b.Owner.GetBelow<Label>()[0].Text == Localization.Get(answer)).Click();
            Game.Run(0.5f);
            Assert.Null(Scenes.Find("Dialog"));
        }
        Assert.True(ads.Screen.ActiveInScene);
        // The ad runs to its end, for which the limit leaves 40 seconds.
        Game.RunUntil(() => !ads.Screen.ActiveInScene, limit: 40);
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        // when all neighbours have rested, a hint confirms this
        Game.RunUntil(() => hint.Text == Localization.Get("Hint_AllRested"), limit: 10);
    }

    [Fact]
    public void The_ad_that_ends_a_neighbours_rest_needs_a_confirmation_while_the_neighbour_rests()
    {
        var ads = AddAds();
        var scout = Neighbour("scout");
        Rest();
        Answer("RestAll_Later");
        Assert.False(ads.Screen.ActiveInScene);
        // The rest ends while the question is still open, so agreeing to the ad must no longer
        // start it.
        Answer("RestAll_Watch", before: scout.CompleteRestingTimer);
        Assert.False(ads.Screen.ActiveInScene);

        Rest();
        Answer("RestAll_Watch");
        Assert.True(ads.Screen.ActiveInScene);

        void Rest()
        {
            MakeTired(scout);
            // A single call doesn't have to grant an ad, so the next line repeats it until the
            // neighbour has one.
            Wait(() => scout.State == CharacterState.Resting);
            while (!scout.HasRestAdAvailable) scout.GiveRestAdIfAvailable();
        }

        void Answer(string key, Action? before = null)
        {
            // The click must open the question and not the ad. The optional action runs while the
            // question is open, just before the answer.
            scout.OnRequestClick();
            Game.Run(0.5f);
            Game.SaveScreenshot("rest-film");
            Assert.False(ads.Screen.ActiveInScene);
            before?.Invoke();
            Scenes.Find("Dialog")!.GetBelow<Button>().First(b => b.Owner.GetBelow<Label>()[0].Text == Localization.Get(key)).Click();
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void Rested_neighbours_bring_gems_at_once_and_the_hint_about_the_gems_comes_later()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        // Not each currency display shows gems, so this takes the first one that does.
        var counter = Scenes.FindAll<CurrencyUI>().First(static c => c.gemsText != null).gemsText!;
        (string[] Rested, string[] Hints)[] rests =
        [
            (["scout"], [Localization.GetFormat("Hint_RestingGem", "Scout")]),
            (["scout"], [Localization.GetFormat("CHARACTER_SCOUT_RESTED", "Scout")]),
            // there is no hint about Scout, who got up too long ago
            (["scout", "moss"], [Localization.GetFormat("CHARACTER_MOSS_RESTED", "Moss")]),
        ];
        foreach (var (rested, hints) in rests)
        {
            var gems = Money.Gems;
            // As long as the story state is active, hints are held back while gems are still paid.
            // Leaving the block lets the hints appear.
            using (GameStates.Enter(GameState.Story, MainScene))
            {
                foreach (var neighbour in rested.Select(Neighbour))
                {
                    MakeTired(neighbour);
                    Wait(() => neighbour.State == CharacterState.Resting);
                    // Set back to 10 before each reward, so that 9 remain after a pass, whether
                    // one neighbour or two have rested.
                    VadoTreeBuilding.RemainingRestingGems = 10;
                    neighbour.CompleteRestingTimer();
                    // One frame is enough, which shows that the gem is on its way at once.
                    Game.Step();
                    Assert.Contains(Scenes.FindAll<ParticleUI>(),
                        static p => p.Owner.Name.StartsWith("GemParticle", StringComparison.Ordinal));
                }
                Game.Run(3);
                // Three seconds later the gems are counted, one for each neighbour: from 5 to 7 in
                // the last pass, for example.
                Assert.Equal((gems + rested.Length, 9), (Money.Gems, VadoTreeBuilding.RemainingRestingGems));
                Assert.Equal(($"{gems + rested.Length}", ""), (counter.Text, hint.Text));
            }
            // The state has ended, and the hints come in this order, each of them disappearing
            // before the next one.
            foreach (var line in hints)
            {
                Game.RunUntil(() => hint.Text.Length > 0, limit: 2);
                Assert.Equal(line, hint.Text);
                Game.RunUntil(() => hint.Text.Length == 0, limit: 8);
            }
            Game.Run(2);
            // Nothing may follow the expected hints, such as a late one about Scout in the last
            // pass.
            Assert.Equal("", hint.Text);
        }
    }

    [Fact]
    public void Outdated_hints_are_not_shown_but_their_callbacks_still_run()
    {
        var (hint, shown) = (Scenes.The<PassingHint>()!.Board.textDialogue, 0);
        // Marks the general explanation of resting gems as known, so that the personal lines of
        // the neighbours are shown.
        SaveManager.SetPersistentVariable("Tutorial", "KnowsRestingGems", true);
        VadoTreeBuilding.RemainingRestingGems = 10;
        // Gives the rewards without a rest, which puts two hints in the queue in the same frame.
        foreach (var name in (string[])["scout", "moss"]) RestThanks.GiveReward(Neighbour(name));
        foreach (var name in (string[])["Scout", "Moss"]) // the hints come one after another
        {
            Game.RunUntil(() => hint.Text == Localization.GetFormat($"CHARACTER_{name.ToUpperInvariant()}_RESTED", name), limit: 5);
            Game.RunUntil(() => hint.Text.Length == 0, limit: 5);
        }

        // An open window holds hints back, so those that are requested now have to wait.
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        VadoTreeBuilding.RemainingRestingGems = 10;
        foreach (var neighbour in Neighbours) RestThanks.GiveReward(neighbour);
        PassingHint.Mention("KnowsRested", "Hint_AllRested", "Hint_AllRestedAgain", () => shown++);
        // In these ten seconds the waiting hints become outdated, but the callback may not run
        // before the window is closed.
        Game.Run(10);
        Assert.Equal(0, shown);
        Menu.GoBack();
        Game.RunUntil(() => shown == 1, limit: 2);
        // Checks each frame for five seconds, so that even a hint that flashes up briefly is
        // noticed.
        for (var frame = 0; frame < 300; frame++)
        {
            Game.Step();
            Assert.Equal("", hint.Text);
        }
    }

    [Fact]
    public void When_a_neighbour_leaves_the_last_gem_a_hint_says_when_new_gems_come()
    {
        var (scout, gems) = (Neighbour("scout"), Money.Gems);
        // hides the other neighbours, because the game would show their hints first
        foreach (var other in Neighbours.Where(n => n != scout).ToArray()) other.Owner.Active = false;
        VadoTreeBuilding.RemainingRestingGems = 1;
        // A rest can also bring coins, so it is repeated until the number of gems has changed.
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
    public void The_hint_about_missing_seats_appears_once_and_then_only_after_a_tap_on_a_tired_neighbour()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        var seats = Building("bench.rest").ActivityBuilding!.Spots.Count;
        // All three become tired, which is more than the bench has room for.
        foreach (var neighbour in Neighbours) MakeTired(neighbour);
        const string explanation = "is tired, and every seat is taken. The store has more of them!";
        // Compares just the end, because the text begins with the name of a neighbour and it isn't
        // fixed which one.
        Game.RunUntil(() => hint.Text.EndsWith(explanation, StringComparison.Ordinal), 60);
        // all seats are taken, and no neighbour is still on the way to one
        Assert.Equal(seats, Neighbours.Count(static n => n.State == CharacterState.Resting));
        Game.Run(0.5f);
        Game.SaveScreenshot("no-seat");
        // The hint counts as known a while after it has appeared. From then on it must not come by
        // itself.
        Game.RunUntil(static () => SaveManager.GetPersistentVariable("Tutorial", "KnowsTired", false), 60);
        // The check runs again and again during the 15 seconds, while neighbours still lack a
        // seat.
        Live(15, () => Assert.Equal("", hint.Text));
        AssertExplainsMissingSeat(explanation);
    }

    [Fact]
    public void The_hint_about_missing_seats_also_comes_while_the_player_keeps_tapping()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        foreach (var neighbour in Neighbours) MakeTired(neighbour);
        // Time counts only while a neighbour lacks a seat. The hint then has to come within 8
        // seconds, although a tap follows about every 0.15 seconds.
        for (var seconds = 0f; !hint.Text.Contains("every seat", StringComparison.Ordinal);)
        {
            Game.Tap(Screen.Size * new Vector2(0.75f, 0.6f));
            Game.Run(0.15f);
            if (Neighbours.Exists(static n => n.LacksSeat)) seconds += 0.15f;
            Assert.True(seconds < 8, "The hint never appears.");
        }
        // The taps must not have opened a window, as this would hold the hint back.
        Assert.False(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void The_hint_about_missing_seats_names_a_neighbour_who_needs_a_seat_at_that_time()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        foreach (var neighbour in Neighbours) MakeTired(neighbour);
        // The hint is held back by the window while the situation in the village changes.
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Wait(static () => Neighbours.Any(static n => n.State == CharacterState.NeedsRest));
        var first = Neighbours.First(static n => n.State == CharacterState.NeedsRest);
        // The neighbour who needed a seat first gets one meanwhile, so a hint with its name would
        // be wrong by now.
        Wait(() => first.State == CharacterState.Resting);
        // The others are made tired again, so that one of them lacks a seat when the window
        // closes.
        foreach (var neighbour in Neighbours.Where(static n => n.State != CharacterState.Resting).ToArray()) MakeTired(neighbour);
        Wait(() => Neighbours.Any(n => n != first && n.LacksSeat));
        Menu.GoBack();
        Game.RunUntil(() => hint.Text.Contains("every seat", StringComparison.Ordinal), limit: 10);
        Assert.Contains(Neighbours, n => n.LacksSeat && hint.Text.StartsWith(n.ForestCharacter.DisplayName, StringComparison.Ordinal));
    }

    [Fact]
    public void There_is_no_hint_about_seats_when_the_store_sells_no_more_seats()
    {
        var (bench, tent) = (BuildingDataOf("bench.rest"), BuildingDataOf("tent.rest"));
        // The limits belong to the shared data of the buildings, so they are kept here and set
        // back at the end. With 1 and 0, neither the bench nor the tent can be bought again.
        var usual = (bench.TimesCanBeBought, tent.TimesCanBeBought);
        (bench.TimesCanBeBought, tent.TimesCanBeBought) = (1, 0);
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        // Three rounds of 30 seconds, each with newly tired neighbours, give the hint many chances
        // to appear.
        for (var minute = 0; minute < 3; minute++)
        {
            foreach (var neighbour in Neighbours.Where(static n => n.State != CharacterState.Resting).ToArray()) MakeTired(neighbour);
            Live(30, () => Assert.DoesNotContain("is tired", hint.Text, StringComparison.Ordinal));
        }
        // After a tap there is an explanation all the same, but without a mention of the store.
        AssertExplainsMissingSeat("is tired, and every seat is taken. One will be free soon.");
        Game.RunUntil(() => hint.Text.Length == 0, 10);
        Game.Run(1);
        // The default is true, so this holds only if false is really stored.
        Assert.False(SaveManager.GetPersistentVariable("Tutorial", "KnowsTired", true)); // the hint about the store is still to come
        (bench.TimesCanBeBought, tent.TimesCanBeBought) = usual;
    }

    private void AssertExplainsMissingSeat(string explanation)
    {
        // Waits until a neighbour lacks a seat, taps its body and expects its name followed by the
        // explanation within two seconds. The camera has to move first, so that the tap hits the
        // neighbour.
        Wait(static () => Neighbours.Any(static n => n.LacksSeat));
        var neighbour = Neighbours.First(static n => n.LacksSeat);
        CameraController.instance.SetStaticPosition(neighbour.Owner.Transform.WorldPosition);
        Live(0.5f);
        Game.Tap(Camera.Main!.ToScreen(neighbour.Owner.Transform.WorldPosition + new Vector2(0, 0.3f)));
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        Game.RunUntil(() => hint.Text == neighbour.ForestCharacter.DisplayName + " " + explanation, 2);
    }

    [Fact]
    public void Gems_from_a_neighbour_outside_of_the_view_start_on_the_screen()
    {
        var neighbour = Neighbours[0];
        // Far outside the view, so the gems can't start at the neighbour's own position.
        neighbour.Owner.Transform.WorldPosition = new Vector2(-60, -40);
        for (var i = 0; i < 20; i++)
        {
            neighbour.GiveCurrencyReward(1, CurrencyType.Gems);
            Game.Step(0.02f);
            // Checks the gems of earlier passes again, so their flight has to stay within the
            // screen as well as their start.
            foreach (var particle in Scenes.FindAll<ParticleUI>())
            {
                var gem = particle.Owner.Transform.ToScreen(Vector2.Zero);
                Assert.True(gem.X > 0 && gem.X < Screen.Width && gem.Y > 0 && gem.Y < Screen.Height, $"It is at {gem}.");
            }
        }
    }

    [Fact]
    public void The_button_that_ends_all_rests_has_a_cooldown()
    {
        var button = Scenes.Find<RestAdButton>()!._Button;
        Assert.True(button.Active);
        RestCharactersController.Instance!.MakeAllCharactersRest();
        var buttonView = Scenes.Find<RestAdButton>()!;
        // The call alone starts the cooldown: the countdown takes the place of the button and
        // begins at five minutes.
        Assert.Equal((false, true, "5:00"), (button.Active, buttonView.CooldownView.Active, buttonView.Countdown.Text));
        Game.Clock.Advance(TimeSpan.FromHours(-1)); // the cooldown doesn't get longer when the clock is set back
        // One second before the end of the 300 the button is still blocked. Three seconds later it
        // is free, although the clock shows an hour less.
        Live(299);
        Assert.Equal((false, true), (button.Active, buttonView.CooldownView.Active));
        Live(3);
        Assert.Equal((true, false), (button.Active, buttonView.CooldownView.Active));
        RestCharactersController.Instance!.MakeAllCharactersRest();
        // Does the same for a second cooldown, which must also end after its five minutes.
        Game.Clock.Advance(TimeSpan.FromHours(-1)); // the clock is corrected during the cooldown
        Live(302);
        Assert.True(button.Active);
        Roster.SavedData.savedCharacters.Clear();
        // The button is evaluated anew only by this call, as the roster was emptied directly.
        RestCharactersController.Instance.CheckADTimer();
        Assert.False(button.Active); // the button is hidden, because there are no neighbours who could rest
    }

    [Fact]
    public void The_capacity_for_neighbours_can_not_be_increased_beyond_their_number()
    {
        // Enough money is there, so a refused increase can't be due to a lack of coins.
        Money.AddCoins(5000);
        var before = Money.Coins;
        var all = Resources.Load<CharactersDatabase>("CharactersDatabase")!.Characters.Count;
        Roster.IncreaseMaxCapacity();
        // The capacity already equals the number of neighbours, so the call changes nothing and
        // costs nothing.
        Assert.Equal((before, all), (Money.Coins, Roster.SavedData.currentCapacity));
        Roster.SavedData.currentCapacity--;
        Roster.IncreaseMaxCapacity();
        // One place is free below the limit. The first call takes it for 200 coins, and the second
        // is refused without a charge.
        Roster.IncreaseMaxCapacity();
        Assert.Equal((before - 200, all), (Money.Coins, Roster.SavedData.currentCapacity));
        Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        Assert.Equal($"Capacity: 3 / {all}", Scenes.Find<CapacityUI>()!._CapacityText.Text);
    }

    [Fact]
    public void The_crown_of_the_great_tree_is_transparent_while_the_mouse_is_over_a_neighbour()
    {
        var crown = Building("vado.tree").Owner.GetBelow<SeeThrough>().Single().Parts[0];
        // Puts the neighbour behind the crown, with its feet at (-0.25, 2).
        var hidden = Neighbours[0].Owner.Transform;
        (hidden.WorldPosition, hidden.WorldDepth) = (new Vector2(-0.25f, 2), 2);
        Hover(new Vector2(0, 1.5f)); // the mouse is over the top of the great tree, but not over a neighbour
        Assert.Equal(1, crown.Opacity);
        // The mouse is 0.2 above the feet and thus on the hidden neighbour, so the crown becomes
        // half transparent.
        Hover(new Vector2(-0.25f, 2.2f));
        Assert.Equal(0.5f, crown.Opacity, 0.001f);
        // Away from the tree and the neighbour, the crown has to become opaque again.
        Hover(new Vector2(3, 2));
        Assert.Equal(1, crown.Opacity);

        void Hover(Vector2 at)
        {
            Touches.Hover(Camera.Main!.ToScreen(at));
            // The opacity changes gradually, so it is read after 0.4 seconds.
            Game.Run(0.4f);
        }
    }
}
