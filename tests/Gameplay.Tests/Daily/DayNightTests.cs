/*
 * Checks how light, music and forest sounds follow the hour. Each test starts at 05:58, two
 * minutes before night turns into morning, and moves time by running frames or by setting the
 * clock. Most checks compare the list of playing sounds with the row of the current hour: Pieces
 * lists music at any volume, which reveals overlaps, while Audible demands exactly one piece that
 * can be heard. Two tests use MusicHistory directly, because the order of hundreds of pieces would
 * take too long to play.
 */
namespace Fernhallow.Tests;

public sealed class DayNightTests : VillageGame
{
    private const string RoomMusic = "Music_Tiptoe";

    /// <summary>Starts the game through its first scenes, which load the sounds.</summary>
    public DayNightTests() : base("2026-05-01 05:58")
    {
        Preferences.Set("PlayerAge", 30);
        Game.Restart();
        // The scene is checked first, because the manager of the village is only needed once the
        // main scene is active.
        Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
    }

    private static DayNightController Day => DayNightController.Instance!;

    [Fact]
    public void Light_and_music_change_during_the_leaf_transition_and_no_two_pieces_of_music_overlap()
    {
        Game.Run(2);
        Game.Clock.JumpTo("2026-05-01 05:59"); // the current piece still plays when the hour ends
        Assert.Equal(HourDayType.MorningNight, Day.CurrentHourDayType);
        AssertPlaysOne(Day.CurrentDayNightData!);
        var night = Lights.World.Tint;
        Assert.Equal(1, Glows.Lamps.Tint.A);

        // Despite its name, wasCovered becomes true when the light first differs from the night's.
        // The list collects the volume of the music until then.
        var (wasCovered, fade) = (false, new List<float>());
        // 1500 steps of a tenth of a second are 150 seconds, enough for the last minute of the
        // night, the wait for the transition and the transition itself.
        for (var i = 0; i < 150 * 10; i++)
        {
            Game.Run(0.1f);
            var isCovered = ScreenEffectsManager.Instance.IsPlayingTransition;
            // Applies only to the first step with a new tint: at that moment the leaves must be on
            // the screen, so the player doesn't see the light jump.
            if (Lights.World.Tint != night && !wasCovered)
                Assert.True(isCovered || ScreenEffectsManager.Instance.transitionGameobject!.Active);
            wasCovered |= Lights.World.Tint != night;
            Assert.True(Pieces().Count() <= 1, string.Join(", ", Pieces()));
            // Samples the time between the new hour and the new light. Single also demands that
            // the old piece stays in the list after it has become silent. With ten samples a
            // second, 28 to 60 audible ones mean a fade of about 3 to 6 seconds.
            if (Day.CurrentHourDayType == HourDayType.Morning && !wasCovered)
                fade.Add(Sounds.Playing.Single(static s => s.Group == SoundGroup.Music).Volume);
        }
        // The last piece of music of the night fades out.
        Assert.InRange(fade.Count(static v => v > 0), 28, 60);
        // A list that equals its own descending order doesn't rise anywhere, so the fade isn't
        // interrupted by a louder moment.
        Assert.Equal(fade.OrderDescending(), fade);
        Assert.Equal(0, fade[^1]);

        Assert.Equal(HourDayType.Morning, Day.CurrentHourDayType);
        AssertPlaysOne(Day.CurrentDayNightData!);
        Assert.Equal(["Ambient_Breeze"], Day.playingAmbientAudios);
        Assert.True(IsPlaying("Ambient_Breeze"));
        Assert.False(IsPlaying("Ambient_NightWind"));
        Assert.Equal(0, Glows.Lamps.Tint.A);
        Assert.False(ScreenEffectsManager.Instance.transitionGameobject!.Active);
    }

    [Fact]
    public void The_light_changes_although_a_transition_already_covers_the_screen()
    {
        Game.RunUntil(static () => Time.Device.GetLocalNow() is { Hour: 5, Minute: 59, Second: >= 49 }, 120);
        // The transition already runs when the hour ends, so the light has to change under leaves
        // that the new hour didn't start.
        ScreenEffectsManager.Instance.OverlayTransitionIdle();
        ScreenEffectsManager.Instance.OverlayTransitionIn();

        Game.RunUntil(static () => Day.CurrentHourDayType == HourDayType.Morning, 30);
        Game.Run(4);

        Assert.Equal(Day.CurrentDayNightData!.lightColor, Lights.World.Tint);
        AssertPlaysOne(Day.CurrentDayNightData);
    }

    [Fact]
    public void The_light_changes_only_after_a_pause_in_tapping_and_a_hint_explains_the_change()
    {
        Game.RunUntil(static () => Time.Device.GetLocalNow() is { Hour: 5, Minute: 59, Second: >= 49 }, 120);
        var night = Lights.World.Tint;
        // Thirty taps half a second apart last 15 seconds. They begin at most 11 seconds before
        // six, so the hour changes while the player is still tapping and the light has to wait.
        for (var i = 0; i < 30; i++)
        {
            Game.Tap(new Vector2(700, 1000));
            Game.Run(0.5f);
            Assert.Equal(night, Lights.World.Tint);
        }
        Assert.Equal(HourDayType.Morning, Day.CurrentHourDayType);
        Game.Run(8);
        Assert.Equal(Day.CurrentDayNightData!.lightColor, Lights.World.Tint);
        Game.RunUntil(static () => SaveManager.GetPersistentVariable("Tutorial", "KnowsHours", false), 30);
    }

    /// <summary>Runs four hours, from night through morning into the day.</summary>
    [Fact]
    public void Music_plays_in_no_fixed_order_and_no_piece_of_music_returns_within_twelve_minutes()
    {
        // lastPiece is what the previous step heard and becomes empty in silence. previous keeps
        // the last real piece across a pause, so followers records which piece came after which,
        // even with silence between them.
        var (lastPiece, startTimes, calls) = ("", new Dictionary<string, double>(), new HashSet<string>());
        var (followers, previous, pieces, repeated) = (new Dictionary<string, string>(), "", 0, 0);
        var lively = Day.dayNightData.dayNightElements.SelectMany(static r => r.Pieces).Where(static p => p.isLively)
            .Select(static p => p.audio).ToHashSet();
        // Four hours at four steps a second make 57,600 steps.
        var (silentSteps, steps) = (0, 4 * 3600 * 4);
        for (var i = 0; i < steps; i++)
        {
            Game.Step(0.25f);
            // Ambient sounds that don't loop are single calls from the forest. The looping ones
            // are the constant background and would add nothing to the variety.
            foreach (var call in Sounds.Playing.Where(static s => !s.Loop && s.Clip!.Name.StartsWith("Ambient", StringComparison.Ordinal)))
                calls.Add(call.Clip!.Name);
            var now = Pieces().FirstOrDefault() ?? "";
            if (now.Length == 0) silentSteps++;
            if (now == lastPiece) continue;
            lastPiece = now;
            if (now.Length == 0) continue;
            // Measures from start to start: 720 seconds are twelve minutes. The default of -1000
            // lets a piece pass that hasn't been heard before, even at second zero.
            Assert.True(Time.RealSeconds - startTimes.GetValueOrDefault(now, -1000) >= 720,
                $"{now} is back at {Time.Device.GetLocalNow():t}");
            startTimes[now] = Time.RealSeconds;
            Assert.False(lively.Contains(previous) && lively.Contains(now), $"{now} comes after {previous}");
            // Counts how often a piece is followed by the same one as last time. A fixed order
            // would repeat at almost every step.
            if (followers.TryGetValue(previous, out var follower))
            {
                pieces++;
                if (follower == now) repeated++;
            }
            (followers[previous], previous) = (now, now);
        }
        Assert.InRange(repeated, 0, pieces / 2); // the order isn't always the same
        // Pauses belong to the music: it should be silent for a quarter to a half of the time.
        Assert.InRange(silentSteps / (float)steps, 0.25f, 0.5f);
        Assert.InRange(startTimes.Count, 8, 10);
        Assert.True(calls.Count > 12, string.Join(", ", calls));
    }

    [Fact]
    public void The_order_of_the_pieces_of_music_does_not_repeat_at_any_hour()
    {
        const int pieceCount = 400;
        foreach (var row in Day.dayNightData.dayNightElements)
        {
            // Each row gets its own history, so the pieces of one part of the day don't influence
            // the next.
            var (history, followers, last, repeated, longestPause) = (new MusicHistory(), new Dictionary<string, string>(), "", 0, 0f);
            for (var i = 0; i < pieceCount; i++)
            {
                var (piece, pause) = history.Next(row.Pieces);
                longestPause = Math.Max(longestPause, pause);
                // Time passes as if the music really played: first the pause, then the recorded
                // start, then the length of the piece and the gap of the row. Without these steps
                // all starts would fall on the same moment.
                Game.Step(pause);
                history.RecordStart(piece);
                if (followers.GetValueOrDefault(last) == piece.audio) repeated++;
                (followers[last], last) = (piece.audio, piece.audio);
                var length = AudioDatabase.GetAudioByFolderNameAndAudioName(piece.folderName, piece.audio)!.AudioClip!.Seconds;
                Game.Step(length + row.secondsBetweenMusic);
            }
            // With 400 pieces the limit is 188 repeated pairs.
            Assert.True(repeated < pieceCount * 0.47f, $"{row.title}: {repeated} of {pieceCount} come after the same piece as last time");
            Assert.InRange(longestPause, 0, 60);
        }
    }

    /// <summary>Music with a damaged file is missing in the list of sounds, so the game has to play another piece.</summary>
    [Fact]
    public void Pieces_of_music_with_damaged_files_are_skipped()
    {
        Game.Clock.JumpTo("2026-05-01 03:00"); // the hour must not change during the test
        Game.Run(3);
        var (night, now) = (Day.CurrentDayNightData!, Audible());
        // Keeps a piece that isn't playing now. The current one is removed as well, so the game
        // can't pass by simply continuing it.
        var intact = night.Pieces.Select(static p => p.audio).Last(p => p != now);
        foreach (var folder in AudioDatabase.AudioFolders)
            folder.Audios.RemoveAll(a => a.DataName != intact && night.Pieces.Any(p => p.audio == a.DataName));
        try
        {
            Day.SetMusicToDayHour(night);
            Game.RunUntil(() => Pieces().SequenceEqual([intact]), 30);
        }
        finally
        {
            // The list of sounds is static and would stay shortened for later tests, so it is
            // registered again even if the wait fails.
            GameSetup.RegisterContent();
        }
    }

    [Fact]
    public void The_village_music_continues_during_a_short_visit_to_a_window_and_pauses_during_a_long_one()
    {
        Game.Clock.JumpTo("2026-05-01 03:00"); // the hour must not change during the test
        Game.Run(5);
        // Holds the playing sound itself, not just its name. Its playback time later shows whether
        // the piece went on or started again.
        var piece = Sounds.Playing.Single(static s => s.Clip!.Name == Pieces().Single());
        var before = piece.PlaybackTime;
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 2);
        Visit(WindowIDs.SCREENSHOT_WINDOW_ID, 6);
        Assert.Equal(piece.Clip!.Name, Audible());
        // Each visit lasts its own seconds plus four: 2 + 4 and 6 + 4 make 16, so the piece didn't
        // lose any time.
        Assert.Equal(before + 16, piece.PlaybackTime, 0.01f);

        // This visit takes 14 + 4 seconds. Without a pause the piece would be at 34 seconds after
        // the start value, so 20 to 26 means that it stood still for 8 to 14 seconds.
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 14, expectedMusic: RoomMusic);
        Assert.Equal(piece.Clip!.Name, Audible());
        Assert.InRange(piece.PlaybackTime, before + 20, before + 26); // the piece was paused for about ten seconds in the wardrobe

        // The wardrobe's music also continues, plays to its end, and doesn't start again at once.
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 6, expectedMusic: RoomMusic);
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 70, expectedMusic: piece.Clip!.Name);
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 6, expectedMusic: piece.Clip!.Name);

        // The music is checked while the window is still open. The key press takes one frame,
        // which is subtracted from the four seconds so that the sums above come out exactly.
        void Visit(string window, float seconds, string? expectedMusic = null)
        {
            MenuController.Instance.ShowWindow(window, hideOtherWindows: true);
            Game.Run(seconds);
            if (expectedMusic != null) Assert.Equal(expectedMusic, Audible());
            Game.Press(Key.Escape);
            Game.Run(4 - 1 / 60f);
            Assert.False(MenuController.Instance.IsShowingAnyWindow());
        }
    }

    [Fact]
    public void Opening_a_box_of_clothes_in_the_wardrobe_keeps_its_music()
    {
        Game.Run(3);
        var village = Audible();
        MenuController.Instance.ShowWindow(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, hideOtherWindows: true);
        Game.Run(6);
        var store = StoreClothesController.Instance;
        store.BuyClotheBox(store.ClotheBoxesDataDict["ClotheBoxCoins"], noCost: true, amount: 1);
        // Each entry gives a duration, the window that must then be open and the music. Escape
        // leads to the next entry: from the box to the wardrobe and from there to the village,
        // where no window is left.
        foreach (var (seconds, window, music) in new[]
        {
            (8f, WindowIDs.SUITCASE_BFD_WINDOW_ID, RoomMusic), (2, WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, RoomMusic), (3, "", village),
        })
        {
            for (var i = 0; i < seconds * 10; i++)
            {
                Game.Run(0.1f);
                // Room music must be heard at every tenth of a second. The way back to the village
                // is checked only at its end, since the music changes in between.
                if (music == RoomMusic) Assert.Equal(music, Audible());
            }
            Assert.Equal(window, MenuController.Instance.menuWindows.Find(MenuController.Instance.MenuSystem.IsShowingWindow)?.ID ?? "");
            Assert.Equal(music, Audible());
            Game.Press(Key.Escape);
        }
    }

    [Fact]
    public void The_latest_change_of_music_applies_and_the_time_of_day_also_changes_behind_a_window()
    {
        DayNightController.PlayRoomMusic(RoomMusic);
        Game.Run(6);
        // The hour changes while the room music plays. The day must arrive, but its music has to
        // wait until the room is left.
        Game.Clock.JumpTo("2026-05-01 12:00");
        Game.Run(14);
        Assert.Equal((HourDayType.Day, RoomMusic), (Day.CurrentHourDayType, Pieces().Last()));
        DayNightController.LeaveRoom();
        Game.Run(4);
        AssertPlaysOne(Day.CurrentDayNightData!);

        DayNightController.PlayRoomMusic(RoomMusic);
        Game.Run(3.5f); // the village's music has just faded out
        // Asking again for the music that is just starting must not stop it or leave silence.
        DayNightController.PlayRoomMusic(RoomMusic);
        Game.Run(3);
        Assert.Equal(RoomMusic, Audible());
        DayNightController.LeaveRoom();
        Game.Run(4);

        var (night, morning) = (Day.dayNightData.dayNightElements[0], Day.dayNightData.dayNightElements[1]);
        Day.SetMusicToDayHour(night);
        Game.Run(0.5f);
        // The second change arrives while the first is still under way, so only the music of the
        // morning may remain.
        Day.SetMusicToDayHour(morning);
        Game.Run(3);
        AssertPlaysOne(morning);
    }

    /// <summary>The music has already faded when the clock goes back. Continuous taps keep the leaf transition from starting.</summary>
    [Fact]
    public void The_music_of_an_earlier_hour_returns_when_the_clock_is_set_back()
    {
        Game.RunUntil(static () => Day.CurrentHourDayType == HourDayType.Morning, 150);
        Game.Run(2);
        Game.Clock.JumpTo("2026-05-01 05:30");
        while (Day.CurrentHourDayType == HourDayType.Morning)
        {
            Game.Tap(new Vector2(700, 1000));
            Game.Run(0.5f);
        }
        // Without taps the transition can start, and eight seconds are enough for the music of the
        // night to return.
        Game.Run(8);
        Assert.Contains(Audible(), Day.CurrentDayNightData!.Pieces.Select(static p => p.audio));
    }

    /// <summary>The settings have separate switches for music and sounds.</summary>
    [Fact]
    public void Without_music_the_sounds_of_the_forest_can_still_be_heard()
    {
        Game.Run(3);
        Zelt.AudioManager!.SetVolumeLevelForTrack(ACollectionGroup.MUSIC, -80);
        Game.Run(0.1f);
        Assert.Equal(["Ambient_NightWind"], Sounds.Playing.Where(static s => s.Loudness > 0).Select(static s => s.Clip!.Name));
    }

    [Fact]
    public void Each_day_and_each_session_begins_with_another_piece_of_music()
    {
        var firsts = new List<string>();
        foreach (var day in (int[])[1, 2, 3, 3])
        {
            // The fourth start repeats the date of the third, so only the session number can bring
            // another piece.
            if (firsts.Count == 3) SesionTracking.Instance.GameSession++;
            Game.Clock.JumpTo($"2026-06-0{day} 19:00");
            Game.Restart();
            // The title music has the same prefix and plays first, so it is skipped here.
            Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && Pieces().Any(static p => p != "Music_Title"), 60);
            firsts.Add(Pieces().First());
        }
        Assert.Equal(4, firsts.Distinct().Count());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(7)]
    public void Each_piece_of_evening_music_is_sometimes_the_first_piece_of_a_session(int days)
    {
        var pieces = Day.dayNightData.dayNightElements.Single(static r => r.Contains(19)).Pieces;
        var firsts = new List<string>();
        // The visits lie one, three or seven days apart, so a choice that depends on the date
        // can't favour some pieces in a regular rhythm.
        for (var visit = 0; visit < pieces.Count * 4; visit++)
        {
            Game.Clock.JumpTo(new DateTime(2026, 6, 1, 19, 0, 0).AddDays(visit * days).ToString("yyyy-MM-dd HH:mm", null));
            SesionTracking.Instance.GameSession++;
            var history = new MusicHistory();
            var (piece, _) = history.Next(pieces);
            history.RecordStart(piece);
            // the second piece of music must not influence the first one of the next session
            history.RecordStart(history.Next(pieces).Piece);
            firsts.Add(piece.audio);
        }
        Assert.Equal(pieces.Count, firsts.Distinct().Count());
        // Zip pairs each first piece with that of the next session: A, B, C becomes A-B and B-C.
        Assert.All(firsts.Zip(firsts.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
        // A fixed cycle of four pieces would have just four different pairs. The limit would be
        // six, so the order has to vary.
        Assert.True(firsts.Zip(firsts.Skip(1)).Distinct().Count() > pieces.Count * 3 / 2, "the pieces are repeated in the same order");
    }

    [Fact]
    public void The_title_screen_has_its_own_music()
    {
        Game.Restart();
        Game.Run(1);
        Assert.Equal("Music_Title", Assert.Single(Pieces()));
    }

    /// <summary>
    /// Single counts music at any volume, so a piece that is still fading out fails the check as
    /// well.
    /// </summary>
    private static void AssertPlaysOne(DayNightElement row) =>
    Assert.Contains(Assert.Single(Pieces()), row.Pieces.Select(static p => p.audio));

    private static IEnumerable<string> Pieces() =>
        Sounds.Playing.Select(static s => s.Clip!.Name).Where(static n => n.StartsWith("Music_", StringComparison.Ordinal));

    /// <summary>
    /// Single throws if no piece or more than one can be heard, so each call also checks for
    /// silence and overlap.
    /// </summary>
    private static string Audible() =>
        Sounds.Playing.Single(static s => s.Group == SoundGroup.Music && s.Loudness > 0 && !s.IsPaused).Clip!.Name;

    private static bool IsPlaying(string clip) => Sounds.Playing.Any(s => s.Clip!.Name == clip);
}
