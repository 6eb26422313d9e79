/*
 * Runs a village in a headless game and checks its moments: small scenes on the map that the
 * player taps to hear a dialogue. A test sets the clock, usually writes a saved village and
 * restarts, then either puts a moment on the map with ShowMoment or waits until the game brings it
 * with WaitForMoment. Talk, ReadDialogue and ContinueDialogue then play the dialogues, and Find
 * looks up what is standing. OpenOldVillage and ComeBack build on this for tests that span several
 * days. The clock must be set before the start or draw that depends on it, because hours, seasons
 * and waiting times are judged by it.
 */
using System.Numerics;

namespace Fernhallow.Tests;

/// <summary>
/// The game begins half an hour after midnight on 1 January, so a test that needs daylight or
/// another season has to move the clock first. xUnit creates a new instance for each test case, so
/// _tables isn't carried from one case to the next.
/// </summary>
public sealed class MomentsTests() : VillageGame("2026-01-01 00:30")
{
    /// <summary>
    /// These moments count as available only after a date was set for them. AnnounceMoments sets
    /// it, in place of the dialogues that would do so during play. The last three names are
    /// variants that also need a bought item.
    /// </summary>
    private static readonly string[] _announcedMoments = [
        "Picnic", "Choir", "BigFish", "Treasure", "Soup", "Telescope", "PicnicPie", "ChoirJar", "TelescopeStar"];

    /// <summary>
    /// Moments for the test of a year, with their first hour, last hour and months. Each moment should be shown for the given percentage of
    /// this time. The last three moments have no rivals for their place or speaker.
    /// </summary>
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

    /// <summary>Names of the moments that a player of an older version had tapped after five evenings.</summary>
    private const string _fiveDays =
        "Bedtime Picnic Letters Boot DoughHouse Balloon Choir BigFish NightWatch EggHome TheatreAgain Treasure "
        + "MuseumBack SheepCount Soup Echo LaundryHome MonumentBench";

    /// <summary>Names of the moments that a player of an older version had tapped after ten evenings.</summary>
    private const string _tenDays =
    "Bedtime Picnic Letters Boot DoughHouse Balloon Choir BigFish NightWatch AlarmHome EggHome TheatreAgain "
        + "Treasure MuseumBack SheepCount Soup MonumentNew LaundryHome DoorHouse EchoTwo Telescope";

    /// <summary>
    /// Name of the last moment that existed when the tests of single evenings were written. Which moments appear on an evening depends on
    /// all moments in the tables, so these tests leave out the later ones.
    /// </summary>
    private const string _last = "SeedsHome";

    /// <summary>
    /// Stays null until LeaveOutLaterMoments has run, and so also serves as the mark that the
    /// tables are already shortened.
    /// </summary>
    private AddedLines? _tables;

    /// <summary>Names of all moments before the tales for the fifth and sixth week.</summary>
    private static string[] BeforeLateTales => [.. SnuvelActivityLoader.FindCurrentSceneActivities()
        .Where(static a => a.id < TalePacing.FirstLateTaleId).Select(static a => a.dataName)];

    /// <summary>
    /// Disposes of the table changes before the base class does its own cleanup. Tests that never
    /// shortened the tables have nothing to dispose of here.
    /// </summary>
    public override void Dispose()
    {
        _tables?.Dispose();
        base.Dispose();
    }

    /// <summary>Removes the moments after _last from the tables. The change applies from the next start of the game.</summary>
    private void LeaveOutLaterMoments()
    {
        // A test can get here twice: the one about killed games passes this method to Restart and
        // then calls OpenOldVillage, which calls it again. The second call must not create another
        // AddedLines, because Dispose only knows the one in the field.
        if (_tables != null) return;
        _tables = new AddedLines();
        _tables.EndWith("activities", _last);
    }

    /// <summary>
    /// Sets the dates in memory only. A test that restarts afterwards and still needs them must
    /// call NActivitiesAppearDates.UpdateSavedData itself, as the test about handing over bought
    /// items does.
    /// </summary>
    private static void AnnounceMoments()
    {
        foreach (var name in _announcedMoments)
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: false);
    }

    /// <summary>
    /// Puts exactly one moment on the map and moves the camera to it. The moment goes straight to
    /// GenerateActivities, without the draw in FilterSceneActivities, so its hour, season and
    /// rivals aren't consulted here. Other moments are unloaded, so objects from earlier calls must
    /// not be used any more.
    /// </summary>
    private SceneObject ShowMoment(string moment)
    {
        var data = NActivityDatabase.GetActivityByName(moment)!;
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([data], out var moments);
        // A tap is given in screen coordinates, so the moment has to be in view before a test can
        // tap it.
        Scenes.Find<CameraRig>()!.Position = moments[data].Owner.Transform.WorldPosition;
        Game.Run(2);
        Game.RunUntil(static () => GameStates.CanInterrupt); // waits for the leaf transition at nightfall
        return moments[data].Owner;
    }

    /// <summary>Runs the game until a moment has appeared by itself.</summary>
    /// <inheritdoc cref="HeadlessGame.RunUntil"/>
    private void WaitForMoment(string moment, float limit = 100, float frame = 1 / 60f)
    {
        // Taken before the wait, because the clock may move on while the game runs and the message
        // should name the time at which the wait began.
        var from = NTimeManager.CurrentTime;
        try
        {
            Game.RunUntil(() => Find(moment) != null, limit, frame);
        }
        catch (TimeoutException exception)
        {
            // Lists the moments that are standing instead, since one of them may occupy the place
            // or the speaker that the awaited moment needs.
            var others = string.Join(' ', SnuvelActivityLoader.LoadedActivities.Keys.Select(static a => a.dataName));
            throw new TimeoutException($"From {from:yyyy-MM-dd HH:mm} on {moment} didn't come, beside {others}. {exception.Message}",
                exception);
        }
    }

    /// <summary>Taps a moment and reads its dialogue to the end.</summary>
    /// <param name="answers">Texts of the answers to choose. The dialogue must ask for exactly these.</param>
    private void Talk(SceneObject sceneObject, params string[] answers) => Talk(sceneObject, out _, answers);

    /// <summary>Taps a moment and reads its dialogue to the end.</summary>
    /// <param name="lines">All lines that were shown, in their order.</param>
    /// <param name="answers">Texts of the answers to choose. The dialogue must ask for exactly these.</param>
    private void Talk(SceneObject sceneObject, out List<string> lines, params string[] answers)
    {
        // Plays the dialogue in steps of 0.1 seconds. In each step it notes the current line and
        // then either clicks the next expected answer or moves the text on. The loop ends when the
        // game leaves the Story state.
        lines = [];
        // The position of an object is its foot, so the tap goes a quarter of a unit higher, onto
        // the figures.
        Game.Tap(Camera.Main!.ToScreen(sceneObject.Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.Run(0.2f);
        Assert.True(GameStates.Is(GameState.Story), $"{sceneObject.Name} says nothing");
        // Index of the next expected answer. It also counts the answers given so far, which the
        // check after the loop relies on.
        var next = 0;
        for (var step = 0; GameStates.Is(GameState.Story); step++)
        {
            // 400 steps of 0.1 seconds allow 40 seconds of game time, so a dialogue that runs in
            // circles fails with a clear message instead of blocking the test run.
            Assert.True(step < 400, $"{sceneObject.Name} never ends");
            // A line stays on the screen for several steps, so it is only added if it differs from
            // the last one added. Two equal lines in direct succession therefore count as one.
            if (SayDialog.Shown.FirstOrDefault()?.StoryText.Text is { Length: > 0 } line && lines.LastOrDefault() != line) lines.Add(line);
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu)
            {
                // If the dialogue asks more questions than the test expects, answers[next] is out
                // of range here and the test fails.
                Game.SaveScreenshot($"{sceneObject.Name}-{next}-{answers[next]}");
                // Answers are found by their exact visible text in the current language. First
                // throws if no shown option has this text.
                var option = menu.ShownOptions.First(o => o.GetBelow<Label>().Any(l => l.Text == answers[next]));
                next++;
                option.Get<Button>()!.Click();
            }
            else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
            Game.Step(0.1f);
        }
        // Catches the opposite case, in which the dialogue ended before it had asked for each
        // expected answer.
        Assert.Equal(answers.Length, next);
        Game.Run(0.5f);
    }

    [Fact]
    public void A_start_date_set_with_a_wrong_clock_does_not_block_a_moment()
    {
        // Moves the clock from 00:30 to 11:30, which lies within the hours of the balloon, so that
        // only the start date decides the results below.
        Game.Clock.Advance(TimeSpan.FromHours(11));
        var now = NTimeManager.CurrentTime;
        var balloon = NActivityDatabase.GetActivityById(NActivityDatabase.IdOf("Balloon"))!.exclusions;
        // A start a minute ago is open, and one 59 minutes ahead blocks. One that is 30 days ahead
        // (60 * 24 * 30 minutes) is ignored, because such a date comes from a clock that was wrong
        // when it was set.
        foreach (var (minutes, comes) in (ReadOnlySpan<(int, bool)>)[(-1, true), (59, false), (60 * 24 * 30, true)])
        {
            balloon.AppearDateRange = NDateRange.Default with { startDate = now.AddMinutes(minutes) };
            // The minutes stand on both sides only so that a failure shows which of the three
            // cases it was.
            Assert.Equal((minutes, comes), (minutes, balloon.IsUnlocked()));
        }
        balloon.AppearDateRange = NDateRange.Default with { startDate = DateTime.MaxValue }; // a dialogue has ended the moment for good
        Assert.False(balloon.IsUnlocked());
    }

    [Fact]
    public void After_the_clock_is_set_back_the_moments_stay_until_the_next_start()
    {
        // The moments are first drawn on 31 May. The clock then goes back 30 days, so the stored
        // date of the draw lies in the future.
        Game.Clock.JumpTo("2026-05-31 10:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Game.Clock.JumpTo("2026-05-01 10:05");
        // While the game keeps running, a draw from the future doesn't count as outdated, although
        // the hour of the clock has changed completely.
        Assert.False(SnuvelActivityLoader.HasTimePassedForNewSeed());
        Restart();
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        // The restart has drawn again and stored the new, earlier time. Without that, no new
        // moments would come until the clock had passed 31 May again.
        Assert.Equal(new DateTime(2026, 5, 1, 10, 5, 0), SnuvelActivityLoader.storedData.LastGenerationDate, TimeSpan.FromMinutes(1));
        Game.Clock.JumpTo("2026-05-01 11:00");
        // Only 55 minutes have passed since 10:05, but a new hour of the clock has begun, and that
        // is what counts.
        Assert.True(SnuvelActivityLoader.HasTimePassedForNewSeed());
    }

    [Fact]
    public void A_moment_outside_of_its_hours_survives_restarts_until_the_player_taps_it()
    {
        Game.Clock.JumpTo("2026-01-02 20:05"); // the picnic only takes place around noon
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        // The date is written to the saved data at once, because the picnic has to survive the
        // restarts below.
        NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Picnic"), NDateRange.Default, updateSavedDataAfter: true);
        // Coarse frames keep long waits cheap: 300 seconds take 3000 frames of 0.1 seconds, but
        // would take 18000 at the default of 1/60.
        WaitForMoment("Picnic", limit: 300, frame: 0.1f);
        // In the first round the untapped picnic must have survived the restart, and is then
        // tapped. In the second round it must be gone after the restart, and the loop ends.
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

    /// <summary>When the game starts, each moment must be either completely on the screen or completely outside of it.</summary>
    [Fact]
    public void No_moment_is_partly_outside_of_the_screen_when_the_game_starts()
    {
        Game.Run(2);
        var (view, cut) = (new RectF(Vector2.Zero, Screen.Size), new List<string>());
        // Reads the table instead of the objects on the map, so moments are checked whatever their
        // hours, seasons and conditions are.
        foreach (var row in TableFile.Read("activities").Where(static r => r.Text("kind") == "Talk"))
        {
            var (foot, bounds) = (new Vector2(row.Float("x"), row.Float("y")), MomentView.BoundsOf(row.Text("name")));
            // The picture of a moment is placed relative to its foot, so the bounds are moved
            // there before both corners are converted to the screen.
            var (from, to) = (Camera.Main!.ToScreen(foot + bounds.Min), Camera.Main.ToScreen(foot + bounds.Max));
            // Being past a single edge is enough to be outside. Otherwise both corners must lie
            // within the view, and a moment with only one of them inside is reported as cut.
            var isOutside = to.X < 0 || to.Y < 0 || from.X > view.Max.X || from.Y > view.Max.Y;
            if (!isOutside && !(view.Contains(from) && view.Contains(to))) cut.Add($"{row.Text("name")} {from} {to}");
        }
        Assert.Equal([], cut);
    }

    [Fact]
    public void A_tap_on_a_moment_reaches_objects_in_front_of_it_but_none_behind_it()
    {
        var trader = NActivityDatabase.GetActivityByName("Trader")!;
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([trader], out var moments);
        var (shop, player) = (moments[trader].Owner, AvatarManager.Instance.Avatar!);
        // A higher position on the map is further back. At +0.2 the player stands behind the shop
        // and the tap must hit the shop, and at -0.2 the player stands in front and must be hit.
        foreach (var (offset, isPlayer) in ((float, bool)[])[(0.2f, false), (-0.2f, true)])
        {
            player.Transform.WorldPosition = shop.Transform.WorldPosition + new Vector2(0, offset);
            Game.Run(0.5f);
            var front = TapArea.At(Camera.Main!.ToScreen(player.Transform.WorldPosition + new Vector2(0, 0.3f)));
            Assert.Equal(isPlayer ? player : shop, front?.Owner);
        }
        var place = PoolManager.Instance.GetPrefabPool(PoolKeys.SpawnerCrop).Spawn().Get<BackgroundCropSpawnPosition>()!;
        // The crop lies just beside the shop, close enough that too large a tap area of the moment
        // would take the tap away from it.
        place.Owner.Transform.WorldPosition = shop.Transform.WorldPosition + new Vector2(0.62f, 0.1f);
        place.SpawnCrop(5);
        Game.Run(1);
        // Noted after the crop was spawned and before the tap, so the difference is only what the
        // tap brings: the 5 that were passed to SpawnCrop.
        var coins = Money.Coins;
        Game.Tap(Camera.Main!.ToScreen(place.Owner.Transform.WorldPosition + new Vector2(0.1f, 0.15f)));
        Game.Run(3);
        Assert.Equal(coins + 5, Money.Coins); // the tap collects the crop beside the moment
    }

    [Fact]
    public void In_a_year_every_moment_comes_in_its_season_and_hours_and_often_enough()
    {
        // Draws the moments for each hour of a year without showing them. It checks hard rules in
        // every hour, and counts how often each moment in _year came while it was open, to compare
        // the shares at the end.
        AnnounceMoments();
        // Later moments would compete for places and speakers and so lower the shares in _year. A
        // start at DateTime.MaxValue keeps them out of the draw.
        foreach (var moment in SnuvelActivityLoader.FindCurrentSceneActivities().Where(static a => a.id > NActivityDatabase.IdOf(_last)))
            moment.exclusions.AppearDateRange = new(DateTime.MaxValue, DateTime.MaxValue);
        // Open counts the hours in which a moment could have come, Shown those of them in which it
        // did.
        var seen = _year.ToDictionary(static m => m.Name, static _ => (Open: 0, Shown: 0));
        // Gives 366 * 24 = 8784 draws, each at half past the hour, so no draw falls exactly on the
        // boundary of an hour.
        for (var time = new DateTime(2028, 1, 1, 0, 30, 0); time.Year == 2028; time = time.AddHours(1)) // 2028 is a leap year
        {
            Game.Clock.JumpTo(time.ToString("yyyy-MM-dd HH:mm", NumberText.Culture));
            var shown = SnuvelActivityLoader.FilterSceneActivities().Select(static f => f.activity).ToArray();
            // PicnicPie was announced above like the others, so only the missing item can keep it
            // away.
            if (Array.Find(shown, static a => a.dataName is "Kite" or "AcornChessQueen" or "PicnicPie") is { } unpaid)
                Assert.Fail($"{unpaid.dataName} appeared at {time}, although its item wasn't bought");
            // Makes one pair of moment and speaker for each character of each shown moment. The
            // grouping below then finds a speaker who would have to be in two places at once.
            var speakers = shown.OfType<NCharacterActivityData>()
                .SelectMany(static a => a.characters, static (a, speaker) => (a.dataName, speaker));
            if (speakers.GroupBy(static s => s.speaker).FirstOrDefault(static g => g.Count() > 1) is { } duplicate)
                Assert.Fail(
                $"{duplicate.Key.NameText} speaks at {time} in {string.Join(" and in ", duplicate.Select(static s => s.dataName))}");
            foreach (var (name, from, to, months, _) in _year)
            {
                // If the first hour is later than the last, the range runs over midnight. For the
                // telescope, 21 to 4, the hours 23 and 2 are inside and 12 is outside.
                var isTime = from <= to ? time.Hour >= from && time.Hour <= to : time.Hour >= from || time.Hour <= to;
                // An empty list of months means that the moment comes all year round.
                var isOpen = isTime && (months.Length == 0 || months.Contains(time.Month));
                var isShown = shown.Any(a => a.dataName == name);
                // Checked before isOpen is narrowed further below. From here on isOpen only
                // decides which hours count for the share, not when a moment is allowed.
                Assert.True(isOpen || !isShown, $"{name} came at {time}");
                if (name == "PaperBoat") isOpen &= time.DayOfWeek is DayOfWeek.Friday or DayOfWeek.Saturday or DayOfWeek.Sunday;
                // Skips months in which another moment uses the same place or speaker, because the moment then appears less often.
                isOpen &= name switch
                {
                    "Picnic" => time.Month is not (9 or 10),
                    "Bedtime" => time.Month is not (10 or 11),
                    "Queue" or "AcornChess" => time.Month is > 2 and < 12,
                    _ => true,
                };
                // The tuple in the dictionary is a copy, so it has to be stored again as a whole.
                if (isOpen) seen[name] = (seen[name].Open + 1, seen[name].Shown + (isShown ? 1 : 0));
            }
        }
        // Collects the deviations instead of stopping at the first, because a change to one moment
        // usually shifts the shares of its rivals as well.
        var wrong = new List<string>();
        // The tolerance is 5 percentage points either way. A share of 70 passes from 65 to 75. For
        // SnowRabbits 70 * (1 - 0.75 / 2) gives 43.75, so 38.75 to 48.75 passes.
        foreach (var (name, _, _, _, share) in _year)
        {
            // SnowRabbits appears less often than its share, because its speaker is sometimes busy at the acorn chess.
            var expected = name == "Trader" ? 66.7 : name == "SnowRabbits" ? 70 * (1 - 0.75 / 2) : share;
            var (open, shown) = seen[name];
            // written with "!", because the share is NaN for a moment that was never available, and such a moment is an error, too
            if (!(Math.Abs(100.0 * shown / open - expected) <= 5))
                wrong.Add($"{name} came in {shown} of {open} hours: {100.0 * shown / open:0} % instead of {expected:0}");
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    [Fact]
    public void Moments_that_would_hide_each_other_never_appear_together()
    {
        // With a date for each moment, those that wait for a dialogue can be drawn too, and more
        // pairs get the chance to meet.
        foreach (var moment in SnuvelActivityLoader.FindCurrentSceneActivities())
            NActivitiesAppearDates.AddDate(moment.id, NDateRange.Default, updateSavedDataAfter: false);
        var overlapping = new HashSet<string>();
        // Covers each hour of the day ten times, because a single draw shows only one of many
        // possible combinations. Draw 25, for example, is at 01:30 again.
        for (var draw = 0; draw < 240; draw++)
        {
            Game.Clock.JumpTo($"2026-05-01 {draw % 24:00}:30");
            var shown = SnuvelActivityLoader.FilterSceneActivities().Select(static f => f.activity).ToArray();
            // Skipping the first i + 1 entries compares each pair only once and no moment with
            // itself. The set keeps a pair that turns up in several draws from being reported
            // repeatedly.
            overlapping.UnionWith(shown.SelectMany((a, i) => shown.Skip(i + 1).Where(b => VillageMoments.HideEachOther(a, b))
                .Select(b => $"{a.dataName} and {b.dataName}")));
        }
        Assert.Equal([], overlapping);
    }

    /// <summary>Uses a village with only the first two neighbours. No dialogue has announced any moment yet.</summary>
    [Fact]
    public void Hardly_any_hour_of_the_day_or_evening_is_without_a_moment()
    {
        // Day and evening are judged separately, so that a well filled day can't make up for empty
        // evenings.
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
            // One hour in twenty may be empty. From 8 to 17 there are 366 * 10 = 3660 hours, so up
            // to 183 may be. From 18 to 23 there are 2196, so up to 109 may be.
            Assert.True(empty <= 0.05f * counts.Count, $"From {from} to {to} {empty} of {counts.Count} hours have no moment");
        }
    }

    [Fact]
    public void Moments_appear_after_the_second_neighbour_has_arrived_and_change_each_hour()
    {
        var manager = Scenes.Find<SnuvelActivitiesManager>()!;
        Game.Run(3);
        // Coming back to the game is a point at which moments could be loaded. Without neighbours
        // this must not happen yet.
        Return();
        Assert.False(manager.firstLoadReady);
        // Each round checks before it adds a neighbour, so the checks cover none and one. Only
        // after the loop are there two.
        foreach (var id in (string[])["character.scout", "character.moss"])
        {
            Game.Run(2);
            Assert.False(manager.firstLoadReady); // one neighbour is not enough
            CharactersManager.Instance!.SavedData.AddCharacter(new ForestCharacter(id, id, ""));
        }
        Game.RunUntil(() => manager.firstLoadReady);
        // Keeps a reference to the current collection. The later checks use its identity to tell
        // whether the moments were generated again.
        var before = manager.generatedNonCharacterActivities;
        Game.RunUntil(static () => Scenes.The<PassingHint>()!.Board.textDialogue.Text == Localization.Get("Hint_Visitors"));

        Return("2026-01-01 10:14:59"); // a new hour has begun
        Assert.All(before, static a => Assert.True(a.Destroyed));
        before = manager.generatedNonCharacterActivities;
        // Still the same hour, one second before its end, so even the collection must be the same
        // object.
        Return("2026-01-01 10:59:59");
        Assert.Same(before, manager.generatedNonCharacterActivities);
        Return("2026-01-01 11:00:00");
        Assert.NotSame(before, manager.generatedNonCharacterActivities);

        // Plays a player who leaves the game and comes back. The clock changes while the game has
        // no focus, so the game notices the new time only on return.
        void Return(string? at = null)
        {
            Loop.SetFocus(false);
            if (at != null) Game.Clock.JumpTo(at);
            // Happens before the focus returns, so that the greeting counts as done for the date
            // to which the clock was just set.
            DailyGreeting.MarkGreeted();
            Loop.SetFocus(true);
            Game.Run(2);
        }
    }

    [Fact]
    public void Moments_stay_the_same_for_an_hour_but_a_new_village_has_some_at_once()
    {
        Game.Clock.JumpTo("2026-05-01 10:05");
        Restart(killed: true, before: static () => SavedVillage.Write(2));
        var before = Shown();
        // The names of the rows that offer an ad. They are taken from the table, so new ones are
        // covered without a change here.
        var balloons = TableFile.Read("activities").Where(static r => r.Text("kind") == "Ad").Select(static r => r.Text("name")).ToArray();
        // waits until no balloon is shown, because a balloon flies away if there are no ads
        while (!before.Contains("AcornChess") || before.Intersect(balloons).Any())
        {
            // Within the same hour the game would keep its moments. Resetting the remaining time
            // forces a new draw, which is repeated until the chess is there and no ad moment is.
            SnuvelActivityLoader.ResetLeftTimeForGeneration();
            Scenes.Find<SnuvelActivitiesManager>()!.LoadActivities();
            before = Shown();
        }
        // The four restarts are at 10:15, 10:25, 10:35 and 10:45, all within the hour of the draw,
        // so even the order of the moments must stay the same.
        for (var start = 0; start < 4; start++)
        {
            Game.Clock.Advance(TimeSpan.FromMinutes(10));
            Restart();
            Assert.Equal(before, Shown());
        }
        InventoryDatabase.GetItemByName("WhiteQueen")!.SetAmount(1);
        Restart();
        // The queen turns one moment into its variant within the same hour, and the others stay.
        // The variant may stand elsewhere in the list, so both sides are sorted.
        Assert.Equal(before.Select(static m => m == "AcornChess" ? "AcornChessQueen" : m).Order(), Shown().Order());

        // Without a stored draw the game has to make one at once instead of waiting for the next
        // full hour.
        SnuvelActivityLoader.SavedActivities = new SavedSnuvelActivities(); // starts a new village on the same device
        Restart();
        Assert.NotEmpty(Shown());

        // Waits for the load first, because right after a restart the list would still be empty.
        string[] Shown()
        {
            Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
            return [.. SnuvelActivityLoader.LoadedActivities.Keys.Select(static a => a.dataName)];
        }
    }

    [Fact]
    public void The_countdown_of_the_farm_does_not_cover_the_figures_of_a_moment()
    {
        Game.Clock.JumpTo("2026-05-01 10:05");
        PlaceBuilding("carrots.specialbuilding");
        var farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        // The click starts the farm's work, and with it the countdown whose label is examined
        // below.
        farm.OnClicked();
        Game.Run(3);
        var queue = ShowMoment("Queue");
        Game.SaveScreenshot("queue");
        // Goes up from the text to the object with the LabelPlacement, because its bounds cover
        // the whole label and not just the digits.
        var clock = farm.specialTimer!.timerText!.Owner.GetAbove<LabelPlacement>()!.Owner;
        // A hidden label would pass the check below without proving anything, so it must be
        // visible first.
        Assert.True(clock.ActiveInScene);
        // Converts the local bounds to the world, where the bounds of the sprites are given too.
        var place = clock.Transform.Bounds.Transform(clock.Transform.LocalToWorld);
        Assert.DoesNotContain(queue.GetBelow<SpriteRenderer>(), guest => place.Intersects(guest.Bounds));
    }

    [Fact]
    public void A_hint_after_the_first_moment_tells_the_player_that_moments_change()
    {
        Game.Clock.JumpTo("2026-05-01 10:05");
        Game.Run(15); // waits for the leaf transition in the morning
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        Talk(ShowMoment("Boot"), "Knock at the door");
        Menu.ShowWindow(WindowIDs.MENU_WINDOW_ID, hideOtherWindows: true); // opens a window, which delays the hint about the moment
        // The window stays open for 12 seconds, long enough for the hint to become outdated.
        Game.Run(12);
        Menu.GoBack();
        Game.Run(5);
        Assert.Equal("", hint.Text); // the hint is skipped, because the player would no longer connect it with the moment
        // The skipped hint is made up for after the next visit. After one more visit nothing may
        // appear, so the hint comes only once. Both visits need no answers, because the dialogue
        // goes on with later lines.
        foreach (var (answers, expectedHint) in (ReadOnlySpan<(string[], string)>)[
            ([], Localization.Get("Hint_Moments")), ([], "")])
        {
            Talk(ShowMoment("Boot"), answers);
            Game.Run(1);
            Assert.Equal(expectedHint, hint.Text);
            // Gives the hint time to disappear, so that the next round can't find the old text.
            Game.Run(10);
        }
    }

    [Fact]
    public void A_hint_tells_the_player_that_the_moment_of_a_bought_item_will_return()
    {
        Game.Clock.JumpTo("2026-05-01 10:05");
        InventoryDatabase.GetItemByName("KiteString")!.SetAmount(1);
        Talk(ShowMoment("Kite"), "Faster, faster!");
        // Makes the kite the only moment of the last draw. The new draw in June then lacks it,
        // which is the situation that the hint explains.
        SnuvelActivityLoader.SavedActivities = new SavedSnuvelActivities { savedActivities = [NActivityDatabase.IdOf("Kite")] };
        Game.Run(12); // waits for the hint after the first moment
        Game.Clock.JumpTo("2026-06-01 10:05"); // no kites fly in summer
        Scenes.Find<SnuvelActivitiesManager>()!.LoadActivities();
        Game.RunUntil(static () => Scenes.The<PassingHint>()!.Board.textDialogue.Text
            == Localization.Get("Hint_Return"));
    }

    /// <summary>Scout can either fly the kite, which was bought, or sit on the bench, which has new lines.</summary>
    [Fact]
    public void No_hint_explains_the_absence_of_a_moment_that_was_not_visible_before()
    {
        // The player knows the moments before the late tales except two about the monument. The
        // bench is announced, so it is unseen and has a claim to Scout, which the kite then can't
        // have.
        OpenOldVillage(14, string.Join(' ', BeforeLateTales.Except(["MonumentBench", "MonumentNew"])), "", "KiteString", "12:05",
            announced: "MonumentBench");
        ComeBack("2026-05-11 12:05");
        MeetAll([]);
        // Draws five times, because the choice between the moments could by chance avoid the hint
        // in a single draw.
        for (var load = 0; load < 5; load++)
        {
            SnuvelActivityLoader.ResetLeftTimeForGeneration();
            Scenes.Find<SnuvelActivitiesManager>()!.LoadActivities();
            Assert.NotNull(Find("MonumentBench"));
            Game.Run(5);
            var hint = Scenes.The<PassingHint>()!.Board.textDialogue.Text;
            Assert.False(hint == Localization.Get("Hint_Return") || hint == Localization.Get("Hint_Return_Again"), hint);
        }
    }

    /// <summary>Tests the last part of a tale.</summary>
    /// <param name="end">Name of the moment with the present.</param>
    /// <param name="piece">Id of the piece of clothing.</param>
    /// <param name="textKey">Key of the line that only appears together with the present.</param>
    /// <param name="first">Answer at the first visit.</param>
    /// <param name="second">Answer when the dialogue begins again.</param>
    /// <param name="waitingLines">Number of lines that each wait for the next start of the game.</param>
    [Theory]
    [InlineData("SeedsHome", "hive", "TALK_SEEDSHOME_9", "Read it aloud", "Who’s it from?", 5)]
    [InlineData("JumperHeart", "patchwork", "TALK_JUMPERHEART_10", "Look through it", "Shall we mend it?", 1)]
    [InlineData("SmallDarkNight", "nightcap", "TALK_SMALLDARKNIGHT_9", "Wave to it", "Aren’t you afraid?", 1)]
    public void Clothes_from_a_tale_are_given_once_even_if_the_game_is_killed(string end, string piece, string textKey, string first,
        string second, int waitingLines)
    {
        // From here on the variable holds the text in the current language, since the recorded
        // lines are texts and not keys.
        textKey = Localization.Get(textKey);
        // Taps directly instead of using Talk, because the dialogue has to be left open at its
        // question when the game is killed.
        Game.Tap(Camera.Main!.ToScreen(ShowMoment(end).Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.RunUntil(static () => MenuDialog.ActiveMenuDialog is { Running: true });
        Restart(killed: true); // kills the game before the present was given
        Assert.Equal(0, Copies());
        Talk(ShowMoment(end), out var lines, first);
        // The line about the present must be the last one, and exactly one piece must be in the
        // inventory at that moment.
        Assert.Equal((textKey, 1), (lines[^1], Copies()));
        Game.Run(3);
        Game.SaveScreenshot("present-" + piece);
        // The suitcase has opened by itself and has already chosen the rarity for gifts, so the
        // player sees the new piece at once.
        Assert.Equal((true, Rarity.Gift),
            (Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID), Scenes.Find<SuitcaseBFDUI>()!._SelectedRarity));
        Scenes.Find<SuitcaseBFDUI>()!._AssignButton.Button()!.Click();
        Game.Run(1);
        Game.SaveScreenshot("present-worn-" + piece);
        var place = ClothesInventoryController.Instance.GetClothesByID(piece)!.ClothesCategory;
        // Wearing a piece takes it out of the inventory. The count is therefore 0 again, and only
        // FindWorn shows that the piece still exists.
        Assert.Equal((piece, 0), (CharCustomizeController.Instance.FindWorn(place), Copies()));
        // the wardrobe shows the tab of the new piece
        Assert.Contains(Scenes.FindAll<CustomizeClothesTab>(), t => t.Running && t.ClothesTabCategory == place);
        Menu.GoBack();
        Game.Run(3); // waits for the save
        Restart(killed: true);
        CharCustomizeController.Instance.OnAvatarTabSelected();
        Assert.Equal(piece, CharCustomizeController.Instance.FindWorn(place));
        // reads the later lines until the dialogue begins again with its first lines
        for (var visit = 0; visit < 2; visit++) Talk(ShowMoment(end));
        // Each of these lines comes only after another start. SeedsHome has 5, so it needs five
        // restarts before its dialogue begins again.
        for (var line = 0; line < waitingLines; line++)
        {
            Restart();
            Talk(ShowMoment(end));
        }
        // The dialogue is back at its beginning, where it offers the second answer. This time
        // neither the line about the present nor the suitcase may appear, and no second piece may
        // be given.
        Talk(ShowMoment(end), out lines, second);
        Game.Run(3);
        Assert.DoesNotContain(textKey, lines);
        Assert.Equal((0, false), (Copies(), Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID)));

        // Counts only the pieces in the inventory. A piece that is being worn isn't included.
        int Copies() => ClothesInventoryController.Instance.GetInventoryAmountByID(piece);
    }

    /// <summary>At these hours the moment only stays because the player has started its dialogue.</summary>
    [Theory]
    [InlineData("SeedsHome", "hive", "20:05")]
    [InlineData("JumperHeart", "patchwork", "10:05")]
    [InlineData("SmallDarkNight", "nightcap", "09:05")]
    public void A_present_is_not_lost_or_doubled_if_the_game_is_killed_at_any_line(string end, string piece, string hour)
    {
        // The tables must be shortened before the names are collected below, because
        // FindCurrentSceneActivities would otherwise return later moments that no longer exist
        // after the next start.
        Restart(before: LeaveOutLaterMoments);
        OpenOldVillage(14,
            string.Join(' ', SnuvelActivityLoader.FindCurrentSceneActivities().Select(static a => a.dataName).Where(n => n != end)),
            "", "", hour, announced: end);
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Restart(before: DisableGifts); // the first visit of the day begins with the previous part of the tale
        WaitForMoment(end);
        // Each round reads one line more before the game is killed: none in the first round, one
        // in the second and so on, until the present has been given. This tries a kill at every
        // line up to there.
        for (var lines = 0; Copies() == 0; lines++)
        {
            Assert.True(lines < 9, "The talk never ends.");
            Game.Tap(Camera.Main!.ToScreen(ShowInView(end).Transform.WorldPosition + new Vector2(0, 0.25f)));
            for (var line = 0; line < lines; line++) ContinueDialogue();
            Game.Step();
            // Saving right before the kill is the hard case: whatever the dialogue has changed so
            // far is kept, though the player hasn't finished it.
            SaveManager.SerializeIfDirty(); // makes sure that everything is on the disk
            Restart(killed: true, before: DisableGifts);
            Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
            // The rule that must hold after each kill: either the player has the present or the
            // moment is there to give it.
            Assert.True(Copies() > 0 || Find(end) != null, $"After {lines} lines neither the present nor its moment exists.");
        }
        Assert.Equal(1, Copies());

        int Copies() => ClothesInventoryController.Instance.GetInventoryAmountByID(piece);
    }

    /// <summary>Continues the dialogue up to its next line, its next question or its end.</summary>
    private void ContinueDialogue()
    {
        // Remembers what is shown now and goes on in steps of 0.1 seconds until it changes or the
        // story ends. An open question is answered with its first option.
        for (var before = Shown(); GameStates.Is(GameState.Story) && Shown() == before; Game.Step(0.1f))
        {
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu) menu.ShownOptions[0].Get<Button>()!.Click();
            else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
        }

        // The flag is needed because a question can open while the text of the last line is still
        // shown. The text alone wouldn't reveal that change.
        static (string?, bool) Shown() =>
            (SayDialog.Shown.FirstOrDefault()?.StoryText.Text, MenuDialog.ActiveMenuDialog is { Running: true });
    }

    /// <summary>Taps every moment several times. Each visit chooses the next answer.</summary>
    [Fact]
    public void The_dialogue_of_every_moment_can_be_read_to_its_end()
    {
        // The dialogue of the trader sells items. With enough coins its purchases can go through
        // as well.
        Money.AddCoins(1000);
        // Only moments with characters have a dialogue. Others, such as the balloon, are left out.
        foreach (var moment in SnuvelActivityLoader.FindCurrentSceneActivities().OfType<NCharacterActivityData>())
        {
            SnuvelActivityLoader.UnloadAllActivities();
            SnuvelActivityLoader.GenerateActivities([moment], out var moments);
            var target = moments[moment].Owner;
            Scenes.Find<CameraRig>()!.Position = target.Transform.WorldPosition;
            Game.Run(2);
            // One visit shows only some of the lines and answers. The same object is tapped six
            // times, so later lines and other branches are read too.
            for (var visit = 0; visit < 6; visit++)
            {
                Game.Tap(Camera.Main!.ToScreen(target.Transform.WorldPosition + new Vector2(0, 0.25f)));
                Game.Step();
                Assert.True(SayDialog.IsAnyShown, $"{moment.dataName} says nothing");
                for (var step = 0; GameStates.Is(GameState.Story); step++) // some dialogues contain pauses
                {
                    Assert.True(step < 400, $"{moment.dataName} never ends");
                    // With three options, step 4 of visit 1 chooses (1 + 4) % 3 = 2, the third
                    // one. From step 50 on it is the last option each time, so a menu that keeps
                    // returning isn't answered in rotation until the limit.
                    if (Answers() is { } menu)
                        menu.ShownOptions[step < 50 ? (visit + step) % menu.ShownOptions.Count : ^1].Get<Button>()!.Click();
                    else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
                    Game.Step(0.1f);
                }
                Game.Run(0.5f);
                if (Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID)) Menu.GoBack(); // closes the window with a present
                Game.Run(0.5f);
            }
        }

        static MenuDialog? Answers() => MenuDialog.ActiveMenuDialog is { Running: true } menu ? menu : null;
    }

    /// <summary>Items also work if they were bought before the player saw the moment that needs them.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_player_hands_over_a_bought_item_in_the_next_dialogue_and_gets_a_reward(bool isNextDay)
    {
        AnnounceMoments();
        // AnnounceMoments leaves the saved data alone, so the dates are written here. Otherwise
        // the restart in the second case would lose them.
        NActivitiesAppearDates.UpdateSavedData();
        Money.AddCoins(1000);
        (string Without, string With, string Hour, string[] Bought)[] goods =
        [
            ("Choir", "ChoirJar", "10:00", ["The other shelf, please", "Second voice for the birds’ choir"]),
            ("AcornChess", "AcornChessQueen", "12:00", ["The other shelf, please", "White queen for the acorn chess"]),
            ("Picnic", "PicnicPie", "13:00", ["Warm pie for the ants’ picnic"]),
            ("Telescope", "TelescopeStar", "22:00", ["The other shelf, please", "Spare star for the mole’s telescope"]),
        ];
        // All items are bought before any of the moments is visited. Each visit opens the trader
        // anew, so its menu starts at the first shelf.
        foreach (var (_, _, _, bought) in goods) Talk(ShowMoment("Trader"), bought);
        if (isNextDay) Restart();
        // The hours suit each moment, for example 22:00 for the telescope. The date stays the same
        // even in the second case, where only the restart stands for the new day.
        foreach (var (without, with, hour, _) in goods)
        {
            Game.Clock.JumpTo("2026-01-01 " + hour);
            // Owning the item closes the moment without it and opens the variant with it. The
            // names are included only to identify the pair in a failure.
            Assert.Equal((without, false, with, true), (without, Rules(without).IsUnlocked(), with, Rules(with).IsUnlocked()));
            var before = Money.Coins;
            // On the same day the player still meets the moment that lacked the item, and on the
            // next day the variant. Both must accept the item without asking a question.
            Talk(ShowMoment(isNextDay ? with : without));
            Assert.True(Money.Coins - before is >= 15 and <= 20, $"{with} gave {Money.Coins - before} coins");
            // After the dialogue only the variant stands there, even if the visit began with the
            // moment without the item.
            Assert.Equal([with], SnuvelActivityLoader.LoadedActivities.Keys.Select(static a => a.dataName));
        }

        static NActivityExclusions Rules(string moment) => NActivityDatabase.GetActivityByName(moment)!.exclusions;
    }

    [Theory]
    [InlineData("en", "White queen for the acorn chess", "White queen for the acorn chess (yours)", "The other shelf, please")]
    [InlineData("es", "Reina para el ajedrez de bellotas", "Reina para el ajedrez de bellotas (ya es tuya)", "El otro estante, por favor")]
    public void The_trader_explains_its_items_and_marks_those_that_the_player_has(
        string language, string itemText, string owned, string otherShelf)
    {
        Localization.Instance.SelectLanguage(language);
        Game.Clock.JumpTo("2026-05-01 10:05");
        Money.AddCoins(100);
        var shop = ShowMoment("Trader");
        Talk(shop, otherShelf, itemText);
        // Takes the price from the store, so the test stays valid if the price of product 3
        // changes.
        var remaining = 100 - NStoreObject.GetProduct(3)!.costAmmount;
        Assert.Equal(remaining, Money.Coins);
        Restart();
        // After the restart the option carries the note that the item is owned. Choosing it leads
        // to a fixed answer and, as the check of the coins shows, costs nothing.
        Talk(ShowMoment("Trader"), out var after, otherShelf, owned);
        Assert.Equal(Localization.Get("TALK_TRADER_32"), after[^1]);
        Assert.Equal(remaining, Money.Coins);
        // These lines recommend something that is still for sale. Exactly one of them may appear
        // while useful items are left, and none when the player has them all.
        string[] offers = [.. SplitWords("3 39 40 41").Select(static n => Localization.Get("TALK_TRADER_" + n))];
        Assert.Single(after.Intersect(offers));
        foreach (var item in InventoryDatabase.Inventories.SelectMany(static i => i.Items).Where(UnseenMoments.IsUseful)) item.SetAmount(1);
        Talk(ShowMoment("Trader"), out var soldOut, otherShelf, owned);
        Assert.Empty(soldOut.Intersect(offers));
    }

    [Fact]
    public void A_bought_item_makes_its_moment_appear_on_the_screen_at_any_hour_and_season()
    {
        Game.Clock.JumpTo("2026-01-02 18:05"); // at this date and hour, none of these moments would come by itself
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Money.AddCoins(1000);
        var shelves = DialogueStores.Find("Tortoise")!;
        // The moments for the other items haven't been announced yet.
        Assert.Equal([0, 3], Enumerable.Range(0, 5).Where(i => shelves.Offer(i, isProduct: true)!.HasUse));
        // Announcing happens after the check of the shelves, because it is what gives the
        // remaining offers a use.
        AnnounceMoments();
        (string Moment, string[] Bought, string[] Answers)[] goods =
        [
            ("Kite", ["String that brings a kite"], ["Faster, faster!"]),
            ("PicnicPie", ["Warm pie for the ants’ picnic"], []),
            ("ChoirJar", ["The other shelf, please", "Second voice for the birds’ choir"], []),
            ("AcornChessQueen", ["The other shelf, please", "White queen for the acorn chess"], []),
            ("TelescopeStar", ["The other shelf, please", "Spare star for the mole’s telescope"], []),
        ];
        foreach (var (moment, bought, answers) in goods)
        {
            Talk(ShowMoment("Trader"), bought);
            // The short limit of 10 seconds matters: a bought item must bring its moment almost at
            // once, without the usual waiting time.
            WaitForMoment(moment, limit: 10);
            Game.Run(2);
            Game.SaveScreenshot("bought-" + moment);
            var target = Find(moment)!;
            // The test hasn't moved the camera since the purchase. The moment must be within the
            // middle 90 % of the width and 80 % of the height, where the player notices it.
            Assert.True(Camera.Main!.ToViewport(target.Transform.WorldPosition) is { X: > 0.05f and < 0.95f, Y: > 0.1f and < 0.9f },
                moment);
            Talk(target, answers);
            // Clears the map to see whether the game brings the moment back. After it was tapped,
            // it has lost its special right to appear at any hour.
            SnuvelActivityLoader.UnloadAllActivities();
            Game.Run(5);
            Assert.True(Find(moment) == null, $"{moment} is over, but still there");
        }
    }

    [Fact]
    public void If_two_bought_items_need_the_same_place_the_moment_of_the_later_item_comes_first()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Money.AddCoins(1000);
        AnnounceMoments();
        var shop = ShowMoment("Trader");
        Talk(shop, "Warm pie for the ants’ picnic");
        WaitForMoment("PicnicPie", limit: 10);
        Game.Run(3);
        // The shop must be on the screen again for the second purchase. The object is still the
        // one from before, because no ShowMoment has run in between.
        Scenes.Find<CameraRig>()!.Position = shop.Transform.WorldPosition;
        Game.Run(1);
        Talk(shop, "The other shelf, please", "Second voice for the birds’ choir");
        WaitForMoment("ChoirJar", limit: 10);
        // A full minute shows that the earlier moment doesn't push its way back while the later
        // one is still waiting for a tap.
        Game.Run(60);
        Assert.Null(Find("PicnicPie"));
        Scenes.Find<CameraRig>()!.Position = Find("ChoirJar")!.Transform.WorldPosition;
        Game.Run(1);
        Talk(Find("ChoirJar")!);
        // The pie was never tapped, so its moment keeps its claim and returns as soon as the place
        // is free.
        WaitForMoment("PicnicPie", limit: 10);
    }

    [Fact]
    public void Announced_moments_appear_one_by_one_and_stay_until_the_player_taps_them()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        foreach (var name in (string[])["Picnic", "Choir"]) // announces two moments that both need the place under the apple trees
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: true);
        // New moments don't come at once. For the first two minutes the place must stay empty.
        Game.Run(120, frame: 0.1f);
        Assert.Null(Find("Picnic"));
        WaitForMoment("Picnic", limit: 300, frame: 0.1f);
        // Ten minutes are longer than the wait for the picnic took, so only the occupied place can
        // be what holds the choir back.
        Game.Run(600, frame: 0.1f);
        Assert.Null(Find("Choir"));
        Talk(Find("Picnic")!, "Are there any leftovers?");
        WaitForMoment("Choir", limit: 300, frame: 0.1f);
        Assert.Null(Find("Picnic"));
    }

    [Fact]
    public void A_moment_waits_for_its_conditions_and_appears_together_with_its_required_moments()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        var (choir, boot, geese) = (Named("Choir"), Named("Boot"), Named("Geese"));
        // Gives the choir three extra rules: a variable that must reach 2, a moment that must be
        // there, and one that it brings along. They are set after the start, on the loaded data.
        choir.exclusions.requiredSMVariables.Add(new NActivitySMVariable
        { variableGUID = SaveManager.GetPersistentVariableBase("User", "Days")!.StringIdVariable, comparedValue = "2" });
        choir.exclusions.requiredActivities.Add(boot);
        choir.exclusions.overwrittenActivities.Add(geese);
        SnuvelActivityLoader.UnloadAllActivities();
        NActivitiesAppearDates.AddDate(choir.id, NDateRange.Default, updateSavedDataAfter: true);
        // The first round has neither condition met, and the second has the boot but not the
        // variable. In both, the choir must stay away for five minutes.
        foreach (var prepare in (Action[])[static () => { }, () => UnseenMoments.Spawn(boot)])
        {
            prepare();
            Game.Run(300, frame: 0.1f);
            Assert.Null(Find("Choir"));
        }
        SaveManager.SetPersistentVariable("User", "Days", 2);
        WaitForMoment("Choir", limit: 300, frame: 0.1f);
        // The geese are out of season in January, so they can only be there because the choir has
        // brought them.
        Assert.NotNull(Find("Geese"));

        static NActivityData Named(string name) => NActivityDatabase.GetActivityByName(name)!;
    }

    [Fact]
    public void After_the_player_has_brought_an_item_the_moment_that_lacked_the_item_never_returns()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        // Both variants are announced, but without the item only the plain picnic can come.
        foreach (var name in (string[])["Picnic", "PicnicPie"])
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: true);
        WaitForMoment("Picnic", limit: 300, frame: 0.1f);
        InventoryDatabase.GetItemByName("WarmPie")!.SetAmount(1);
        WaitForMoment("PicnicPie", limit: 10);
        Game.Run(3);
        Talk(Find("PicnicPie")!);
        // Half an hour of game time gives the plain picnic ample opportunity to return, although
        // it was announced and never tapped.
        Game.Run(1800, frame: 0.1f);
        Assert.NotNull(Find("PicnicPie"));
    }

    [Fact]
    public void A_moment_stays_until_the_player_taps_it_even_if_its_item_was_used_up()
    {
        Game.Clock.JumpTo("2026-01-02 18:05"); // at this date and hour, neither the kite nor the geese would come by themselves
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Begin();
        InventoryDatabase.GetItemByName("KiteString")!.SetAmount(1);
        WaitForMoment("Kite", limit: 10);
        // The item was consumed when the kite appeared, so the moment can no longer rely on it.
        // The geese came along with the kite.
        Assert.Equal((0, true), (InventoryDatabase.GetItemByName("KiteString")!.GetAmount(), Find("Geese") != null));
        // 18:30 is a restart within the same hour, and 19:05 one in a new hour, for which the
        // moments are drawn again.
        foreach (var hour in (string[])["18:30", "19:05"])
        {
            Game.Clock.JumpTo("2026-01-02 " + hour);
            Begin();
            WaitForMoment("Kite", limit: 300, frame: 0.1f);
            Assert.NotNull(Find("Geese"));
        }
        Scenes.Find<CameraRig>()!.Position = Find("Kite")!.Transform.WorldPosition;
        Game.Run(2);
        Talk(Find("Kite")!, "Faster, faster!");
        Begin();
        Assert.Null(Find("Kite"));

        // The extra rules are lost with each start, because they only exist in the loaded data.
        // They must therefore be added in each restart, before the game chooses its moments.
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
    public void When_the_moment_of_a_bought_item_disappears_a_hint_says_that_it_will_return()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        InventoryDatabase.GetItemByName("SecondVoice")!.SetAmount(1);
        foreach (var name in (string[])["Choir", "ChoirJar"])
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: true);
        WaitForMoment("ChoirJar", limit: 10);
        Game.Run(3);
        Talk(Find("ChoirJar")!);
        // The picnic needs the same place as the choir and becomes its rival.
        NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Picnic"), NDateRange.Default, updateSavedDataAfter: true);
        // The tapped variant keeps the place for at least 15 minutes before the announced moment
        // may replace it.
        Game.Run(900, frame: 0.1f);
        Assert.NotNull(Find("ChoirJar"));
        // The first replacement is explained with one text and the second with another. At the end
        // of a round the choir is put back and the picnic is announced again.
        foreach (var hintKey in (string[])["Hint_Return", "Hint_Return_Again"])
        {
            WaitForMoment("Picnic", limit: 2400, frame: 0.1f);
            Assert.Null(Find("ChoirJar"));
            Game.RunUntil(() => Scenes.The<PassingHint>()!.Board.textDialogue.Text == Localization.Get(hintKey), limit: 20);
            Game.Run(1);
            Game.SaveScreenshot(hintKey);
            Game.Run(10);
            UnseenMoments.Spawn(NActivityDatabase.GetActivityByName("ChoirJar")!);
            NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Picnic"), NDateRange.Default, updateSavedDataAfter: true);
        }
    }

    [Fact]
    public void A_neighbour_who_has_spoken_at_a_moment_visibly_walks_back()
    {
        Game.Clock.JumpTo("2026-01-02 13:05");
        Restart(killed: true, before: static () => SavedVillage.Write(5));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        AnnounceMoments();
        var animator = CharactersManager.Instance!.GetCharacterRequestByID("character.crumb")!.AnimatorController!;
        // Crumb, who speaks at the picnic, is the neighbour observed here. The second visit begins
        // one second after the first ended, when Crumb has already set off.
        for (var visit = 0; visit < 2; visit++) // during the second visit the neighbour is called back on its way
        {
            var picnic = visit == 0 ? ShowMoment("Picnic") : Find("Picnic")!;
            Talk(picnic, visit == 0 ? ["Are there any leftovers?"] : []);
            // During the dialogue the figure in the village has a scale of zero, because the same
            // neighbour is seen at the picnic. Otherwise Crumb would be visible twice.
            Assert.Equal(Vector2.Zero, animator.VisualObject.Transform.Scale);
            Game.Run(1);
        }
        var crumb = animator.Owner.Get<CharacterRequest>()!;
        // Gives the neighbour a wish, so that its icon can be compared with the visibility of the
        // figure on the way home.
        crumb.State = CharacterState.Photo;
        crumb.Begin(new RequestPhoto());
        animator.Owner.Transform.WorldPosition = new Vector2(2.5f, -1.7f); // moves the neighbour to the other side of the pond
        var wish = animator.Owner.Get<CharacterRequestIcon>()!.Icons!.Root.Get<Canvas>()!;
        var (start, before, walked) = (Seen(), Seen(), 0f);
        // The figure at the picnic walks, and the one in the village stays hidden until the walk
        // is over. The loop ends when the latter becomes visible.
        for (var step = 0; animator.VisualObject.Transform.Scale == Vector2.Zero; step++)
        {
            Assert.True(step < 400, "The neighbour never arrives.");
            if (step % 8 == 0) Game.SaveScreenshot($"home-{step:000}");
            Game.Step(0.1f);
            // At most 0.2 units in 0.1 seconds, which is 2 units per second. A larger distance
            // would be a visible jump, also at the moment when the figures are exchanged.
            Assert.InRange(Vector2.Distance(before, Seen()), 0, 0.2f);
            Assert.False(Clearing.IsWater(Seen()), $"The neighbour walks through water at {Seen()}.");
            // the icon of the neighbour's wish is only visible together with the neighbour
            Assert.Equal(animator.VisualObject.Transform.Scale != Vector2.Zero, wish.Enabled);
            walked += Vector2.Distance(before, Seen());
            before = Seen();
        }
        Game.SaveScreenshot("home");
        // The path may be up to twice as long as the straight line, which leaves room for the way
        // around the pond.
        Assert.InRange(walked, 0, 2 * Vector2.Distance(start, before)); // the neighbour takes a direct path

        // Returns the position of the figure that the player sees: the one at the picnic as long
        // as it exists, and then the one in the village.
        Vector2 Seen() =>
        (Find("Picnic")!.GetBelow<CharacterAnimatorController>().FirstOrDefault() ?? animator).Owner.Transform.WorldPosition;
    }

    [Fact]
    public void The_console_command_for_moments_works_in_any_season()
    {
        Game.Clock.JumpTo("2026-05-01 20:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        ((NCharacterActivityData)NActivityDatabase.GetActivityByName("SnowRabbits")!).characters.Add(Speakers.Find("Scout")!);
        // for an unknown name, the command answers with the existing names
        Assert.Contains("SnowRabbits", DevCommands.Run("moment snow"), StringComparison.Ordinal);
        // An empty answer means success. The name is accepted in lower case, although it is
        // evening in May and this moment belongs to winter days.
        Assert.Equal("", DevCommands.Run("moment snowrabbits"));
        Game.Run(2);
        Game.Tap(Camera.Main!.ToScreen(Find("SnowRabbits")!.Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.Run(3);
        Game.SaveScreenshot("two-speakers");
        // A second speaker was added above, but the moment must still contain just one such
        // figure, the hedgehog.
        Assert.Equal("figure-hedgehog", Assert.Single(Find("SnowRabbits")!.GetBelow<Figure>()).Drawing);
    }

    [Fact]
    public void A_new_moment_does_not_move_the_camera_but_a_tap_on_its_button_does()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Picnic"), NDateRange.Default, updateSavedDataAfter: true);
        var camera = Scenes.Find<CameraRig>()!;
        camera.Position = new Vector2(-4, -1);
        Game.Run(1);
        // Read after a second and not taken from the assignment, because the camera may have
        // settled on a slightly different position.
        var position = camera.Position;
        var button = Scenes.The<MomentIndicator>()!.Indicator;
        Game.RunUntil(() => button.ActiveInScene, limit: 400);
        // The camera must not drift to the moment later either, so half a minute passes before the
        // comparison.
        Game.Run(30);
        Assert.Equal(position, camera.Position);
        Game.SaveScreenshot("new-moment");
        Game.Tap(button.Transform.ToScreen(button.Transform.Bounds.Center));
        Game.Run(4);
        Game.SaveScreenshot("new-moment-in-view");
        Assert.InRange(Camera.Main!.ToViewport(Find("Picnic")!.Transform.WorldPosition).X, 0.05f, 0.95f);
        // With the moment in view the button has done its work and must be gone.
        Assert.False(button.Active);
    }

    [Fact]
    public void The_button_for_a_new_moment_is_readable_and_disappears_with_the_moment()
    {
        Game.Clock.JumpTo("2026-01-02 13:05");
        Restart(killed: true, before: static () =>
        {
            SavedVillage.Write(3);
            DailyGreeting.MarkGreeted();
        });
        // The balloon only stays if there are ads, so they have to be available before it is
        // spawned.
        var ads = AddAds();
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        var (camera, indicator, balloon) =
            (CameraController.instance, Scenes.The<MomentIndicator>()!, NActivityDatabase.GetActivityByName("Balloon")!);
        camera.SetStaticPosition(new Vector2(3, 5));
        UnseenMoments.Spawn(balloon);
        indicator.PointAt(balloon);
        // Looks from different sides, because the arrow points to the balloon and so lies
        // elsewhere around the text each time.
        foreach (var view in (Vector2[])[new(3, 5), new(6.5f, 5), new(-4, 4), new(-4, -1)])
        {
            camera.SetStaticPosition(view);
            Game.Run(1.5f);
            Game.SaveScreenshot($"new-balloon{view.X}{view.Y}");
            Assert.True(indicator.Indicator.ActiveInScene);
            Assert.False(PlaceOf(indicator.Caption).Intersects(PlaceOf(indicator.Arrow.Children[0])),
                $"Seen from {view} the arrow covers the text.");
        }
        PassingHint.ShowOnce("KnowsHours", "Hint_Hours");
        Game.Run(1);
        Assert.False(indicator.Indicator.ActiveInScene); // the button for the new moment is hidden, because it would cover the hint

        Game.Run(12);
        // The hint has gone after 12 seconds, and the button comes back by itself, since the
        // balloon still hasn't been visited.
        Assert.True(indicator.Indicator.ActiveInScene);
        ads.IsUnavailable = true;
        UnseenMoments.Spawn(balloon); // without ads the balloon has nothing to offer and flies away at once
        indicator.PointAt(balloon);
        Game.Run(2);
        Assert.False(indicator.Indicator.ActiveInScene);

        // Converts the bounds of a part to the world, so that parts with different parents can be
        // compared.
        static RectF PlaceOf(SceneObject part) => part.Transform.Bounds.Transform(part.Transform.LocalToWorld);
    }

    [Fact]
    public void Three_quick_clicks_on_the_balloon_start_no_ad_and_keep_its_question_open()
    {
        Game.Clock.JumpTo("2026-01-02 13:05");
        Restart(killed: true, before: static () => SavedVillage.Write(3));
        var ads = AddAds();
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        SnuvelActivityLoader.UnloadAllActivities();
        var balloon = NActivityDatabase.GetActivityByName("Balloon")!;
        UnseenMoments.Spawn(balloon);
        // A point on the body of the balloon, 0.6 units above its foot, where a click is sure to
        // hit it.
        var (camera, body) = (CameraController.instance, VillageMoments.PositionOf(balloon) + new Vector2(0, 0.6f));
        Game.Run(8);
        Click(camera.MainCamera.ToScreen(body), 1);
        // The place of the answer on the screen. The question is closed again with Escape, and
        // this point is then used for clicks on the balloon.
        var watch = Watch()!.Value;
        Game.Press(Key.Escape);
        Game.Run(1);
        // moves the balloon to the place where the answer will appear
        camera.SetStaticPosition(camera.CameraPosition + body - camera.MainCamera.ToWorld(watch));
        // The camera has moved by the distance between both points. If the answer lay over (1, 2)
        // in the world and the body is at (4, 3), it moves by (3, 1), and the same screen point
        // now shows the body.
        Game.Run(1);
        // The first click opens the question, and the other two hit the answer that has just
        // appeared under the pointer. They come too early to be a decision and must be ignored.
        Click(watch, 3);
        Assert.Equal((false, watch), (ads.Screen.ActiveInScene, Watch()));
        Game.Run(0.5f);
        // Half a second later the same click counts, so the protection against quick clicks
        // doesn't block the answer for good.
        Click(watch, 1);
        Assert.True(ads.Screen.ActiveInScene);

        void Click(Vector2 at, int times)
        {
            for (; times > 0; times--)
            {
                Game.Tap(at);
                Game.Run(0.15f);
            }
        }

        // Returns null if no question is open, which lets the comparison above notice a closed
        // one. If a question without this answer is open, First throws.
        static Vector2? Watch() => Scenes.Find("Dialog")?.GetBelow<Button>()
            .Where(static b => b.Owner.GetBelow<Label>()[0].Text == Localization.Get("RestAll_Watch"))
            .Select(static b => b.Owner.Transform.ToScreen(b.Owner.Transform.Bounds.Center)).First();
    }

    /// <summary>After each part of a tale the next one is announced. The last part stays, and no tale starts again.</summary>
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
    public void After_the_last_part_of_a_tale_no_earlier_part_returns(string end)
    {
        // The last part excludes the parts before it, listed in their order, so the whole tale can
        // be built from it.
        var last = NActivityDatabase.GetActivityByName(end)!;
        NActivityData[] parts = [.. last.exclusions.excludedActivities, last];
        // Only the first part gets a date from the test. Each later part must have received its
        // date from the dialogue before it, which the loop checks before showing it.
        parts[0].exclusions.AppearDateRange = NDateRange.Default;
        foreach (var part in parts)
        {
            Assert.True(part.exclusions.AppearDateSet, $"no dialogue announces {part.dataName}");
            ReadDialogue(ShowMoment(part.dataName));
        }
        // Looks at each hour of a day, because a part may be closed at one hour merely because of
        // its own hours. Over the day only the last part may be open.
        var seen = new HashSet<NActivityData>();
        for (var hour = 0; hour < 24; hour++)
        {
            Game.Clock.JumpTo($"2026-01-02 {hour:00}:30");
            seen.UnionWith(parts.Where(static p => p.exclusions.IsUnlocked()));
        }
        Assert.Equal([last], seen);
    }

    /// <summary>
    /// Reads a dialogue without expecting certain questions, and takes the first option at each
    /// one. Use Talk where the answers or lines matter.
    /// </summary>
    private void ReadDialogue(SceneObject sceneObject)
    {
        Game.Tap(Camera.Main!.ToScreen(sceneObject.Transform.WorldPosition + new Vector2(0, 0.25f)));
        // The story begins a little after the tap, so the first 10 steps, one second, run in any
        // case. Otherwise the loop could end before the dialogue has begun.
        for (var step = 0; step < 10 || GameStates.Is(GameState.Story); step++)
        {
            Assert.True(step < 400, $"{sceneObject.Name} never ends");
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu) menu.ShownOptions[0].Get<Button>()!.Click();
            else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
            Game.Step(0.1f);
        }
    }

    /// <summary>
    /// A tale shows only one new part a day. An interrupted part must not count as shown, because it would then be missing until the next
    /// day.
    /// </summary>
    [Fact]
    public void An_interrupted_part_of_a_tale_is_still_there_after_a_kill()
    {
        Game.Clock.JumpTo("2026-05-10 19:05");
        Restart(killed: true, before: static () =>
        {
            SavedVillage.Write(SavedVillage.NeighbourCount);
            // JumperHeart gets no date, because it hasn't been announced at this point of the
            // tale. Of the others only JumperMenu is marked as new, so it is the one part that is
            // due.
            foreach (var moment in SnuvelActivityLoader.FindCurrentSceneActivities().Where(static a => a.dataName != "JumperHeart"))
            {
                NActivitiesAppearDates.AddDate(moment.id, NDateRange.Default, updateSavedDataAfter: false);
                NActivitiesAppearDates.SetRecentlyChangedState(moment.id, moment.dataName == "JumperMenu", updateSavedDataAfter: false);
            }
            // Saves all changes together, since the calls in the loop were told not to save each
            // time.
            NActivitiesAppearDates.UpdateSavedData();
        });
        WaitForMoment("JumperMenu");
        var table = ShowInView("JumperMenu");
        Game.Run(20); // waits until the appearance of the moment is saved
        Game.Tap(Camera.Main!.ToScreen(table.Transform.WorldPosition + new Vector2(0, 0.25f)));
        Game.Run(1.2f);
        Assert.True(GameStates.Is(GameState.Story));
        Restart(killed: true);
        WaitForMoment("JumperMenu");
        // The question from the first lines is asked again, so the dialogue has started from its
        // beginning after the kill.
        Talk(ShowInView("JumperMenu"), "Read the menu");
    }

    /// <summary>
    /// The first part announces the second part in its first lines. The second part must not replace the first one before the player has
    /// read all of it.
    /// </summary>
    [Fact]
    public void An_interrupted_first_part_of_a_tale_is_not_replaced_by_the_second_one()
    {
        // The egg was already shown but never tapped, so it is the moment that is expected first.
        OpenOldVillage(5, "AcornChess Boot Queue Trader", "Egg", "", hour: "12:05");
        WaitForMoment("Egg", limit: 300, frame: 0.1f);
        Game.Tap(Camera.Main!.ToScreen(ShowInView("Egg").Transform.WorldPosition + new Vector2(0, 0.25f)));
        ContinueDialogue();
        Game.Run(20); // the player reads slowly, so everything is saved
        Assert.True(GameStates.Is(GameState.Story));
        Restart(killed: true, before: DisableGifts);
        // The second part is already announced. Still, the first must return on each of three days
        // until it has been read completely.
        foreach (var day in SplitWords("11 12 13"))
        {
            ComeBack($"2026-05-{day} 12:05");
            WaitForMoment("Egg", limit: 300, frame: 0.1f);
        }
        ReadDialogue(ShowInView("Egg"));
        WaitForMoment("EggHat", limit: 600, frame: 0.1f); // another new moment may come first
    }

    /// <summary>
    /// Moves the camera to a moment that is already standing. Unlike ShowMoment it creates nothing
    /// and leaves the others alone, so the moment must be loaded. It is looked up again at the end,
    /// in case it was replaced during the wait.
    /// </summary>
    private SceneObject ShowInView(string moment)
    {
        Scenes.Find<CameraRig>()!.Position = Find(moment)!.Transform.WorldPosition;
        Game.Run(2);
        Game.RunUntil(static () => GameStates.CanInterrupt);
        return Find(moment)!;
    }

    /// <summary>No tale may start before all neighbours who speak in it have arrived.</summary>
    [Fact]
    public void A_tale_starts_once_and_only_when_all_its_speakers_have_arrived()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(5));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        NActivityDatabase.GetActivityByName("MuseumBack")!.exclusions.AppearDateRange = NDateRange.Default; // this tale has already ended
        var seen = new HashSet<string>();
        // Simulates 40 minutes. Moments are marked as seen each minute, because an untapped one
        // would hold back those that come after it.
        for (var minute = 0; minute < 40; minute++)
        {
            foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys)
            {
                seen.Add(moment.dataName);
                UnseenMoments.MarkSeen(moment);
            }
            Game.Run(60, frame: 0.25f);
        }
        // Five neighbours are enough for the tale of the egg. The tale of the museum counts as
        // ended, because its last part has a date, so its first part must not come.
        Assert.Equal((true, false), (seen.Contains("Egg"), seen.Contains("Museum")));
        Assert.DoesNotContain("Laundry", seen); // Clover, who speaks in this tale, hasn't arrived yet
    }

    /// <summary>
    /// An older version showed new moments much faster. The remaining ones must come one a day, at any hour, after any absence, and even
    /// after the clock was ahead for a while.
    /// </summary>
    /// <param name="neighbours">Number of neighbours in the village.</param>
    /// <param name="known">Moments that the player has tapped. Of each tale only the last known part is listed.</param>
    /// <param name="open">Moments that were shown or announced, but never tapped.</param>
    /// <param name="owned">Items that were bought from the trader and used.</param>
    /// <param name="evenings">Dates on which the player comes back.</param>
    /// <param name="news">The new moment of each of these evenings.</param>
    [Theory]
    [InlineData(10, _tenDays, "", "", "05-11 05-12 05-13 05-14", "AcornChess Trader Queue MoonCatch")]
    [InlineData(8, _fiveDays, "EchoFish MonumentNew", "", "05-27 05-28 2027-01-30 05-29", "MonumentNew AcornChess Trader Queue")]
    [InlineData(14, _tenDays + " SeedsHome PicnicPie ChoirJar TelescopeStar AcornChessQueen Kite", "",
        "WarmPie SecondVoice SpareStar WhiteQueen KiteString", "05-31 06-01 06-02", "Trader Queue MoonCatch")]
    public void A_village_of_an_older_version_has_one_new_moment_each_evening(
        int neighbours, string known, string open, string owned, string evenings, string news)
    {
        OpenOldVillage(neighbours, known, open, owned);
        var results = new List<string>();
        foreach (var evening in SplitWords(evenings))
        {
            var met = new List<string>();
            // Dates of five characters, such as 05-11, get the year 2026. Longer ones, such as
            // 2027-01-30, bring their own, which lets one case put the clock far ahead and back
            // again.
            ComeBack((evening.Length > 5 ? "" : "2026-") + evening + " 20:05");
            Game.SaveScreenshot(evening);
            MeetAll(met);
            // 400 seconds are enough for another moment to come if the limit of one a day didn't
            // hold.
            Game.Run(400, frame: 0.25f);
            MeetAll(met); // there must be no further moments
            results.Add($"{evening} {string.Join(' ', met)}");
        }
        // Each result has the date and the names met on that evening. A second new moment would
        // lengthen the text and fail the comparison, and so would a missing one.
        Assert.Equal(SplitWords(evenings).Zip(SplitWords(news), static (evening, moment) => $"{evening} {moment}"), results);
    }

    /// <summary>
    /// Adds the names of the unseen moments to the list and marks them as seen, without playing
    /// their dialogues. Callers that don't need the names pass an empty list.
    /// </summary>
    private static void MeetAll(List<string> met)
    {
        foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys.Where(UnseenMoments.IsUnseen).OfType<NCharacterActivityData>())
        {
            met.Add(moment.dataName);
            UnseenMoments.MarkSeen(moment);
        }
    }

    /// <summary>A visit begins with the moment that was new at the last visit, but only if the moment still fits.</summary>
    [Theory]
    [InlineData("AcornChess", "", "05-12 20:05", true)] // the player has bought the queen, and has seen it on the board
    [InlineData("MoonCatch", "AcornChess Trader Queue", "05-12 12:05", false)]
    public void The_last_new_moment_does_not_return_without_its_night_or_after_its_item_was_bought(
        string moment, string known, string nextVisit, bool isQueenBought)
    {
        OpenOldVillage(10, $"{_tenDays} {known}", "", "");
        ComeBack("2026-05-11 20:05");
        var met = new List<string>();
        MeetAll(met);
        Assert.Equal([moment], met);
        // Without its date the next new moment can't come simply because it is due, so the visit
        // shows what becomes of the previous one.
        NActivitiesAppearDates.RemoveSetDate(NActivityDatabase.IdOf("Queue"), updateSavedDataAfter: true); // the next new moment
        if (isQueenBought)
        {
            InventoryDatabase.GetItemByName("WhiteQueen")!.SetAmount(1);
            // The player must have seen the variant with the queen as well. Otherwise it would be
            // a new moment itself.
            UnseenMoments.MarkSeen(NActivityDatabase.GetActivityByName("AcornChessQueen")!);
        }
        ComeBack("2026-" + nextVisit);
        Assert.Null(Find(moment));
    }

    [Fact]
    public void A_moment_for_the_night_that_came_by_day_also_returns_by_day()
    {
        // All visits are around noon, so the player would never meet a moment for the night if its
        // hours were strict.
        OpenOldVillage(10, $"{_tenDays} AcornChess Trader Queue", "", "", "12:30");
        ComeBack("2026-05-18 12:30"); // the player never plays in the evening
        MeetAll([]);
        // Three hours later is a new draw on the same day. The moment must keep its exception from
        // its usual hours.
        ComeBack("2026-05-18 15:30");
        Assert.NotNull(Find("MoonCatch"));
        NActivitiesAppearDates.RemoveSetDate(NActivityDatabase.IdOf("Queue"), updateSavedDataAfter: true); // the next new moment
        ComeBack("2026-05-19 12:30");
        Assert.NotNull(Find("MoonCatch"));
    }

    [Fact]
    public void On_each_evening_a_known_moment_with_new_lines_returns_even_outside_of_its_hours()
    {
        OpenOldVillage(10, _tenDays, "", "");
        var returned = new List<NActivityData>();
        for (var day = 11; day < 18; day++)
        {
            ComeBack($"2026-05-{day} 20:05");
            // Single demands exactly one returning moment on each of the seven evenings, and
            // throws if there are none or several.
            returned.Add(SnuvelActivityLoader.LoadedActivities.Keys.Single(DailyNewMoments.IsReturning));
        }
        // The clock still shows 20:05 on the last day, the same hour as on the other evenings, so
        // one check at the end covers them all.
        Assert.Contains(returned, static m => !m.exclusions.timeInterval.TimeInRange(NTimeManager.CurrentTime));
    }

    [Theory]
    [InlineData("Kite", "KiteString", true)]
    [InlineData("Trader", "", false)] // has several lists of lines, which depend on what the player has bought
    public void A_moment_with_a_bought_item_returns_outside_its_hours_but_the_trader_does_not(string moment, string owned, bool returns)
    {
        OpenOldVillage(10, moment, "", owned);
        // A known moment needn't return on a particular day, so it is enough if it was there on
        // one of three mornings.
        var hasReturned = false;
        foreach (var day in SplitWords("11 12 13"))
        {
            ComeBack($"2026-05-{day} 06:05");
            hasReturned |= Find(moment) != null;
        }
        Assert.Equal(returns, hasReturned);
    }

    /// <summary>Older moments may come on the same day. Moments of another season are not expected.</summary>
    [Fact]
    public void The_latest_tales_continue_with_one_part_a_day_however_long_the_player_stays()
    {
        // The five exceptions are still unknown to the player. Three of them belong to autumn or
        // winter, so in May only AcornChess and Queue can come before the late tales.
        OpenOldVillage(14, string.Join(' ', BeforeLateTales.Except(["AcornChess", "Queue", "SnowRabbits", "Lanterns", "Apples"])), "", "");
        var results = new List<string>();
        foreach (var evening in SplitWords("05-11 05-12"))
        {
            var met = new List<string>();
            ComeBack($"2026-{evening} 19:05");
            // Twelve rounds of 300 seconds make a visit of one hour. Whatever is standing is met
            // in each round, so only the daily limit can hold back further parts.
            for (var minutes = 0; minutes < 60; minutes += 5)
            {
                MeetAll(met);
                Game.Run(300, frame: 0.25f);
            }
            results.Add($"{evening} {string.Join(' ', met)}");
        }
        Assert.Equal(["05-11 AcornChess Queue", "05-12 Jumper"], results);
    }

    /// <summary>Checks what new moments a player meets who knows all moments before the late tales, except one for the night.</summary>
    [Theory]
    [InlineData("12:30", 2, "11 12 13 14 16 17 18", "11 Jumper, 12 SmallDark, 13 Seeds, 17 MoonCatch")] // never in the evening
    [InlineData("20:05", 2, "11 18 19", "11 MoonCatch, 18 Jumper, 19 SmallDark")]
    [InlineData("14:05", 90, "11 18", "11 Jumper, 18 MoonCatch SmallDark Seeds")] // a long visit makes up for missed days
    public void The_habits_of_a_player_hold_back_no_moment(string hour, int minutes, string days, string news)
    {
        OpenOldVillage(14, string.Join(' ', BeforeLateTales.Except(["MoonCatch"])), "", "", hour);
        var results = new List<string>();
        foreach (var day in SplitWords(days))
        {
            var met = new List<string>();
            ComeBack($"2026-05-{day} {hour}");
            // Each round lasts one minute, so the number of minutes is the length of the visit. It
            // begins with meeting what stands there, which includes the moments from the start.
            for (var minute = 0; minute < minutes; minute++)
            {
                MeetAll(met);
                Game.Run(60, frame: 0.25f);
            }
            // Days without a new moment are left out, so the expected text lists only the days
            // with news. In the first case these are 4 of 7.
            if (met.Count > 0) results.Add($"{day} {string.Join(' ', met)}");
        }
        Assert.Equal(news.Split(", "), results);
    }

    /// <summary>The player comes twice a day, and meets the new moment of the day in the afternoon.</summary>
    [Fact]
    public void Moments_for_the_night_come_by_day_if_no_new_moment_comes_in_the_evening()
    {
        // Four moments for the day are left for the afternoons, and MoonCatch is the one for the
        // night. The evenings at 18:05 are too early for its hours.
        OpenOldVillage(14, string.Join(' ', BeforeLateTales.Except(["MoonCatch", "AcornChess", "Boot", "Queue", "PaperBoat"])), "", "", "15:30");
        for (var day = 11; day <= 16; day++)
        {
            foreach (var hour in SplitWords("15:30 18:05"))
            {
                ComeBack($"2026-05-{day} {hour}");
                MeetAll([]);
            }
        }
        // After six days on which the evening visits came too early for it, the moment for the
        // night must come in the afternoon.
        ComeBack("2026-05-17 15:30");
        Assert.NotNull(Find("MoonCatch"));
    }

    [Fact]
    public void New_moments_come_while_the_player_taps_a_known_one_again_and_again()
    {
        OpenOldVillage(14, "Boot Queue Bedtime Letters NightWatch Trader", "", "");
        ComeBack("2026-05-11 20:05");
        // Unloads the other moments, so the boot is alone and the search for an unseen moment
        // starts from nothing.
        ShowMoment("Boot");
        // Each visit is followed by 30 seconds. Repeated dialogues must not start the waiting time
        // anew so often that nothing new comes within twelve visits.
        for (var visits = 0; !SnuvelActivityLoader.LoadedActivities.Keys.Any(UnseenMoments.IsUnseen); visits++)
        {
            Assert.True(visits < 12, "no new moment has come");
            ReadDialogue(ShowInView("Boot"));
            Game.Run(30, frame: 0.25f);
        }
    }

    /// <summary>
    /// The player of an older version has met all its moments. Each visit then brings one part of the tales that were added later.
    /// </summary>
    [Fact]
    public void A_player_who_knows_all_older_moments_gets_the_new_tales_part_by_part()
    {
        OpenOldVillage(14, string.Join(' ', BeforeLateTales), "", "");
        var results = new List<string>();
        // The dates include two days in a row and a gap of three weeks. The gap must not bring
        // several parts at once.
        foreach (var evening in SplitWords("05-31 06-01 06-22 06-23 06-24"))
        {
            ComeBack($"2026-{evening} 20:05");
            Game.Run(TalePacing.LastMomentSeconds + 20, frame: 0.25f); // the previous part is still there at first
            HearAll(evening);
            Game.Run(300, frame: 0.25f);
            HearAll(evening); // there must be no further parts
        }
        Assert.Equal(["05-31 Jumper", "06-01 JumperTable", "06-22 JumperMenu", "06-23 JumperHeart", "06-24 SmallDark"], results);

        void HearAll(string evening)
        {
            // The dialogues can change the loaded moments, so the names are first copied to an
            // array. They are read instead of merely marked, because each part announces the next
            // one.
            foreach (var moment in SnuvelActivityLoader.LoadedActivities.Keys
                .Where(static m => m.id >= TalePacing.FirstLateTaleId && UnseenMoments.IsUnseen(m)).ToArray())
            {
                results.Add($"{evening} {moment.dataName}");
                ReadDialogue(ShowInView(moment.dataName));
            }
        }
    }

    [Fact]
    public void The_trader_also_comes_on_some_evenings_until_everything_is_sold()
    {
        // Four of five items are owned, so only the white queen is left to sell. The second round
        // gives it to the player as well.
        OpenOldVillage(10, _tenDays + " Trader", "", "SpareStar KiteString WarmPie SecondVoice");
        foreach (var hasAll in (bool[])[false, true])
        {
            if (hasAll) InventoryDatabase.GetItemByName("WhiteQueen")!.SetAmount(1);
            var evenings = 0;
            // Both rounds use the same six evenings, so the clock goes back to the 11th for the
            // second one.
            for (var day = 11; day < 17; day++)
            {
                ComeBack($"2026-05-{day} 20:05");
                if (Find("Trader") != null) evenings++;
            }
            Assert.True(hasAll ? evenings == 0 : evenings is >= 1 and <= 4,
                $"Trader came on {evenings} of 6 evenings, with {(hasAll ? "nothing" : "the white queen")} left to sell");
        }
    }

    /// <summary>The village was saved by an older version without tales. The player comes for ten minutes each evening.</summary>
    [Fact]
    public void In_a_large_village_of_an_older_version_short_visits_are_enough_for_new_tales()
    {
        OpenOldVillage(14, "Boot Queue Bedtime Letters NightWatch Trader", "", "");
        foreach (var evening in SplitWords("05-11 05-12 05-13"))
        {
            ComeBack($"2026-{evening} 20:05");
            MeetAll([]);
            Game.Run(180, frame: 0.25f);
            // Clears the map except for the boot and taps it, as a player would who visits a known
            // moment in between.
            ReadDialogue(ShowMoment("Boot"));
            // Together with the 180 seconds before, this makes a visit of about ten minutes.
            Game.Run(400, frame: 0.25f);
            var standing = SnuvelActivityLoader.LoadedActivities.Keys;
            // A moment in this mode only opens after a date was set for it, which is how the parts
            // of the tales are recognized here.
            Assert.True(standing.Any(static m =>
                m.exclusions.availabilityMode == AvailabilityMode.WaitForAppearDateSet && UnseenMoments.IsUnseen(m)),
                $"On {evening} no tale came: there were {string.Join(' ', standing.Select(static m => m.dataName))}");
            MeetAll([]);
        }
    }

    /// <summary>
    /// Moments that the game itself postpones come after a day at the latest. A date that a dialogue has set must not be shortened in this
    /// way.
    /// </summary>
    [Fact]
    public void A_moment_that_a_dialogue_has_postponed_comes_on_the_chosen_day()
    {
        OpenOldVillage(10, _tenDays + " AcornChess Trader", "", "");
        // Lets a real flowchart command set the date, so that it is stored in the same way as by a
        // dialogue: Queue starts on 14 May at 18:00.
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
            // Noted before MeetAll marks the moments as seen. On the 14th the visit at 20:05 is
            // two hours after the chosen start.
            if (Find("Queue") != null) evenings.Add(day);
            MeetAll([]);
        }
        // Only the first day matters. The moment may still be there on the 15th.
        Assert.True(evenings is [14, ..], $"Queue was announced for the 14th, but appeared on {string.Join(' ', evenings)}");
    }

    /// <summary>
    /// A moment that the player ignores is replaced after two days. A moment that only comes at night disappears in the morning. The same
    /// rules apply if the game is never closed.
    /// </summary>
    [Fact]
    public void An_ignored_moment_is_replaced_by_another_one_and_returns_later()
    {
        OpenOldVillage(10, _tenDays + " AcornChess Trader", "", "");
        // Queue waits for a day, and then MoonCatch takes over for the night. In the morning Queue
        // is back, first after a restart and then in the running game. 15 May 2026 is a Friday,
        // when PaperBoat joins it.
        foreach (var (time, isNewStart, expected) in (ReadOnlySpan<(string, bool, string)>)[
            ("11 20:05", true, "Queue"), ("12 00:20", true, "Queue"), ("12 20:05", true, "MoonCatch"), ("13 10:05", true, "Queue"),
            ("14 10:05", false, "Queue"), ("15 20:05", false, "Queue PaperBoat")])
        {
            if (isNewStart) ComeBack("2026-05-" + time);
            else Game.Clock.JumpTo("2026-05-" + time);
            Game.Run(400, frame: 0.25f);
            // Nothing is marked as seen in this test, so the unseen moments are those that the
            // player ignores.
            var waiting = SnuvelActivityLoader.LoadedActivities.Keys.Where(UnseenMoments.IsUnseen).OfType<NCharacterActivityData>();
            Assert.Equal((time, expected), (time, string.Join(' ', waiting.Select(static m => m.dataName))));
        }
    }

    /// <summary>
    /// Returns an empty array for an empty text, so "" can stand for no names. Double spaces, which
    /// arise when empty lists are joined, do no harm.
    /// </summary>
    private static string[] SplitWords(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Restarts the game at a given time and waits for the moments.</summary>
    private void ComeBack(string time)
    {
        // The clock changes after the old game has ended and before the new one starts. Otherwise
        // the old game would react to the new time.
        Restart(before: () =>
        {
            Game.Clock.JumpTo(time);
            DisableGifts(); // no new moments appear while the window with the daily gift is open
        });
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
    }

    /// <summary>Starts the game with the village of an older version.</summary>
    /// <param name="neighbours">Number of neighbours in the village.</param>
    /// <param name="known">Moments that the player has tapped.</param>
    /// <param name="open">Moments that were shown or announced, but never tapped.</param>
    /// <param name="owned">Items that were bought from the trader and used.</param>
    /// <param name="announced">A moment that was announced for this day.</param>
    private void OpenOldVillage(int neighbours, string known, string open, string owned, string hour = "20:25", string announced = "")
    {
        // Builds the saved state on 10 May and starts the game with it, but doesn't wait for the
        // moments. Tests usually call ComeBack next, and those that stay on this day wait
        // themselves.
        Game.Clock.JumpTo("2026-05-10 " + hour);
        Restart(killed: true, before: () =>
        {
            // The order matters: the tables are shortened first, then the village is written, and
            // the dates and states of the moments are added to it before they are saved together.
            LeaveOutLaterMoments();
            SavedVillage.Write(neighbours);
            foreach (var name in SplitWords($"{known} {open} {announced}"))
                NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf(name), NDateRange.Default, updateSavedDataAfter: false);
            // All listed moments have a date now. Only the known ones are also marked as no longer
            // new, which is how a tapped moment differs from one that was just shown or announced.
            foreach (var name in SplitWords(known))
                NActivitiesAppearDates.SetRecentlyChangedState(NActivityDatabase.IdOf(name), newState: false, updateSavedDataAfter: false);
            NActivitiesAppearDates.UpdateSavedData();
            // Starts at DateTime.MaxValue and so never comes. This keeps Theatre from appearing as
            // a further new moment in the tests with an old village.
            NActivityDatabase.GetActivityByName("Theatre")!.exclusions.AppearDateRange = new(DateTime.MaxValue, DateTime.MaxValue);
            // A moment that was shown but not tapped keeps its right to appear, so it is forced.
            // One that was only announced gets its date and nothing more.
            foreach (var name in SplitWords(open)) NActivityExclusionsManager.AddForcedActivity(NActivityDatabase.GetActivityByName(name)!);
            foreach (var item in SplitWords(owned)) InventoryDatabase.GetItemByName(item)!.SetAmount(1);
        });
    }

    [Fact]
    public void After_each_new_neighbour_a_letter_in_the_letterbox_announces_the_next_one()
    {
        Game.Clock.JumpTo("2026-01-02 18:05");
        Restart(killed: true, before: static () => SavedVillage.Write(5));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        // Marks the moments as seen, so that no other new moment competes with the letterbox while
        // the test waits.
        foreach (var other in SnuvelActivityLoader.FindCurrentSceneActivities()) UnseenMoments.MarkSeen(other);
        // With five neighbours the first letter must announce Clover, the sixth.
        Talk(ShowMoment("Letters"), out var first, "Smell the letter");
        Assert.Contains("Clover", first[0], StringComparison.Ordinal);
        Game.Run(200, frame: 0.1f);
        var box = ShowInView("Letters");
        // Letters from neighbours who arrived earlier come one per visit and in this order, after
        // the one that announces the next neighbour.
        ReadLateLetters("Crumb Maple Ripple");
        Talk(box, out var second); // the letterbox has no new letter
        Assert.Single(second);

        CharactersManager.Instance!.SavedData.AddUnlockedCharacter(new ForestCharacter("character.clover", "Clover", ""));
        // The arrival is only simulated through the saved data, so the test announces the
        // letterbox again itself.
        NActivitiesAppearDates.AddDate(NActivityDatabase.IdOf("Letters"), NDateRange.Default, updateSavedDataAfter: true);
        // The old letterbox must first be removed. The object in box is then no longer usable, and
        // the new one has to be looked up.
        Game.RunUntil(() => box.Destroyed, limit: 200, frame: 0.1f);
        Game.Run(3);
        Talk(ShowInView("Letters"), out var third, "Smell the letter");
        Assert.Contains("Pip", third[0], StringComparison.Ordinal);

        Restart(before: static () => SavedVillage.Write(6));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        Talk(ShowMoment("Letters"), out var repeated);
        // A single line means that there is no new letter. The announcement of the next neighbour
        // isn't repeated after a restart with the same six neighbours.
        Assert.Single(repeated);

        Restart(before: static () => SavedVillage.Write(SavedVillage.NeighbourCount));
        Game.RunUntil(static () => Scenes.Find<SnuvelActivitiesManager>()!.firstLoadReady);
        ShowMoment("Letters");
        ReadLateLetters("Umber Bramble Daisy Thimble Willow Ember Quill");
        var post = new HashSet<string>(); // letters that the neighbours still write after all of them have arrived
        // Each visit brings exactly one line. Twelve visits must give at least four different
        // ones, so repetitions are allowed.
        for (var i = 0; i < 12; i++)
        {
            Talk(ShowInView("Letters"), out var lines);
            post.Add(Assert.Single(lines));
        }
        Assert.True(post.Count > 3, string.Join('\n', post));

        void ReadLateLetters(string writers)
        {
            foreach (var writer in SplitWords(writers))
            {
                Talk(ShowInView("Letters"), out var letter);
                // In these letters the second line contains the name of the writer.
                Assert.Contains(writer, letter[1], StringComparison.Ordinal);
            }
        }

        // Hides the method of the same name in the class for the whole test. It doesn't wait for
        // GameStates.CanInterrupt, and it takes a screenshot of each letter.
        SceneObject ShowInView(string moment)
        {
            var target = Find(moment)!;
            Scenes.Find<CameraRig>()!.Position = target.Transform.WorldPosition;
            Game.Run(1);
            Game.SaveScreenshot("letter");
            return target;
        }
    }

    /// <summary>
    /// Returns null if the moment isn't standing. FirstOrDefault then gives an empty pair without a
    /// value, which the null check passes on.
    /// </summary>
    private static SceneObject? Find(string moment) =>
        SnuvelActivityLoader.LoadedActivities.FirstOrDefault(a => a.Key.dataName == moment).Value?[0].Owner;

    [Fact]
    public void The_snow_turns_pink_after_the_player_has_praised_it()
    {
        Game.Clock.JumpTo("2026-01-01 10:00");
        var cloud = ShowMoment("SnowRabbits");
        // The flakes are recognized by the path of their sprite, because the rest of the moment
        // must keep its colours.
        var flakes = cloud.GetBelow<SpriteRenderer>()
            .Where(static s => s.Sprite?.Name.Contains("/flakes", StringComparison.Ordinal) == true).ToArray();
        // Sets the alpha to 1 on the copy that is compared, so that only the colour counts and
        // flakes that are fading don't disturb the check.
        Assert.All(flakes, static f => Assert.Equal(Color.White, f.Tint with { A = 1 }));
        Talk(cloud, "What lovely snow!");
        Game.SaveScreenshot("pink-snow");
        Assert.All(flakes, static f => Assert.NotEqual(Color.White, f.Tint with { A = 1 }));
    }

    [Fact]
    public void The_balloon_pays_once_for_an_ad_and_then_stays_away_for_an_hour()
    {
        var ads = AddAds();
        var balloon = NActivityDatabase.GetActivityByName("Balloon")!;
        Game.Clock.JumpTo("2026-01-01 10:00");
        // The balloon was shown without anything to offer, which already starts its waiting time
        // of an hour: it is closed until 10:59:58 and open again at 11:00:00.
        Assert.False(Balloon().Owner.Active); // without neighbours the balloon has nothing to offer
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
        Assert.False(ads.Screen.ActiveInScene);
        Answer("RestAll_Later");
        Assert.False(ads.Screen.ActiveInScene);
        Tap(waiting);
        Answer("RestAll_Watch");
        // Closing the ad early must give no reward and must not use up the balloon, so the player
        // can try again.
        ads.CloseButton.Click(); // the ad wasn't completed
        Game.Run(1);
        Assert.Equal((0, 0, true), (Money.Coins, Money.Gems, waiting.Owner.Active));
        Tap(waiting);
        // removes the moments, as the game does at each full hour, before the player has answered
        SnuvelActivityLoader.UnloadAllActivities();
        // The question is still open although its balloon no longer exists. The answer must still
        // start the ad and lead to the reward.
        Answer("RestAll_Watch");
        Game.Run(12);
        // The reward is either coins or gems. Both were 0 after the cancelled ad, so the amounts
        // show that it was paid exactly once.
        Assert.True(Money.Coins is >= 100 and <= 120 || Money.Gems is >= 5 and <= 7, $"{Money.Coins} coins, {Money.Gems} gems");
        Assert.False(balloon.exclusions.IsUnlocked());

        // Generates the balloon directly, even while it is locked, because the test also has to
        // see how it behaves with nothing to offer.
        NActivityController Balloon()
        {
            SnuvelActivityLoader.UnloadAllActivities();
            SnuvelActivityLoader.GenerateActivities([balloon], out var moments);
            return moments[balloon];
        }

        void Tap(NActivityController moment)
        {
            // Calls the tap area directly instead of tapping the screen, so the position of the
            // camera doesn't matter.
            moment.Owner.Get<TapArea>()!.Tap(new Pointer());
            Game.Run(0.5f);
        }

        void Answer(string key)
        {
            // Finds the button by the first label below it, in the current language. It throws if
            // no question is open, so a missing dialogue can't go unnoticed.
            Scenes.Find("Dialog")!.GetBelow<Button>()
                .First(b => b.Owner.GetBelow<Label>()[0].Text == Localization.Get(key)).Click();
            Game.Run(1);
        }
    }
}
