namespace Fernhallow.Tests;

public sealed class DayNightTests : VillageGame
{
    private const string Tiptoe = "Music_Tiptoe";

    /// <summary>Comes in through the first scenes, which bring the sounds.</summary>
    public DayNightTests() : base("2026-05-01 05:58")
    {
        Preferences.Set("PlayerAge", 30);
        Game.Restart();
        Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
    }

    private static DayNightController Day => DayNightController.Instance!;

    [Fact]
    public void The_hour_changes_light_and_sound_behind_leaves_and_one_music_plays_at_any_time()
    {
        Game.Run(2);
        Game.Clock.JumpTo("2026-05-01 05:59"); // whichever piece began is still heard when the hour ends
        Assert.Equal(HourDayType.MorningNight, Day.CurrentHourDayType);
        AssertPlaysOne(Day.CurrentDayNightData!);
        var night = Lights.World.Tint;
        Assert.Equal(1, Glows.Lamps.Tint.A);

        var (wasCovered, fade) = (false, new List<float>());
        for (var i = 0; i < 150 * 10; i++)
        {
            Game.Run(0.1f);
            var isCovered = ScreenEffectsManager.Instance.IsPlayingTransition;
            if (Lights.World.Tint != night && !wasCovered)
                Assert.True(isCovered || ScreenEffectsManager.Instance.transitionGameobject!.Active);
            wasCovered |= Lights.World.Tint != night;
            Assert.True(Pieces().Count() <= 1, string.Join(", ", Pieces()));
            if (Day.CurrentHourDayType == HourDayType.Morning && !wasCovered)
                fade.Add(Sounds.Playing.Single(static s => s.Group == SoundGroup.Music).Volume);
        }
        // The last piece of the night isn't cut off.
        Assert.InRange(fade.Count(static v => v > 0), 28, 60);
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
    public void A_screen_that_is_covered_already_does_not_keep_the_old_light()
    {
        Game.RunUntil(static () => Time.Device.GetLocalNow() is { Hour: 5, Minute: 59, Second: >= 49 }, 120);
        ScreenEffectsManager.Instance.OverlayTransitionIdle();
        ScreenEffectsManager.Instance.OverlayTransitionIn();

        Game.RunUntil(static () => Day.CurrentHourDayType == HourDayType.Morning, 30);
        Game.Run(4);

        Assert.Equal(Day.CurrentDayNightData!.lightColor, Lights.World.Tint);
        AssertPlaysOne(Day.CurrentDayNightData);
    }

    [Fact]
    public void Leaves_never_fall_under_busy_hands_and_the_first_new_hour_is_explained()
    {
        Game.RunUntil(static () => Time.Device.GetLocalNow() is { Hour: 5, Minute: 59, Second: >= 49 }, 120);
        var night = Lights.World.Tint;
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

    /// <summary>Four hours, in which night becomes morning and morning day.</summary>
    [Fact]
    public void Nobody_knows_which_piece_comes_next_none_is_back_within_twelve_minutes_and_between_them_birds_sing()
    {
        var (last, began, calls) = ("", new Dictionary<string, double>(), new HashSet<string>());
        var (followers, before, pieces, guessed) = (new Dictionary<string, string>(), "", 0, 0);
        var lively = Day.dayNightData.dayNightElements.SelectMany(static r => r.Pieces).Where(static p => p.isLively)
            .Select(static p => p.audio).ToHashSet();
        var (rest, all) = (0, 4 * 3600 * 4);
        for (var i = 0; i < all; i++)
        {
            Game.Step(0.25f);
            foreach (var call in Sounds.Playing.Where(static s => !s.Loop && s.Clip!.Name.StartsWith("Ambient", StringComparison.Ordinal)))
                calls.Add(call.Clip!.Name);
            var now = Pieces().FirstOrDefault() ?? "";
            if (now.Length == 0) rest++;
            if (now == last) continue;
            last = now;
            if (now.Length == 0) continue;
            Assert.True(Time.RealSeconds - began.GetValueOrDefault(now, -1000) >= 720, $"{now} is back at {Time.Device.GetLocalNow():t}");
            began[now] = Time.RealSeconds;
            Assert.False(lively.Contains(before) && lively.Contains(now), $"{now} comes after {before}");
            if (followers.TryGetValue(before, out var follower))
            {
                pieces++;
                if (follower == now) guessed++;
            }
            (followers[before], before) = (now, now);
        }
        Assert.InRange(guessed, 0, pieces / 2); // it doesn't go round and round
        Assert.InRange(rest / (float)all, 0.25f, 0.5f);
        Assert.InRange(began.Count, 8, 10);
        Assert.True(calls.Count > 12, string.Join(", ", calls));
    }

    [Fact]
    public void At_no_hour_the_pieces_go_round_in_a_circle()
    {
        const int all = 400;
        foreach (var row in Day.dayNightData.dayNightElements)
        {
            var (heard, followers, last, same, longest) = (new MusicHistory(), new Dictionary<string, string>(), "", 0, 0f);
            for (var i = 0; i < all; i++)
            {
                var (piece, rest) = heard.Next(row.Pieces);
                longest = Math.Max(longest, rest);
                Game.Step(rest);
                heard.RecordStart(piece);
                if (followers.GetValueOrDefault(last) == piece.audio) same++;
                (followers[last], last) = (piece.audio, piece.audio);
                var length = AudioDatabase.GetAudioByFolderNameAndAudioName(piece.folderName, piece.audio)!.AudioClip!.Seconds;
                Game.Step(length + row.secondsBetweenMusic);
            }
            Assert.True(same < all * 0.47f, $"{row.title}: {same} of {all} come after the same piece as last time");
            Assert.InRange(longest, 0, 60);
        }
    }

    /// <summary>What is missing in the list is what a damaged file leaves.</summary>
    [Fact]
    public void Damaged_pieces_leave_the_hour_to_the_others()
    {
        Game.Clock.JumpTo("2026-05-01 03:00"); // no hour ends meanwhile
        Game.Run(3);
        var (night, now) = (Day.CurrentDayNightData!, Audible());
        var whole = night.Pieces.Select(static p => p.audio).Last(p => p != now);
        foreach (var folder in AudioDatabase.AudioFolders)
            folder.Audios.RemoveAll(a => a.DataName != whole && night.Pieces.Any(p => p.audio == a.DataName));
        try
        {
            Day.SetMusicToDayHour(night);
            Game.RunUntil(() => Pieces().SequenceEqual([whole]), 30);
        }
        finally
        {
            GameSetup.RegisterContent();
        }
    }

    [Fact]
    public void Whoever_looks_into_a_room_keeps_the_music_and_whoever_stays_finds_it_where_it_was()
    {
        Game.Clock.JumpTo("2026-05-01 03:00"); // no hour ends meanwhile
        Game.Run(5);
        var piece = Sounds.Playing.Single(static s => s.Clip!.Name == Pieces().Single());
        var before = piece.PlaybackTime;
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 2);
        Visit(WindowIDs.SCREENSHOT_WINDOW_ID, 6);
        Assert.Equal(piece.Clip!.Name, Audible());
        Assert.Equal(before + 16, piece.PlaybackTime, 0.01f);

        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 14, heard: Tiptoe);
        Assert.Equal(piece.Clip!.Name, Audible());
        Assert.InRange(piece.PlaybackTime, before + 20, before + 26); // without the ten seconds before the mirror

        // The room's piece goes on, too, plays to its end, and is not back at once.
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 6, heard: Tiptoe);
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 70, heard: piece.Clip!.Name);
        Visit(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, 6, heard: piece.Clip!.Name);

        void Visit(string window, float seconds, string? heard = null)
        {
            MenuController.Instance.ShowWindow(window, hideOtherWindows: true);
            Game.Run(seconds);
            if (heard != null) Assert.Equal(heard, Audible());
            Game.Press(Key.Escape);
            Game.Run(4 - 1 / 60f);
            Assert.False(MenuController.Instance.IsShowingAnyWindow());
        }
    }

    [Fact]
    public void Before_the_mirror_a_new_suitcase_changes_no_music()
    {
        Game.Run(3);
        var village = Audible();
        MenuController.Instance.ShowWindow(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, hideOtherWindows: true);
        Game.Run(6);
        var store = StoreClothesController.Instance;
        store.BuyClotheBox(store.ClotheBoxesDataDict["ClotheBoxCoins"], noCost: true, amount: 1);
        foreach (var (seconds, window, music) in new[]
        {
            (8f, WindowIDs.SUITCASE_BFD_WINDOW_ID, Tiptoe), (2, WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, Tiptoe), (3, "", village),
        })
        {
            for (var i = 0; i < seconds * 10; i++)
            {
                Game.Run(0.1f);
                if (music == Tiptoe) Assert.Equal(music, Audible());
            }
            Assert.Equal(window, MenuController.Instance.menuWindows.Find(MenuController.Instance.MenuSystem.IsShowingWindow)?.ID ?? "");
            Assert.Equal(music, Audible());
            Game.Press(Key.Escape);
        }
    }

    [Fact]
    public void Of_two_changes_the_later_one_is_heard_and_an_hour_that_ends_in_a_room_is_over_outside()
    {
        DayNightController.PlayRoomMusic("Windows", Tiptoe);
        Game.Run(6);
        Game.Clock.JumpTo("2026-05-01 12:00");
        Game.Run(14);
        Assert.Equal((HourDayType.Day, Tiptoe), (Day.CurrentHourDayType, Pieces().Last()));
        DayNightController.LeaveRoom();
        Game.Run(4);
        AssertPlaysOne(Day.CurrentDayNightData!);

        DayNightController.PlayRoomMusic("Windows", Tiptoe);
        Game.Run(3.5f); // the village has just become silent
        DayNightController.PlayRoomMusic("Windows", Tiptoe);
        Game.Run(3);
        Assert.Equal(Tiptoe, Audible());
        DayNightController.LeaveRoom();
        Game.Run(4);

        var (night, morning) = (Day.dayNightData.dayNightElements[0], Day.dayNightData.dayNightElements[1]);
        Day.SetMusicToDayHour(night);
        Game.Run(0.5f);
        Day.SetMusicToDayHour(morning);
        Game.Run(3);
        AssertPlaysOne(morning);
    }

    /// <summary>The music has faded already, and busy hands keep the leaves away.</summary>
    [Fact]
    public void An_hour_that_the_clock_takes_back_has_its_music_again()
    {
        Game.RunUntil(static () => Day.CurrentHourDayType == HourDayType.Morning, 150);
        Game.Run(2);
        Game.Clock.JumpTo("2026-05-01 05:30");
        while (Day.CurrentHourDayType == HourDayType.Morning)
        {
            Game.Tap(new Vector2(700, 1000));
            Game.Run(0.5f);
        }
        Game.Run(8);
        Assert.Contains(Audible(), Day.CurrentDayNightData!.Pieces.Select(static p => p.audio));
    }

    /// <summary>The two switches of the settings.</summary>
    [Fact]
    public void Whoever_wants_no_music_still_hears_the_forest()
    {
        Game.Run(3);
        Zelt.AudioManager!.SetVolumeLevelForTrack(ACollectionGroup.MUSIC, -80);
        Game.Run(0.1f);
        Assert.Equal(["Ambient_NightWind"], Sounds.Playing.Where(static s => s.Loudness > 0).Select(static s => s.Clip!.Name));
    }

    [Fact]
    public void Another_day_begins_with_another_piece_and_so_does_another_start()
    {
        var firsts = new List<string>();
        foreach (var day in (int[])[1, 2, 3, 3])
        {
            if (firsts.Count == 3) SesionTracking.Instance.GameSession++;
            Game.Clock.JumpTo($"2026-06-0{day} 19:00");
            Game.Restart();
            Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && Pieces().Any(static p => p != "Music_Title"), 60);
            firsts.Add(Pieces().First());
        }
        Assert.Equal(4, firsts.Distinct().Count());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(7)]
    public void However_often_somebody_comes_each_piece_of_the_evening_begins_a_visit_and_nobody_knows_which(int days)
    {
        var pieces = Day.dayNightData.dayNightElements.Single(static r => r.Contains(19)).Pieces;
        var firsts = new List<string>();
        for (var visit = 0; visit < pieces.Count * 4; visit++)
        {
            Game.Clock.JumpTo(new DateTime(2026, 6, 1, 19, 0, 0).AddDays(visit * days).ToString("yyyy-MM-dd HH:mm", null));
            SesionTracking.Instance.GameSession++;
            var heard = new MusicHistory();
            var (piece, _) = heard.Next(pieces);
            heard.RecordStart(piece);
            heard.RecordStart(heard.Next(pieces).Piece); // what follows begins no visit
            firsts.Add(piece.audio);
        }
        Assert.Equal(pieces.Count, firsts.Distinct().Count());
        Assert.All(firsts.Zip(firsts.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.True(firsts.Zip(firsts.Skip(1)).Distinct().Count() > pieces.Count * 3 / 2, "they go round in a circle");
    }

    [Fact]
    public void The_title_has_music_of_its_own()
    {
        Game.Restart();
        Game.Run(1);
        Assert.Equal("Music_Title", Assert.Single(Pieces()));
    }

    private static void AssertPlaysOne(DayNightElement row) =>
    Assert.Contains(Assert.Single(Pieces()), row.Pieces.Select(static p => p.audio));

    private static IEnumerable<string> Pieces() =>
        Sounds.Playing.Select(static s => s.Clip!.Name).Where(static n => n.StartsWith("Music_", StringComparison.Ordinal));

    private static string Audible() =>
        Sounds.Playing.Single(static s => s.Group == SoundGroup.Music && s.Loudness > 0 && !s.IsPaused).Clip!.Name;

    private static bool IsPlaying(string sound) => Sounds.Playing.Any(s => s.Clip!.Name == sound);
}
