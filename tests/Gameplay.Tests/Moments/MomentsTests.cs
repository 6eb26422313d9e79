using System.Numerics;

namespace Fernhallow.Tests;

public sealed class MomentsTests() : VillageGame("2026-01-01 00:30")
{
    private static readonly string[] _told = [
        "Picnic", "Choir", "BigFish", "Treasure", "Soup", "Telescope", "PicnicPie", "ChoirJar", "TelescopeStar"];

    /// <summary>Name, first and last hour, months, share in percent; the last ones only without rivals for place or speaker.</summary>
    private static readonly (string Name, int From, int To, int[] Months, int Share)[] _year =
    [
        ("Picnic", 12, 17, [], 70), ("Choir", 6, 11, [], 70),
        ("BigFish", 8, 19, [], 60), ("Treasure", 9, 18, [], 60), ("Soup", 17, 20, [], 75),
        ("Telescope", 21, 4, [], 75), ("Trader", 8, 17, [], 100),
        ("Boot", 0, 23, [], 55), ("Queue", 7, 16, [], 60), ("PaperBoat", 6, 18, [], 90),
        ("AcornChess", 8, 16, [], 75), ("SnowRabbits", 7, 16, [12, 1, 2], 70),
        ("Lanterns", 18, 23, [10, 11], 80), ("Apples", 12, 17, [9, 10], 80),
        ("Bedtime", 18, 23, [], 85), ("NightWatch", 20, 5, [], 70), ("MoonCatch", 21, 4, [], 65),
        ("Letters", 0, 23, [], 60), ("Theatre", 19, 23, [], 60),
        ("Geese", 7, 18, [3, 4, 5, 9, 10, 11], 45), ("Fireflies", 21, 3, [5, 6, 7, 8, 9], 75), ("Balloon", 8, 20, [], 40),
    ];

    /// <summary>What a player had tapped on five evenings in an older game, as it was saved there, and on ten.</summary>
    private const string _fiveDays =
        "Bedtime Picnic Letters Boot DoughHouse Balloon Choir BigFish NightWatch EggHome TheatreAgain Treasure "
        + "MuseumBack SheepCount Soup Echo LaundryHome MonumentBench";

    private const string _tenDays =
    "Bedtime Picnic Letters Boot DoughHouse Balloon Choir BigFish NightWatch AlarmHome EggHome TheatreAgain "
        + "Treasure MuseumBack SheepCount Soup MonumentNew LaundryHome DoorHouse EchoTwo Telescope";

    /// <summary>What single evenings bring depends on all moments that there are, and stands here for those up to this one.</summary>
    private const string _last = "SeedsHome";

    private AddedLines? _tables;

    public override void Dispose()
    {
        _tables?.Dispose();
        base.Dispose();
    }

    /// <summary>Holds from the next game on.</summary>
    private void LeaveOutLaterMoments()
    {
        if (_tables != null) return;
        _tables = new AddedLines();
        _tables.EndWith("activities", _last);
    }

    private static void OpenAll()
    {
        foreach (var name in _told)
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: false);
    }

    private SceneObject ShowMoment(string moment)
    {
        var data = NActivityDatabase.GetActivityByName(moment)!;
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([data], out var made);
        Scenes.Find<CameraRig>()!.Position = made[data].Owner.Transform.WorldPosition;
        Game.Run(2);
        Game.RunUntil(static () => GameStates.CanInterrupt); // nightfall comes behind a cover
        return made[data].Owner;
    }

    /// <summary>Until it has come by itself.</summary>
    /// <inheritdoc cref="HeadlessGame.RunUntil"/>
    private void Await(string moment, float limit = 60, float frame = 1 / 60f)
    {
        var from = NTimeManager.CurrentTime;
        try
        {
            Game.RunUntil(() => Find(moment) != null, limit, frame);
        }
        catch (TimeoutException fault)
        {
            var others = string.Join(' ', SnuvelActivityLoader.LoadedActivities.Keys.Select(static a => a.dataName));
            throw new TimeoutException($"From {from:yyyy-MM-dd HH:mm} on {moment} didn't come, beside {others}. {fault.Message}", fault);
        }
    }

    private void Talk(SceneObject sceneObject, params string[] answers) => Talk(sceneObject, out _, answers);

    /// <param name="seen">All lines, in their order.</param>
    private void Talk(SceneObject sceneObject, out List<string> seen, params string[] answers)
    {
        seen = [];
        Game.Tap(Camera.Main!.ToScreen(sceneObject.Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.Run(0.2f);
        Assert.True(GameStates.Is(GameState.Story), $"{sceneObject.Name} says nothing");
        var next = 0;
        for (var step = 0; GameStates.Is(GameState.Story); step++)
        {
            Assert.True(step < 400, $"{sceneObject.Name} never ends");
            if (SayDialog.Shown.FirstOrDefault()?.StoryText.Text is { Length: > 0 } line && seen.LastOrDefault() != line) seen.Add(line);
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu)
            {
                Game.SaveScreenshot($"{sceneObject.Name}-{next}-{answers[next]}");
                var option = menu.ShownOptions.First(o => o.GetBelow<Label>().Any(l => l.Text == answers[next]));
                next++;
                option.Get<Button>()!.Click();
            }
            else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
            Game.Step(0.1f);
        }
        Assert.Equal(answers.Length, next);
        Game.Run(0.5f);
    }

    [Fact]
    public void What_was_drawn_or_rested_while_the_clock_was_ahead_holds_nobody_up()
    {
        Game.Clock.Advance(TimeSpan.FromHours(11));
        var now = NTimeManager.CurrentTime;
        var balloon = NActivityDatabase.GetActivityById(NActivityDatabase.IdOf("Balloon"))!.exclusions;
        foreach (var (minutes, comes) in (ReadOnlySpan<(int, bool)>)[(-1, true), (59, false), (60 * 24 * 30, true)])
        {
            balloon.AppearDateRange = NDateRange.Default with { startDate = now.AddMinutes(minutes) };
            Assert.Equal((minutes, comes), (minutes, balloon.IsUnlocked()));
        }
        balloon.AppearDateRange = NDateRange.Default with { startDate = DateTime.MaxValue }; // a story sent it away for good
        Assert.False(balloon.IsUnlocked());
    }

    [Fact]
    public void A_clock_that_was_set_back_keeps_the_moments_until_the_next_start()
    {
        Game.Clock.JumpTo("2026-05-31 10:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Game.Clock.JumpTo("2026-05-01 10:05");
        Assert.False(SnuvelActivityLoader.HasTimePassedForNewSeed());
        Restart();
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Assert.Equal(new DateTime(2026, 5, 1, 10, 5, 0), SnuvelActivityLoader.storedData.LastGenerationDate, TimeSpan.FromMinutes(1));
        Game.Clock.JumpTo("2026-05-01 11:00");
        Assert.True(SnuvelActivityLoader.HasTimePassedForNewSeed());
    }

    [Fact]
    public void What_came_out_of_its_hours_is_still_there_after_a_restart_until_it_was_seen()
    {
        Game.Clock.JumpTo("2026-01-02 20:05"); // ants have their picnic at noon
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Picnic"), NDateRange.Default, updateSavedDataAfter: true);
        Await("Picnic", limit: 300, frame: 0.1f);
        foreach (var isSeen in (bool[])[false, true])
        {
            Restart();
            Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
            Assert.Equal((isSeen, !isSeen), (isSeen, Find("Picnic") != null));
            if (isSeen) break;
            Scenes.Find<CameraRig>()!.Position = Find("Picnic")!.Transform.WorldPosition;
            Game.Run(2);
            Talk(Find("Picnic")!, "Are there any leftovers?");
        }
    }

    /// <summary>Whoever starts the game sees a moment whole, or finds it behind the edge of the screen.</summary>
    [Fact]
    public void The_first_view_cuts_no_moment_off()
    {
        Game.Run(2);
        var (view, cut) = (new RectF(Vector2.Zero, Screen.Size), new List<string>());
        foreach (var row in TableFile.Read("activities").Where(static r => r.Text("kind") == "Talk"))
        {
            var (foot, box) = (new Vector2(row.Float("x"), row.Float("y")), MomentView.BoundsOf(row.Text("name")));
            var (from, to) = (Camera.Main!.ToScreen(foot + box.Min), Camera.Main.ToScreen(foot + box.Max));
            var isOutside = to.X < 0 || to.Y < 0 || from.X > view.Max.X || from.Y > view.Max.Y;
            if (!isOutside && !(view.Contains(from) && view.Contains(to))) cut.Add($"{row.Text("name")} {from} {to}");
        }
        Assert.Equal([], cut);
    }

    [Fact]
    public void A_moment_is_tapped_where_it_is_seen_and_not_where_others_are()
    {
        var trader = NActivityDatabase.GetActivityByName("Trader")!;
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([trader], out var made);
        var (shop, player) = (made[trader].Owner, AvatarManager.Instance.Avatar!);
        foreach (var (away, isPlayer) in ((float, bool)[])[(0.2f, false), (-0.2f, true)])
        {
            player.Transform.WorldPosition = shop.Transform.WorldPosition + new Vector2(0, away);
            Game.Run(0.5f);
            var front = TapArea.At(Camera.Main!.ToScreen(player.Transform.WorldPosition + new Vector2(0, 0.3f)));
            Assert.Equal(isPlayer ? player : shop, front?.Owner);
        }
        var place = PoolManager.Instance.GetPrefabPool(PoolKeys.SpawnerCrop).Spawn().Get<BackgroundCropSpawnPosition>()!;
        place.Owner.Transform.WorldPosition = shop.Transform.WorldPosition + new Vector2(0.62f, 0.1f);
        place.SpawnCrop(5);
        Game.Run(1);
        var coins = Money.Coins;
        Game.Tap(Camera.Main!.ToScreen(place.Owner.Transform.WorldPosition + new Vector2(0.1f, 0.15f)));
        Game.Run(3);
        Assert.Equal(coins + 5, Money.Coins); // what grew beside it is picked
    }

    [Fact]
    public void In_a_year_every_moment_comes_in_its_season_and_hours_as_often_as_its_share_says()
    {
        OpenAll();
        foreach (var later in SnuvelActivityLoader.FindCurrentSceneActivities().Where(static a => a.id > NActivityDatabase.IdOf(_last)))
            later.exclusions.AppearDateRange = new(DateTime.MaxValue, DateTime.MaxValue);
        var seen = _year.ToDictionary(static m => m.Name, static _ => (Open: 0, Shown: 0));
        for (var time = new DateTime(2028, 1, 1, 0, 30, 0); time.Year == 2028; time = time.AddHours(1)) // a leap year
        {
            Game.Clock.JumpTo(time.ToString("yyyy-MM-dd HH:mm", NumberText.Culture));
            var shown = SnuvelActivityLoader.FilterSceneActivities().Select(static f => f.activity).ToArray();
            if (Array.Find(shown, static a => a.dataName is "Kite" or "AcornChessQueen" or "PicnicPie") is { } unpaid)
                Assert.Fail($"{unpaid.dataName} came at {time}, and nobody has bought its thing");
            var speakers = shown.OfType<NCharacterActivityData>()
                .SelectMany(static a => a.characters, static (a, who) => (a.dataName, who));
            if (speakers.GroupBy(static s => s.who).FirstOrDefault(static g => g.Count() > 1) is { } torn)
                Assert.Fail($"{torn.Key.NameText} speaks at {time} in {string.Join(" and in ", torn.Select(static s => s.dataName))}");
            foreach (var (name, from, to, months, _) in _year)
            {
                var isTime = from <= to ? time.Hour >= from && time.Hour <= to : time.Hour >= from || time.Hour <= to;
                var isOpen = isTime && (months.Length == 0 || months.Contains(time.Month));
                var isShown = shown.Any(a => a.dataName == name);
                Assert.True(isOpen || !isShown, $"{name} came at {time}");
                if (name == "PaperBoat") isOpen &= time.DayOfWeek is DayOfWeek.Friday or DayOfWeek.Saturday or DayOfWeek.Sunday;
                // Where another takes its place, or its speaker, it comes less often.
                isOpen &= name switch
                {
                    "Picnic" => time.Month is not (9 or 10),
                    "Bedtime" => time.Month is not (10 or 11),
                    "Queue" or "AcornChess" => time.Month is > 2 and < 12,
                    _ => true,
                };
                if (isOpen) seen[name] = (seen[name].Open + 1, seen[name].Shown + (isShown ? 1 : 0));
            }
        }
        var wrong = new List<string>();
        foreach (var (name, _, _, _, share) in _year)
        {
            var expected = name == "Trader" ? 66.7 : name == "SnowRabbits" ? 70 * (1 - 0.75 / 2) : share; // Moss can't play chess meanwhile
            var (open, shown) = seen[name];
            if (!(Math.Abs(100.0 * shown / open - expected) <= 5)) // also when it was never open
                wrong.Add($"{name} came in {shown} of {open} hours: {100.0 * shown / open:0} % in place of {expected:0}");
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    [Fact]
    public void Moments_that_would_hide_each_other_never_stand_there_together()
    {
        foreach (var moment in SnuvelActivityLoader.FindCurrentSceneActivities())
            NActivitiesAppearDates.AddDate(moment.id, NDateRange.Default, updateSavedDataAfter: false);
        var crowded = new HashSet<string>();
        for (var draw = 0; draw < 240; draw++)
        {
            Game.Clock.JumpTo($"2026-05-01 {draw % 24:00}:30");
            var shown = SnuvelActivityLoader.FilterSceneActivities().Select(static f => f.activity).ToArray();
            crowded.UnionWith(shown.SelectMany((a, i) => shown.Skip(i + 1).Where(b => VillageMoments.HideEachOther(a, b))
                .Select(b => $"{a.dataName} and {b.dataName}")));
        }
        Assert.Equal([], crowded);
    }

    /// <summary>The first two neighbours are enough: nobody has told of anything yet.</summary>
    [Fact]
    public void Whoever_plays_in_the_evening_finds_something_to_see_as_by_day()
    {
        foreach (var (from, to) in (ReadOnlySpan<(int, int)>)[(8, 17), (18, 23)])
        {
            var counts = new List<int>();
            for (var time = new DateTime(2028, 1, 1); time.Year == 2028; time = time.AddHours(1))
            {
                if (time.Hour < from || time.Hour > to) continue;
                Game.Clock.JumpTo(time.ToString("yyyy-MM-dd HH:mm", NumberText.Culture));
                counts.Add(SnuvelActivityLoader.FilterSceneActivities().Count);
            }
            var empty = counts.Count(static c => c == 0);
            Assert.True(empty <= 0.05f * counts.Count, $"From {from} to {to} {empty} of {counts.Count} hours have no moment");
        }
    }

    [Fact]
    public void They_come_with_the_second_neighbour_and_change_when_the_player_returns_in_a_new_hour()
    {
        var manager = Scenes.Find<SnuvelActivitiesManager>()!;
        Game.Run(3);
        Return();
        Assert.False(manager.firstLoadReady);
        foreach (var id in (string[])["character.scout", "character.moss"])
        {
            Game.Run(2);
            Assert.False(manager.firstLoadReady); // one neighbour is not enough
            CharactersManager.Instance!.SavedData.AddCharacter(new ForestCharacter(id, id, ""));
        }
        Game.RunUntil(() => manager.firstLoadReady);
        var before = manager.generatedNonCharacterActivities;
        Game.RunUntil(static () => Scenes.The<PassingHint>()!.Board.textDialogue.Text == Localization.Get("Hint_Visitors"));

        Return("2026-01-01 10:14:59"); // a new hour
        Assert.All(before, static a => Assert.True(a.Destroyed));
        before = manager.generatedNonCharacterActivities;
        Return("2026-01-01 10:59:59");
        Assert.Same(before, manager.generatedNonCharacterActivities);
        Return("2026-01-01 11:00:00");
        Assert.NotSame(before, manager.generatedNonCharacterActivities);

        void Return(string? at = null)
        {
            Loop.SetFocus(false);
            if (at != null) Game.Clock.JumpTo(at);
            DailyGreeting.MarkGreeted();
            Loop.SetFocus(true);
            Game.Run(2);
        }
    }

    [Fact]
    public void Whoever_comes_back_within_the_hour_finds_the_same_moments_and_in_a_new_village_there_are_some_at_once()
    {
        Game.Clock.JumpTo("2026-05-01 10:05");
        Restart(killed: true, before: static () => SavedVillage.Write(2));
        var before = Shown();
        var balloons = TableFile.Read("activities").Where(static r => r.Text("kind") == "Ad").Select(static r => r.Text("name")).ToArray();
        while (!before.Contains("AcornChess") || before.Intersect(balloons).Any()) // without films a balloon flies on
        {
            SnuvelActivityLoader.ResetLeftTimeForGeneration();
            Scenes.Find<SnuvelActivitiesManager>()!.LoadActivities();
            before = Shown();
        }
        for (var start = 0; start < 4; start++)
        {
            Game.Clock.Advance(TimeSpan.FromMinutes(10));
            Restart();
            Assert.Equal(before, Shown());
        }
        InventoryDatabase.GetItemByName("WhiteQueen")!.SetAmount(1);
        Restart();
        Assert.Equal(before.Select(static m => m == "AcornChess" ? "AcornChessQueen" : m).Order(), Shown().Order());

        SnuvelActivityLoader.SavedActivities = new SavedSnuvelActivities(); // another village, on the same device
        Restart();
        Assert.NotEmpty(Shown());

        string[] Shown()
        {
            Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
            return [.. SnuvelActivityLoader.LoadedActivities.Keys.Select(static a => a.dataName)];
        }
    }

    [Fact]
    public void The_farms_clock_hides_nobody_who_queues_before_the_tree()
    {
        Game.Clock.JumpTo("2026-05-01 10:05");
        PlaceBuilding("carrots.specialbuilding");
        var farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        farm.OnClicked();
        Game.Run(3);
        var queue = ShowMoment("Queue");
        Game.SaveScreenshot("queue");
        var clock = farm.specialTimer!.timerText!.Owner.GetAbove<LabelPlacement>()!.Owner;
        Assert.True(clock.ActiveInScene);
        var place = clock.Transform.Bounds.Transform(clock.Transform.LocalToWorld);
        Assert.DoesNotContain(queue.GetBelow<SpriteRenderer>(), guest => place.Intersects(guest.Bounds));
    }

    [Fact]
    public void The_first_moment_that_is_tapped_brings_a_word_about_why_to_look_again()
    {
        Game.Clock.JumpTo("2026-05-01 10:05");
        Game.Run(15); // it gets light behind a cover
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        Talk(ShowMoment("Boot"), "Knock at the door");
        Menu.ShowWindow(WindowIDs.MENU_WINDOW_ID, hideOtherWindows: true); // something else comes first
        Game.Run(12);
        Menu.GoBack();
        Game.Run(5);
        Assert.Equal("", hint.Text); // nobody would know what it is about
        foreach (var (answers, words) in (ReadOnlySpan<(string[], string)>)[
            ([], Localization.Get("Hint_Moments")), ([], "")])
        {
            Talk(ShowMoment("Boot"), answers);
            Game.Run(1);
            Assert.Equal(words, hint.Text);
            Game.Run(10);
        }
    }

    [Fact]
    public void Whoever_has_bought_something_for_a_moment_that_goes_in_the_evening_hears_that_it_comes_back()
    {
        Game.Clock.JumpTo("2026-05-01 10:05");
        InventoryDatabase.GetItemByName("KiteString")!.SetAmount(1);
        Talk(ShowMoment("Kite"), "Faster, faster!");
        SnuvelActivityLoader.SavedActivities = new SavedSnuvelActivities { savedActivities = [NActivityDatabase.IdOf("Kite")] };
        Game.Run(12); // why to look again
        Game.Clock.JumpTo("2026-05-01 20:05");
        Scenes.Find<SnuvelActivitiesManager>()!.LoadActivities();
        Game.RunUntil(static () => Scenes.The<PassingHint>()!.Board.textDialogue.Text
            == Localization.Get("Hint_Return"));
    }

    /// <summary>In the last part of a tale.</summary>
    /// <param name="words">Come with the present alone.</param>
    [Theory]
    [InlineData("SeedsHome", "hive", "TALK_SEEDSHOME_9", "Read it aloud", "Who’s it from?")]
    [InlineData("JumperHeart", "patchwork", "TALK_JUMPERHEART_10", "Look through it", "Shall we mend it?")]
    [InlineData("SmallDarkNight", "nightcap", "TALK_SMALLDARKNIGHT_9", "Wave to it", "Aren’t you afraid?")]
    public void A_present_to_wear_is_given_once_whatever_ends_the_game(string end, string piece, string words, string first, string second)
    {
        words = Localization.Get(words);
        Game.Tap(Camera.Main!.ToScreen(ShowMoment(end).Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.RunUntil(static () => MenuDialog.ActiveMenuDialog is { Running: true });
        Restart(killed: true); // before it was given
        Assert.Equal(0, Copies());
        Talk(ShowMoment(end), out var heard, first);
        Assert.Equal((words, 1), (heard[^1], Copies()));
        Game.Run(3);
        Game.SaveScreenshot("present-" + piece);
        Assert.Equal((true, Rarity.Gift),
            (Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID), Scenes.Find<SuitcaseBFDUI>()!._SelectedRarity));
        Scenes.Find<SuitcaseBFDUI>()!._AssignButton.Button()!.Click();
        Game.Run(1);
        Game.SaveScreenshot("present-worn-" + piece);
        var place = ClothesInventoryController.Instance.GetClothesByID(piece)!.ClothesCategory;
        Assert.Equal((piece, 0), (CharCustomizeController.Instance.FindWorn(place), Copies()));
        Assert.Contains(Scenes.FindAll<CustomizeClothesTab>(), t => t.Running && t.ClothesTabCategory == place); // where it hangs
        Menu.GoBack();
        Game.Run(3); // all is saved
        Restart(killed: true);
        CharCustomizeController.Instance.OnAvatarTabSelected();
        Assert.Equal(piece, CharCustomizeController.Instance.FindWorn(place));
        Talk(ShowMoment(end), out heard, second);
        Game.Run(3);
        Assert.DoesNotContain(words, heard);
        Assert.Equal((0, false), (Copies(), Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID)));

        int Copies() => ClothesInventoryController.Instance.GetInventoryAmountByID(piece);
    }

    /// <summary>Also at an hour at which nothing but the player's visit holds its moment open.</summary>
    [Theory]
    [InlineData("SeedsHome", "hive", "20:05")]
    [InlineData("JumperHeart", "patchwork", "10:05")]
    [InlineData("SmallDarkNight", "nightcap", "09:05")]
    public void A_present_is_there_again_and_comes_once_wherever_in_the_talk_the_game_ends(string end, string piece, string hour)
    {
        Restart(before: LeaveOutLaterMoments);
        OpenOldVillage(14,
            string.Join(' ', SnuvelActivityLoader.FindCurrentSceneActivities().Select(static a => a.dataName).Where(n => n != end)),
            "", "", hour, told: end);
        Await(end);
        for (var lines = 0; Copies() == 0; lines++)
        {
            Assert.True(lines < 9, "The talk never ends.");
            Game.Tap(Camera.Main!.ToScreen(ShowInView(end).Transform.WorldPosition + new Vector2(0, 0.25f)));
            for (var line = 0; line < lines; line++) GoOn();
            Game.Step();
            SaveManager.SerializeIfDirty(); // the disk has all of it
            Restart(killed: true, before: DisableGifts);
            Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
            Assert.True(Copies() > 0 || Find(end) != null, $"After {lines} lines neither the present nor its moment is left.");
        }
        Assert.Equal(1, Copies());

        int Copies() => ClothesInventoryController.Instance.GetInventoryAmountByID(piece);
    }

    /// <summary>To the next line or question, or to the end.</summary>
    private void GoOn()
    {
        for (var before = Shown(); GameStates.Is(GameState.Story) && Shown() == before; Game.Step(0.1f))
        {
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu) menu.ShownOptions[0].Get<Button>()!.Click();
            else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
        }

        static (string?, bool) Shown() =>
            (SayDialog.Shown.FirstOrDefault()?.StoryText.Text, MenuDialog.ActiveMenuDialog is { Running: true });
    }

    /// <summary>By real touches, again and again, each time with the next answer.</summary>
    [Fact]
    public void Every_moment_answers_taps_to_the_end()
    {
        Money.AddCoins(1000);
        foreach (var moment in SnuvelActivityLoader.FindCurrentSceneActivities().OfType<NCharacterActivityData>())
        {
            SnuvelActivityLoader.UnloadAllActivities();
            SnuvelActivityLoader.GenerateActivities([moment], out var made);
            var thing = made[moment].Owner;
            Scenes.Find<CameraRig>()!.Position = thing.Transform.WorldPosition;
            Game.Run(2);
            for (var visit = 0; visit < 6; visit++)
            {
                Game.Tap(Camera.Main!.ToScreen(thing.Transform.WorldPosition + new Vector2(0, 0.25f)));
                Game.Step();
                Assert.True(SayDialog.IsAnyShown, $"{moment.dataName} says nothing");
                for (var step = 0; GameStates.Is(GameState.Story); step++) // some make a pause
                {
                    Assert.True(step < 400, $"{moment.dataName} never ends");
                    if (Answers() is { } menu)
                        menu.ShownOptions[step < 50 ? (visit + step) % menu.ShownOptions.Count : ^1].Get<Button>()!.Click();
                    else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
                    Game.Step(0.1f);
                }
                Game.Run(0.5f);
                if (Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID)) Menu.GoBack(); // there was a present
                Game.Run(0.5f);
            }
        }

        static MenuDialog? Answers() => MenuDialog.ActiveMenuDialog is { Running: true } menu ? menu : null;
    }

    /// <summary>Also when nobody had asked for it yet.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_the_tortoise_sold_is_handed_over_at_the_next_talk_and_thanked_for(bool isNextDay)
    {
        OpenAll();
        NActivitiesAppearDates.UpdateSavedData();
        Money.AddCoins(1000);
        (string Lacks, string Has, string Hour, string[] Bought)[] goods =
        [
            ("Choir", "ChoirJar", "10:00", ["The other shelf, please", "Second voice for the birds’ choir"]),
            ("AcornChess", "AcornChessQueen", "12:00", ["The other shelf, please", "White queen for the acorn chess"]),
            ("Picnic", "PicnicPie", "13:00", ["Warm pie for the ants’ picnic"]),
            ("Telescope", "TelescopeStar", "22:00", ["The other shelf, please", "Spare star for the mole’s telescope"]),
        ];
        foreach (var (_, _, _, bought) in goods) Talk(ShowMoment("Trader"), bought);
        if (isNextDay) Restart();
        foreach (var (lacks, has, hour, _) in goods)
        {
            Game.Clock.JumpTo("2026-01-01 " + hour);
            Assert.Equal((lacks, false, has, true), (lacks, Rules(lacks).IsUnlocked(), has, Rules(has).IsUnlocked()));
            var before = Money.Coins;
            Talk(ShowMoment(isNextDay ? has : lacks));
            Assert.True(Money.Coins - before is >= 15 and <= 20, $"{has} gave {Money.Coins - before} coins");
            Assert.Equal([has], SnuvelActivityLoader.LoadedActivities.Keys.Select(static a => a.dataName));
        }

        static NActivityExclusions Rules(string moment) => NActivityDatabase.GetActivityByName(moment)!.exclusions;
    }

    [Theory]
    [InlineData("en", "White queen for the acorn chess", "White queen for the acorn chess (yours)", "The other shelf, please")]
    [InlineData("es", "Reina para el ajedrez de bellotas", "Reina para el ajedrez de bellotas (ya es tuya)", "El otro estante, por favor")]
    public void The_tortoise_says_what_its_things_are_for_before_they_are_bought_and_knows_who_has_them(
        string language, string thing, string owned, string otherShelf)
    {
        Localization.Instance.SelectLanguage(language);
        Game.Clock.JumpTo("2026-05-01 10:05");
        Money.AddCoins(100);
        var shop = ShowMoment("Trader");
        Talk(shop, otherShelf, thing);
        var left = 100 - NStoreObject.GetProduct(3)!.costAmmount;
        Assert.Equal(left, Money.Coins);
        Restart();
        Talk(ShowMoment("Trader"), out var after, otherShelf, owned);
        Assert.Equal(Localization.Get("TALK_TRADER_32"), after[^1]);
        Assert.Equal(left, Money.Coins);
        Assert.Contains(Localization.Get("TALK_TRADER_3"), after);
        foreach (var item in InventoryDatabase.Inventories.SelectMany(static i => i.Items).Where(UnseenMoments.IsUseful)) item.SetAmount(1);
        Talk(ShowMoment("Trader"), out var soldOut, otherShelf, owned);
        Assert.DoesNotContain(Localization.Get("TALK_TRADER_3"), soldOut);
    }

    [Fact]
    public void What_was_bought_for_a_moment_brings_it_before_the_players_eyes_whatever_the_hour_and_the_season()
    {
        Game.Clock.JumpTo("2026-01-02 18:05"); // none of them would come by itself
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Money.AddCoins(1000);
        var shelves = DialogueStores.Find("Tortoise")!;
        // the others have no use yet
        Assert.Equal([0, 3], Enumerable.Range(0, 5).Where(i => shelves.Offer(i, isProduct: true)!.HasUse));
        OpenAll();
        (string Moment, string[] Bought, string[] Said)[] goods =
        [
            ("Kite", ["String that brings a kite"], ["Faster, faster!"]),
            ("PicnicPie", ["Warm pie for the ants’ picnic"], []),
            ("ChoirJar", ["The other shelf, please", "Second voice for the birds’ choir"], []),
            ("AcornChessQueen", ["The other shelf, please", "White queen for the acorn chess"], []),
            ("TelescopeStar", ["The other shelf, please", "Spare star for the mole’s telescope"], []),
        ];
        foreach (var (moment, bought, said) in goods)
        {
            Talk(ShowMoment("Trader"), bought);
            Await(moment, limit: 10);
            Game.Run(2);
            Game.SaveScreenshot("bought-" + moment);
            var thing = Find(moment)!;
            Assert.True(Camera.Main!.ToViewport(thing.Transform.WorldPosition) is { X: > 0.05f and < 0.95f, Y: > 0.1f and < 0.9f }, moment);
            Talk(thing, said);
            SnuvelActivityLoader.UnloadAllActivities();
            Game.Run(5);
            Assert.True(Find(moment) == null, $"{moment} has kept its promise, and is still there");
        }
    }

    [Fact]
    public void Whoever_buys_two_things_for_the_same_place_sees_the_later_one_first_and_then_the_other()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Money.AddCoins(1000);
        OpenAll();
        var shop = ShowMoment("Trader");
        Talk(shop, "Warm pie for the ants’ picnic");
        Await("PicnicPie", limit: 10);
        Game.Run(3);
        Scenes.Find<CameraRig>()!.Position = shop.Transform.WorldPosition;
        Game.Run(1);
        Talk(shop, "The other shelf, please", "Second voice for the birds’ choir");
        Await("ChoirJar", limit: 10);
        Game.Run(60);
        Assert.Null(Find("PicnicPie"));
        Scenes.Find<CameraRig>()!.Position = Find("ChoirJar")!.Transform.WorldPosition;
        Game.Run(1);
        Talk(Find("ChoirJar")!);
        Await("PicnicPie", limit: 10);
    }

    [Fact]
    public void In_a_lull_comes_what_a_neighbour_has_told_of_and_nothing_goes_that_was_not_looked_at()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        foreach (var name in (string[])["Picnic", "Choir"]) // both under the apple trees
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: true);
        Game.Run(120, frame: 0.1f);
        Assert.Null(Find("Picnic"));
        Await("Picnic", limit: 300, frame: 0.1f);
        Game.Run(600, frame: 0.1f);
        Assert.Null(Find("Choir"));
        Talk(Find("Picnic")!, "Are there any leftovers?");
        Await("Choir", limit: 300, frame: 0.1f);
        Assert.Null(Find("Picnic"));
    }

    [Fact]
    public void What_waits_for_something_saved_and_for_another_moment_comes_then_and_not_alone()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        var (choir, boot, geese) = (Named("Choir"), Named("Boot"), Named("Geese"));
        choir.exclusions.requiredSMVariables.Add(new NActivitySMVariable
        { variableGUID = SaveManager.GetPersistentVariableBase("User", "Days")!.StringIdVariable, comparedValue = "2" });
        choir.exclusions.requiredActivities.Add(boot);
        choir.exclusions.overwrittenActivities.Add(geese);
        SnuvelActivityLoader.UnloadAllActivities();
        NActivitiesAppearDates.AddDate(choir.id, NDateRange.Default, updateSavedDataAfter: true);
        foreach (var help in (Action[])[static () => { }, () => UnseenMoments.Spawn(boot)])
        {
            help();
            Game.Run(300, frame: 0.1f);
            Assert.Null(Find("Choir"));
        }
        SaveManager.SetPersistentVariable("User", "Days", 2);
        Await("Choir", limit: 300, frame: 0.1f);
        Assert.NotNull(Find("Geese"));

        static NActivityData Named(string name) => NActivityDatabase.GetActivityByName(name)!;
    }

    [Fact]
    public void Who_got_the_missing_thing_before_anybody_looked_does_not_come_back_without_it()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        foreach (var name in (string[])["Picnic", "PicnicPie"])
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: true);
        Await("Picnic", limit: 300, frame: 0.1f);
        InventoryDatabase.GetItemByName("WarmPie")!.SetAmount(1);
        Await("PicnicPie", limit: 10);
        Game.Run(3);
        Talk(Find("PicnicPie")!);
        Game.Run(1800, frame: 0.1f);
        Assert.NotNull(Find("PicnicPie"));
    }

    [Fact]
    public void What_takes_a_thing_when_it_comes_stays_until_it_was_seen_with_all_that_comes_with_it()
    {
        Game.Clock.JumpTo("2026-01-02 18:05"); // neither kites nor geese would come by themselves
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Begin();
        InventoryDatabase.GetItemByName("KiteString")!.SetAmount(1);
        Await("Kite", limit: 10);
        Assert.Equal((0, true), (InventoryDatabase.GetItemByName("KiteString")!.GetAmount(), Find("Geese") != null));
        foreach (var hour in (string[])["18:30", "19:05"])
        {
            Game.Clock.JumpTo("2026-01-02 " + hour);
            Begin();
            Await("Kite", limit: 300, frame: 0.1f);
            Assert.NotNull(Find("Geese"));
        }
        Scenes.Find<CameraRig>()!.Position = Find("Kite")!.Transform.WorldPosition;
        Game.Run(2);
        Talk(Find("Kite")!, "Faster, faster!");
        Begin();
        Assert.Null(Find("Kite"));

        void Begin()
        {
            Restart(before: static () =>
            {
                var kite = NActivityDatabase.GetActivityByName("Kite")!.exclusions;
                kite.consumableItems.Add(new() { itemData = InventoryDatabase.GetItemByName("KiteString") });
                kite.overwrittenActivities.Add(NActivityDatabase.GetActivityByName("Geese")!);
            });
            Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        }
    }

    [Fact]
    public void What_was_bought_for_stays_a_fair_while_and_each_time_it_goes_a_word_says_that_it_comes_back()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        InventoryDatabase.GetItemByName("SecondVoice")!.SetAmount(1);
        foreach (var name in (string[])["Choir", "ChoirJar"])
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: true);
        Await("ChoirJar", limit: 10);
        Game.Run(3);
        Talk(Find("ChoirJar")!);
        NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Picnic"), NDateRange.Default, updateSavedDataAfter: true);
        Game.Run(900, frame: 0.1f);
        Assert.NotNull(Find("ChoirJar"));
        foreach (var word in (string[])["Hint_Return", "Hint_Return_Again"])
        {
            Await("Picnic", limit: 2400, frame: 0.1f);
            Assert.Null(Find("ChoirJar"));
            Game.RunUntil(() => Scenes.The<PassingHint>()!.Board.textDialogue.Text == Localization.Get(word), limit: 20);
            Game.Run(1);
            Game.SaveScreenshot(word);
            Game.Run(10);
            UnseenMoments.Spawn(NActivityDatabase.GetActivityByName("ChoirJar")!);
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Picnic"), NDateRange.Default, updateSavedDataAfter: true);
        }
    }

    [Fact]
    public void Whoever_has_spoken_at_a_moment_walks_back_before_the_players_eyes()
    {
        Game.Clock.JumpTo("2026-01-02 13:05");
        Restart(killed: true, before: static () => SavedVillage.Write(5));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        OpenAll();
        var self = CharactersManager.Instance!.GetCharacterRequestByID("character.crumb")!.AnimatorController!;
        for (var visit = 0; visit < 2; visit++) // the second one calls it back from its way
        {
            var picnic = visit == 0 ? ShowMoment("Picnic") : Find("Picnic")!;
            Talk(picnic, visit == 0 ? ["Are there any leftovers?"] : []);
            Assert.Equal(Vector2.Zero, self.VisualObject.Transform.Scale);
            Game.Run(1);
        }
        var crumb = self.Owner.Get<CharacterRequest>()!;
        crumb.State = CharacterState.Photo;
        crumb.Begin(new RequestPhoto());
        self.Owner.Transform.WorldPosition = new Vector2(2.5f, -1.7f); // beyond the pond
        var wish = self.Owner.Get<CharacterRequestIcon>()!.Icons!.Root.Get<Canvas>()!;
        var (start, before, walked) = (Seen(), Seen(), 0f);
        for (var step = 0; self.VisualObject.Transform.Scale == Vector2.Zero; step++)
        {
            Assert.True(step < 400, "It never comes home.");
            if (step % 8 == 0) Game.SaveScreenshot($"home-{step:000}");
            Game.Step(0.1f);
            Assert.InRange(Vector2.Distance(before, Seen()), 0, 0.2f);
            Assert.False(Clearing.IsWater(Seen()), $"It wades through the pond at {Seen()}.");
            Assert.Equal(self.VisualObject.Transform.Scale != Vector2.Zero, wish.Enabled); // it hangs over nobody else's place
            walked += Vector2.Distance(before, Seen());
            before = Seen();
        }
        Game.SaveScreenshot("home");
        Assert.InRange(walked, 0, 2 * Vector2.Distance(start, before)); // it doesn't go to and fro

        Vector2 Seen() => (Find("Picnic")!.GetBelow<CharacterAnimatorController>().FirstOrDefault() ?? self).Owner.Transform.WorldPosition;
    }

    [Fact]
    public void A_developer_looks_at_a_moment_out_of_its_season_and_of_two_who_speak_there_the_first_one_comes()
    {
        Game.Clock.JumpTo("2026-05-01 20:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        ((NCharacterActivityData)NActivityDatabase.GetActivityByName("SnowRabbits")!).characters.Add(Speakers.Find("Scout")!);
        Assert.Contains("SnowRabbits", DevCommands.Run("moment snow"), StringComparison.Ordinal); // tells the names that there are
        Assert.Equal("", DevCommands.Run("moment snowrabbits"));
        Game.Run(2);
        Game.Tap(Camera.Main!.ToScreen(Find("SnowRabbits")!.Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.Run(3);
        Game.SaveScreenshot("two-speakers");
        Assert.Equal("figure-hedgehog", Assert.Single(Find("SnowRabbits")!.GetBelow<Figure>()).Drawing);
    }

    [Fact]
    public void Something_new_out_of_sight_moves_no_view_and_a_sign_at_the_edge_leads_there()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Picnic"), NDateRange.Default, updateSavedDataAfter: true);
        var eye = Scenes.Find<CameraRig>()!;
        eye.Position = new Vector2(-4, -1);
        Game.Run(1);
        var left = eye.Position;
        var sign = Scenes.The<MomentIndicator>()!.Indicator;
        Game.RunUntil(() => sign.ActiveInScene, limit: 400);
        Game.Run(30);
        Assert.Equal(left, eye.Position);
        Game.SaveScreenshot("new-moment");
        Game.Tap(sign.Transform.ToScreen(sign.Transform.Bounds.Center));
        Game.Run(4);
        Game.SaveScreenshot("new-moment-in-view");
        Assert.InRange(Camera.Main!.ToViewport(Find("Picnic")!.Transform.WorldPosition).X, 0.05f, 0.95f);
        Assert.False(sign.Active);
    }

    [Fact]
    public void The_sign_for_something_new_can_be_read_whatever_its_arrow_points_to_and_points_to_nothing_that_has_gone()
    {
        Game.Clock.JumpTo("2026-01-02 13:05");
        Restart(killed: true, before: static () =>
        {
            SavedVillage.Write(3);
            DailyGreeting.MarkGreeted();
        });
        var films = AddAds();
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        var (eye, way, balloon) =
            (CameraController.instance, Scenes.The<MomentIndicator>()!, NActivityDatabase.GetActivityByName("Balloon")!);
        eye.SetStaticPosition(new Vector2(3, 5));
        UnseenMoments.Spawn(balloon);
        way.PointAt(balloon);
        foreach (var view in (Vector2[])[new(3, 5), new(6.5f, 5), new(-4, 4), new(-4, -1)])
        {
            eye.SetStaticPosition(view);
            Game.Run(1.5f);
            Game.SaveScreenshot($"new-balloon{view.X}{view.Y}");
            Assert.True(way.Indicator.ActiveInScene);
            Assert.False(PlaceOf(way.Caption).Intersects(PlaceOf(way.Arrow.Children[0])),
                $"Seen from {view} the arrow lies over the word.");
        }
        PassingHint.ShowOnce("KnowsHours", "Hint_Hours");
        Game.Run(1);
        Assert.False(way.Indicator.ActiveInScene); // it would cover the line

        Game.Run(12);
        Assert.True(way.Indicator.ActiveInScene);
        films.IsUnavailable = true;
        UnseenMoments.Spawn(balloon); // it has nothing to offer, and flies off at once
        way.PointAt(balloon);
        Game.Run(2);
        Assert.False(way.Indicator.ActiveInScene);

        static RectF PlaceOf(SceneObject part) => part.Transform.Bounds.Transform(part.Transform.LocalToWorld);
    }

    [Fact]
    public void Three_quick_clicks_on_the_balloon_begin_no_film_and_leave_its_question_open()
    {
        Game.Clock.JumpTo("2026-01-02 13:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        var films = AddAds();
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        var balloon = NActivityDatabase.GetActivityByName("Balloon")!;
        UnseenMoments.Spawn(balloon);
        var (eye, body) = (CameraController.instance, VillageMoments.PositionOf(balloon) + new Vector2(0, 0.6f));
        Game.Run(8);
        Click(eye.MainCamera.ToScreen(body), 1);
        var watch = Watch()!.Value;
        Game.Press(Key.Escape);
        Game.Run(1);
        eye.SetStaticPosition(eye.CameraPosition + body - eye.MainCamera.ToWorld(watch)); // it hovers where the answer will lie
        Game.Run(1);
        Click(watch, 3);
        Assert.Equal((false, watch), (films.Screen.ActiveInScene, Watch()));
        Game.Run(0.5f);
        Click(watch, 1);
        Assert.True(films.Screen.ActiveInScene);

        void Click(Vector2 at, int times)
        {
            for (; times > 0; times--)
            {
                Game.Tap(at);
                Game.Run(0.15f);
            }
        }

        static Vector2? Watch() => Scenes.Find("Dialog")?.GetBelow<Button>()
            .Where(static b => b.Owner.GetBelow<Label>()[0].Text == Localization.Get("RestAll_Watch"))
            .Select(static b => b.Owner.Transform.ToScreen(b.Owner.Transform.Bounds.Center)).First();
    }

    /// <summary>Egg, theatre and the others: who has seen a part is told the next one, and no tale begins again.</summary>
    [Theory]
    [InlineData("EggHome")]
    [InlineData("MuseumBack")]
    [InlineData("TheatreAgain")]
    [InlineData("DoughHouse")]
    [InlineData("SheepCount")]
    [InlineData("LaundryHome")]
    [InlineData("MonumentNew")]
    [InlineData("EchoTwo")]
    [InlineData("AlarmHome")]
    [InlineData("DoorHouse")]
    [InlineData("SeedsHome")]
    [InlineData("JumperHeart")]
    [InlineData("SmallDarkNight")]
    public void A_tale_goes_on_to_its_end_and_stays_there(string end)
    {
        var last = NActivityDatabase.GetActivityByName(end)!;
        NActivityData[] parts = [.. last.exclusions.excludedActivities, last];
        parts[0].exclusions.AppearDateRange = NDateRange.Default;
        foreach (var part in parts)
        {
            Assert.True(part.exclusions.AppearDateSet, $"nobody tells of {part.dataName}");
            HearOut(ShowMoment(part.dataName));
        }
        var seen = new HashSet<NActivityData>();
        for (var hour = 0; hour < 24; hour++)
        {
            Game.Clock.JumpTo($"2026-01-02 {hour:00}:30");
            seen.UnionWith(parts.Where(static p => p.exclusions.IsUnlocked()));
        }
        Assert.Equal([last], seen);
    }

    private void HearOut(SceneObject sceneObject)
    {
        Game.Tap(Camera.Main!.ToScreen(sceneObject.Transform.WorldPosition + new Vector2(0, 0.25f)));
        for (var step = 0; step < 10 || GameStates.Is(GameState.Story); step++)
        {
            Assert.True(step < 400, $"{sceneObject.Name} never ends");
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu) menu.ShownOptions[0].Get<Button>()!.Click();
            else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
            Game.Step(0.1f);
        }
    }

    /// <summary>A day brings one part, and that one would be gone until tomorrow.</summary>
    [Fact]
    public void Whoever_is_cut_off_in_the_middle_of_a_tale_finds_it_there_again()
    {
        Game.Clock.JumpTo("2026-05-10 19:05");
        Restart(killed: true, before: static () =>
        {
            SavedVillage.Write(SavedVillage.NeighbourCount);
            foreach (var moment in SnuvelActivityLoader.FindCurrentSceneActivities().Where(static a => a.dataName != "JumperHeart"))
            {
                NActivitiesAppearDates.AddDate(moment.id, NDateRange.Default, updateSavedDataAfter: false);
                NActivitiesAppearDates.SetRecentlyChangedState(moment.id, moment.dataName == "JumperMenu", updateSavedDataAfter: false);
            }
            NActivitiesAppearDates.UpdateSavedData();
        });
        Await("JumperMenu");
        var table = ShowInView("JumperMenu");
        Game.Run(20); // that it has come is saved
        Game.Tap(Camera.Main!.ToScreen(table.Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.Run(1.2f);
        Assert.True(GameStates.Is(GameState.Story));
        Restart(killed: true);
        Await("JumperMenu");
        Talk(ShowInView("JumperMenu"), "Read the menu");
    }

    /// <summary>Its first words tell of the next part, which would take its place for good.</summary>
    [Fact]
    public void Whoever_is_cut_off_in_the_first_part_of_a_tale_does_not_come_back_to_the_second()
    {
        OpenOldVillage(5, "AcornChess Boot Queue Trader", "Egg", "", hour: "12:05");
        Await("Egg", limit: 300, frame: 0.1f);
        Game.Tap(Camera.Main!.ToScreen(ShowInView("Egg").Transform.WorldPosition + new Vector2(0, 0.25f)));
        GoOn();
        Game.Run(20); // somebody reads slowly, and the disk has all of it
        Assert.True(GameStates.Is(GameState.Story));
        Restart(killed: true, before: DisableGifts);
        foreach (var day in Words("11 12 13"))
        {
            ComeBack($"2026-05-{day} 12:05");
            Await("Egg", limit: 300, frame: 0.1f);
        }
        HearOut(ShowInView("Egg"));
        Await("EggHat", limit: 300, frame: 0.1f);
    }

    private SceneObject ShowInView(string moment)
    {
        Scenes.Find<CameraRig>()!.Position = Find(moment)!.Transform.WorldPosition;
        Game.Run(2);
        Game.RunUntil(static () => GameStates.CanInterrupt);
        return Find(moment)!;
    }

    /// <summary>Nobody tells a village of tales that are younger than its neighbours.</summary>
    [Fact]
    public void A_tale_begins_once_when_everybody_who_speaks_in_it_lives_here()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(5));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        NActivityDatabase.GetActivityByName("MuseumBack")!.exclusions.AppearDateRange = NDateRange.Default; // it was told to its end
        var seen = new HashSet<string>();
        for (var minute = 0; minute < 40; minute++)
        {
            foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys)
            {
                seen.Add(moment.dataName);
                UnseenMoments.MarkSeen(moment);
            }
            Game.Run(60, frame: 0.25f);
        }
        Assert.Equal((true, false), (seen.Contains("Egg"), seen.Contains("Museum")));
        Assert.DoesNotContain("Laundry", seen); // Clover is still on the way
    }

    /// <summary>
    /// An older game brought everything as fast as it could. What it has left comes day by day, whatever the hour and however long somebody
    /// was away, and also when the clock was ahead meanwhile.
    /// </summary>
    /// <param name="neighbours">Who lives in that village.</param>
    /// <param name="known">What was tapped there last; tales had taken back their first parts.</param>
    /// <param name="open">Stood there or was told of, and nobody had a look.</param>
    /// <param name="owned">Bought from the tortoise, and used.</param>
    /// <param name="evenings">On which somebody comes back.</param>
    /// <param name="news">What is new on each of them.</param>
    [Theory]
    [InlineData(10, _tenDays, "", "", "05-11 05-12 05-13 05-14", "AcornChess Trader Queue MoonCatch")]
    [InlineData(8, _fiveDays, "EchoFish MonumentNew", "", "05-27 05-28 2027-01-30 05-29", "MonumentNew AcornChess Trader Queue")]
    [InlineData(14, _tenDays + " SeedsHome PicnicPie ChoirJar TelescopeStar AcornChessQueen Kite", "",
        "WarmPie SecondVoice SpareStar WhiteQueen KiteString", "05-31 06-01 06-02", "Trader Queue MoonCatch")]
    public void An_older_village_has_one_new_moment_on_every_evening(
        int neighbours, string known, string open, string owned, string evenings, string news)
    {
        OpenOldVillage(neighbours, known, open, owned);
        var came = new List<string>();
        foreach (var evening in Words(evenings))
        {
            var met = new List<string>();
            ComeBack((evening.Length > 5 ? "" : "2026-") + evening + " 20:05");
            Game.SaveScreenshot(evening);
            MeetAll(met);
            Game.Run(400, frame: 0.25f);
            MeetAll(met); // nothing more
            came.Add($"{evening} {string.Join(' ', met)}");
        }
        Assert.Equal(Words(evenings).Zip(Words(news), static (evening, moment) => $"{evening} {moment}"), came);
    }

    private static void MeetAll(List<string> met)
    {
        foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys.Where(UnseenMoments.IsUnseen).OfType<NCharacterActivityData>())
        {
            met.Add(moment.dataName);
            UnseenMoments.MarkSeen(moment);
        }
    }

    /// <summary>What is older comes meanwhile, and what has another season isn't missed.</summary>
    [Fact]
    public void The_youngest_tales_come_one_part_a_day_however_long_somebody_plays()
    {
        var first = NActivityDatabase.IdOf("Jumper");
        var old = SnuvelActivityLoader.FindCurrentSceneActivities().Where(a => a.id < first).Select(static a => a.dataName);
        OpenOldVillage(14, string.Join(' ', old.Except(["AcornChess", "Queue", "SnowRabbits", "Lanterns", "Apples"])), "", "");
        var came = new List<string>();
        foreach (var evening in Words("05-11 05-12"))
        {
            var met = new List<string>();
            ComeBack($"2026-{evening} 19:05");
            for (var minutes = 0; minutes < 45; minutes += 5)
            {
                MeetAll(met);
                Game.Run(300, frame: 0.25f);
            }
            came.Add($"{evening} {string.Join(' ', met)}");
        }
        Assert.Equal(["05-11 AcornChess Queue", "05-12 Jumper"], came);
    }

    /// <summary>After a month of an older game nothing was left to meet. Each visit brings one part of the tales that are
    /// younger.</summary>
    [Fact]
    public void Whoever_has_met_everything_finds_the_younger_tales_part_by_part()
    {
        var first = NActivityDatabase.IdOf("Jumper");
        var old = SnuvelActivityLoader.FindCurrentSceneActivities().Where(a => a.id < first).Select(static a => a.dataName);
        OpenOldVillage(14, string.Join(' ', old), "", "");
        var heard = new List<string>();
        foreach (var evening in Words("05-31 06-01 06-22 06-23 06-24"))
        {
            ComeBack($"2026-{evening} 20:05");
            HearAll(evening);
            Game.Run(300, frame: 0.25f);
            HearAll(evening); // nothing more
        }
        Assert.Equal(["05-31 Jumper", "06-01 JumperTable", "06-22 JumperMenu", "06-23 JumperHeart", "06-24 SmallDark"], heard);

        void HearAll(string evening)
        {
            foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys.Where(m => m.id >= first && UnseenMoments.IsUnseen(m))
                .ToArray())
            {
                heard.Add($"{evening} {moment.dataName}");
                HearOut(ShowInView(moment.dataName));
            }
        }
    }

    [Fact]
    public void Who_comes_in_the_evening_alone_finds_the_tortoise_again_until_it_has_sold_everything()
    {
        OpenOldVillage(10, _tenDays + " Trader", "", "SpareStar KiteString WarmPie SecondVoice");
        foreach (var hasAll in (bool[])[false, true])
        {
            if (hasAll) InventoryDatabase.GetItemByName("WhiteQueen")!.SetAmount(1);
            var evenings = 0;
            for (var day = 11; day < 17; day++)
            {
                ComeBack($"2026-05-{day} 20:05");
                if (Find("Trader") != null) evenings++;
            }
            Assert.True(hasAll ? evenings == 0 : evenings is >= 1 and <= 4,
                $"Trader came on {evenings} of 6 evenings, with {(hasAll ? "nothing" : "the white queen")} left to sell");
        }
    }

    /// <summary>It was saved by an older game, before anybody told tales there, and somebody comes for ten minutes an evening.</summary>
    [Fact]
    public void A_large_village_that_knows_few_moments_hears_a_tale_on_short_visits()
    {
        OpenOldVillage(14, "Boot Queue Bedtime Letters NightWatch Trader", "", "");
        foreach (var evening in Words("05-11 05-12 05-13"))
        {
            ComeBack($"2026-{evening} 20:05");
            MeetAll([]);
            Game.Run(180, frame: 0.25f);
            HearOut(ShowMoment("Boot"));
            Game.Run(400, frame: 0.25f);
            var standing = SnuvelActivityLoader.LoadedActivities.Keys;
            Assert.True(standing.Any(static m =>
                m.exclusions.availabilityMode == AvailabilityMode.WaitForAppearDateSet && UnseenMoments.IsUnseen(m)),
                $"On {evening} no tale came: there were {string.Join(' ', standing.Select(static m => m.dataName))}");
            MeetAll([]);
        }
    }

    /// <summary>Whatever else the game puts off for a day at most, and lets in before.</summary>
    [Fact]
    public void What_a_story_has_put_off_for_three_days_comes_on_the_fourth()
    {
        OpenOldVillage(10, _tenDays + " AcornChess Trader", "", "");
        Game.Spawn(FlowchartFile.Compose("tale", "tale.json", """
            { "blocks": { "Init": [{ "do": "SetActivityStartAppearDate", "activityId": "Queue", "mode": "Custom",
              "sourceVariable": "2026-05-14T18:00:00" }] } }
            """u8.ToArray())).Get<ZeltFlowchart>()!.ExecuteBlock("Init");
        Game.Run(1);
        var evenings = new List<int>();
        for (var day = 11; day < 16; day++)
        {
            ComeBack($"2026-05-{day} 20:05");
            Game.Run(400, frame: 0.25f);
            if (Find("Queue") != null) evenings.Add(day);
            MeetAll([]);
        }
        Assert.True(evenings is [14, ..], $"Queue was told of for the 14th, and came on {string.Join(' ', evenings)}");
    }

    /// <summary>It waits for two days. By day nothing waits that belongs to the night, and who never closes the game is no worse
    /// off.</summary>
    [Fact]
    public void What_nobody_looks_at_makes_room_for_something_else_and_comes_back()
    {
        OpenOldVillage(10, _tenDays + " AcornChess Trader", "", "");
        foreach (var (time, isNewStart, expected) in (ReadOnlySpan<(string, bool, string)>)[
            ("11 20:05", true, "Queue"), ("12 00:20", true, "Queue"), ("12 20:05", true, "MoonCatch"), ("13 10:05", true, "Queue"),
            ("14 10:05", false, "Queue"), ("15 20:05", false, "Queue PaperBoat")])
        {
            if (isNewStart) ComeBack("2026-05-" + time);
            else Game.Clock.JumpTo("2026-05-" + time);
            Game.Run(400, frame: 0.25f);
            var waiting = SnuvelActivityLoader.LoadedActivities.Keys.Where(UnseenMoments.IsUnseen).OfType<NCharacterActivityData>();
            Assert.Equal((time, expected), (time, string.Join(' ', waiting.Select(static m => m.dataName))));
        }
    }

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    private void ComeBack(string time)
    {
        Restart(before: () =>
        {
            Game.Clock.JumpTo(time);
            DisableGifts(); // nothing new comes beside an open window
        });
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
    }

    /// <param name="told">Somebody has told of it, and it comes today.</param>
    private void OpenOldVillage(int neighbours, string known, string open, string owned, string hour = "20:25", string told = "")
    {
        Game.Clock.JumpTo("2026-05-10 " + hour);
        Restart(killed: true, before: () =>
        {
            LeaveOutLaterMoments();
            SavedVillage.Write(neighbours);
            foreach (var name in Words($"{known} {open} {told}"))
                NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: false);
            foreach (var name in Words(known))
                NActivitiesAppearDates.SetRecentlyChangedState(NActivityDatabase.IdOf(name), newState: false, updateSavedDataAfter: false);
            NActivitiesAppearDates.UpdateSavedData();
            NActivityDatabase.GetActivityByName("Theatre")!.exclusions.AppearDateRange = new(DateTime.MaxValue, DateTime.MaxValue);
            foreach (var name in Words(open)) NActivityExclusionsManager.AddForcedActivity(NActivityDatabase.GetActivityByName(name)!);
            foreach (var thing in Words(owned)) InventoryDatabase.GetItemByName(thing)!.SetAmount(1);
        });
    }

    [Fact]
    public void Behind_every_newcomer_comes_a_letter_from_the_next_one()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(5));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        foreach (var other in SnuvelActivityLoader.FindCurrentSceneActivities()) UnseenMoments.MarkSeen(other);
        Talk(ShowMoment("Letters"), out var first, "Smell the letter");
        Assert.Contains("Clover", first[0], StringComparison.Ordinal);
        Game.Run(200, frame: 0.1f);
        var box = ShowInView("Letters");
        Talk(box, out var second); // there is nothing new in it
        Assert.Single(second);

        CharactersManager.Instance!.SavedData.AddUnlockedCharacter(new ForestCharacter("character.clover", "Clover", ""));
        NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Letters"), NDateRange.Default, updateSavedDataAfter: true);
        Game.RunUntil(() => box.Destroyed, limit: 200, frame: 0.1f);
        Game.Run(3);
        Talk(ShowInView("Letters"), out var third, "Smell the letter");
        Assert.Contains("Pip", third[0], StringComparison.Ordinal);

        Restart(before: static () => SavedVillage.Write(6));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Talk(ShowMoment("Letters"), out var again);
        Assert.Single(again);

        Restart(before: static () => SavedVillage.Write(SavedVillage.NeighbourCount));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Talk(ShowMoment("Letters"));
        var post = new HashSet<string>(); // everybody is here, and goes on writing
        for (var i = 0; i < 12; i++)
        {
            Talk(ShowInView("Letters"), out var said);
            post.Add(Assert.Single(said));
        }
        Assert.True(post.Count > 3, string.Join('\n', post));

        SceneObject ShowInView(string moment)
        {
            var thing = Find(moment)!;
            Scenes.Find<CameraRig>()!.Position = thing.Transform.WorldPosition;
            Game.Run(1);
            Game.SaveScreenshot("letter");
            return thing;
        }
    }

    private static SceneObject? Find(string moment) =>
        SnuvelActivityLoader.LoadedActivities.FirstOrDefault(a => a.Key.dataName == moment).Value?[0].Owner;

    [Fact]
    public void Snow_that_was_praised_comes_down_pink()
    {
        Game.Clock.JumpTo("2026-01-01 10:00");
        var cloud = ShowMoment("SnowRabbits");
        var flakes = cloud.GetBelow<SpriteRenderer>()
            .Where(static s => s.Sprite?.Name.Contains("/flakes", StringComparison.Ordinal) == true).ToArray();
        Assert.All(flakes, static f => Assert.Equal(Color.White, f.Tint with { A = 1 }));
        Talk(cloud, "What lovely snow!");
        Game.SaveScreenshot("pink-snow");
        Assert.All(flakes, static f => Assert.NotEqual(Color.White, f.Tint with { A = 1 }));
    }

    [Fact]
    public void The_balloon_pays_once_for_a_film_even_if_it_has_flown_on_meanwhile_and_then_stays_away_for_an_hour()
    {
        var films = AddAds();
        var balloon = NActivityDatabase.GetActivityByName("Balloon")!;
        Game.Clock.JumpTo("2026-01-01 10:00");
        Assert.False(Balloon().Owner.Active); // with nobody living here it has nothing to offer
        Assert.False(balloon.exclusions.IsUnlocked());
        Game.Clock.JumpTo("2026-01-01 10:59:58");
        Assert.False(balloon.exclusions.IsUnlocked());
        Game.Clock.JumpTo("2026-01-01 11:00:00");
        Assert.True(balloon.exclusions.IsUnlocked());
        foreach (var id in (string[])["character.scout", "character.moss"])
            CharactersManager.Instance!.SavedData.AddCharacter(new ForestCharacter(id, id, ""));

        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        var waiting = Balloon();
        Tap(waiting);
        Game.SaveScreenshot("balloon");
        Assert.False(films.Screen.ActiveInScene);
        Answer("RestAll_Later");
        Assert.False(films.Screen.ActiveInScene);
        Tap(waiting);
        Answer("RestAll_Watch");
        films.CloseButton.Click(); // not watched to its end
        Game.Run(1);
        Assert.Equal((0, 0, true), (Money.Coins, Money.Gems, waiting.Owner.Active));
        Tap(waiting);
        SnuvelActivityLoader.UnloadAllActivities(); // a new hour begins before the player has decided
        Answer("RestAll_Watch");
        Game.Run(12);
        Assert.True(Money.Coins is >= 100 and <= 120 || Money.Gems is >= 5 and <= 7, $"{Money.Coins} coins, {Money.Gems} gems");
        Assert.False(balloon.exclusions.IsUnlocked());

        NActivityController Balloon()
        {
            SnuvelActivityLoader.UnloadAllActivities();
            SnuvelActivityLoader.GenerateActivities([balloon], out var made);
            return made[balloon];
        }

        void Tap(NActivityController thing)
        {
            thing.Owner.Get<TapArea>()!.Tap(new Pointer());
            Game.Run(0.5f);
        }

        void Answer(string key)
        {
            Scenes.Find("Dialog")!.GetBelow<Button>()
                .First(b => b.Owner.GetBelow<Label>()[0].Text == Localization.Get(key)).Click();
            Game.Run(1);
        }
    }
}
