namespace Fernhallow.Tests;

public sealed class AudioTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly ToolAudioManager _audio = new();

    public AudioTests()
    {
        GameSetup.RegisterContent();
        var database = new AudioDatabase();
        var folder = new AudioFoldersSO { DataName = "Test" };
        database.audioFolders.Add(folder);
        foreach (var (name, seconds, group) in new[]
        {
            ("Plop", 1f, ACollectionGroup.SFX), ("Plip", 1f, ACollectionGroup.SFX), ("Day", 10f, ACollectionGroup.MUSIC),
            ("Night", 10f, ACollectionGroup.MUSIC),
        })
        {
            folder.Audios.Add(new AudioPropertiesSO
            {
                DataName = name, AudioClip = new SoundClip(name, 1000, seconds, () => new short[(int)(seconds * 1000)]),
                CollectionGroup = group,
            });
        }
        Resources.Register("AudioManager/AudioDatabase", () => database);
        Preferences.Set("MUSIC", 0.5f);
        _audio._aManager = new AudioManager();
        _game.Spawn(new SceneObject("audio") { Components = { _audio._aManager, _audio } });
        _audio.Init();
    }

    public void Dispose()
    {
        GameSetup.RegisterContent();
        _game.Dispose();
    }

    private static string Heard() => string.Join(' ', Sounds.Playing.Select(s => s.Clip!.Name).Order());

    [Fact]
    public void Ten_effects_play_at_once_and_free_their_sources()
    {
        Assert.Equal(-40, SoundGroup.Music.Decibels);
        for (var i = 0; i < 10; i++) Assert.NotEqual(0ul, _audio.PlaySoundOneShotByName("plop"));
        Assert.Equal(0ul, _audio.PlaySoundOneShotByName("plop"));
        Assert.Equal(0ul, _audio.PlaySoundOneShotByName("nothing"));
        _game.Run(1.1f);
        Assert.Equal("", Heard());
        Assert.NotEqual(0ul, _audio.PlaySoundOneShotByName("plop"));
    }

    [Fact]
    public void What_rings_all_the_time_becomes_softer_until_it_has_been_away()
    {
        float Volume(float after)
        {
            _game.Run(after);
            _audio.PlaySoundOneShotByName("Plop");
            return Sounds.Playing[^1].Volume;
        }
        Assert.All(Enumerable.Range(0, 8), _ => Assert.Equal(1, Volume(1.1f)));
        for (var i = 0; i < 30; i++) Volume(1.1f);
        Assert.InRange(Volume(1.1f), 0.3f, 0.6f);
        Assert.Equal(1, Volume(60));
    }

    [Fact]
    public void A_frequent_sound_varies_rests_and_is_found_by_its_name()
    {
        SoundClip Take(string name) => new(name, 1000, 0.1f, static () => new short[100]);
        AudioDatabase.AssetInstance!.audioFolders[0].Audios.Add(
            new AudioPropertiesSO
            {
                DataName = "Axe", AudioClip = Take("1"), OtherTakes = [Take("2"), Take("3")], PitchVariation = 0.1f,
                Cooldown = 0.5f
            });
        var heard = new List<(string Take, float Pitch)>();
        for (var i = 0; i < 20; i++)
        {
            Assert.NotEqual(0ul, _audio.PlaySoundOneShotByName("Axe"));
            Assert.Equal(0ul, _audio.PlaySoundOneShotByName("Axe"));
            var source = _audio.GetAudioSourceOfAudioPlayingByName("Axe")!;
            heard.Add((source.Clip!.Name, source.Pitch));
            _game.Run(0.55f);
        }
        Assert.Equal(3, heard.DistinctBy(static h => h.Take).Count());
        Assert.All(heard.Zip(heard.Skip(1)), static pair => Assert.NotEqual(pair.First.Take, pair.Second.Take));
        Assert.All(heard, static h => Assert.InRange(h.Pitch, 0.9f, 1.1f));
        Assert.True(heard.Max(static h => h.Pitch) - heard.Min(static h => h.Pitch) > 0.08f);
    }

    [Fact]
    public void Music_gives_way_to_good_news()
    {
        var stings = new AudioFoldersSO { DataName = "Stings" };
        stings.Audios.Add(new AudioPropertiesSO
        { DataName = "News", AudioClip = new SoundClip("News", 1000, 3, static () => new short[3000]), ParentFolder = stings });
        AudioDatabase.AssetInstance!.audioFolders.Add(stings);
        Preferences.Set("MUSIC", 1f);
        _audio.Init();
        _audio.PlaySoundWithLoopByName("Day");
        _game.Run(0.1f);
        var day = Sounds.Playing.Single();
        Assert.Equal(1, day.Loudness);
        _audio.PlaySoundOneShotByName("News");
        _game.Run(1);
        Assert.Equal((0.35f, 1f), (day.Loudness, Sounds.Playing.Single(static s => s.Clip!.Name == "News").Loudness));
        _game.Run(3);
        Assert.Equal(1, day.Loudness);

        _audio.SetVolumeLevelForTrack(ACollectionGroup.SFX, -80); // nobody hears what it would give way to
        _audio.PlaySoundOneShotByName("News");
        _game.Run(1);
        Assert.Equal(1, day.Loudness);
    }

    [Fact]
    public void A_stopped_effect_never_silences_the_next_one_on_its_source()
    {
        _audio.PlaySoundOneShotByName("Plop");
        _game.Run(0.5f);
        _audio.StopCurrentSFXPlaying("Plop");
        _audio.PlaySoundOneShotByName("Plip");
        _game.Run(0.7f);
        Assert.Equal("Plip", Heard());
        _game.Run(0.5f);
        Assert.Equal("", Heard());
    }

    [Fact]
    public void New_music_fades_the_old_one_out_and_lives_on()
    {
        _audio.PlaySoundWithLoopByName("Day");
        _game.Run(1);
        _audio.StopMusic();
        _game.Run(0.7f);
        _audio.PlaySoundWithLoopByName("Night", forceAdditive: true);
        _game.Run(30);
        Assert.Equal("Night", Heard());
        _audio.PlaySoundWithLoopByName("Day");
        _game.Run(1);
        Assert.Equal("Day", Heard());
        Assert.Equal(0ul, _audio.PlaySoundWithLoopByName("Night", track: "Nowhere"));
        _game.Run(1);
        Assert.Equal("Day", Heard());
    }

    [Theory]
    [InlineData(1 / 60f)]
    [InlineData(0.12f)]
    public void Music_fades_as_fast_on_a_slow_machine(float frame)
    {
        _audio.PlaySoundWithLoopByName("Day");
        _game.Step(frame);
        _audio.PauseMusic(3);
        var passed = 0f;
        for (; !Sounds.Playing.Single().IsPaused && passed < 10; passed += frame) _game.Step(frame);
        Assert.Equal(3, passed, 0.25f);
    }

    [Fact]
    public void Each_object_carries_its_own_sound_and_takes_it_along()
    {
        var (mill, well) = (_game.Spawn(new SceneObject("mill")), _game.Spawn(new SceneObject("well")));
        var first = _audio.SetMusicAudioObjectInNewParent("Day", mill.Transform, forceAdditive: true, startMute: false);
        var second = _audio.SetMusicAudioObjectInNewParent("Day", well.Transform, forceAdditive: true, startMute: false);
        Assert.Equal((mill, well), (first!.Owner.Parent, second!.Owner.Parent));
        mill.Destroy();
        well.Destroy();
        _game.Step();
        Assert.Equal("", Heard());
        _audio.PlaySoundWithLoopByName("Day");
        _audio.StopCurrentAudioPlaying("Day");
        Assert.Equal("", Heard());
    }

    [Fact]
    public void One_adaptive_sound_takes_over_from_another()
    {
        Preferences.Set("MUSIC", 1f);
        var asleep = _audio.PlayAdaptiveSound("Day");
        _game.Run(2);
        Assert.Equal(2, _audio.GetCurrentTimeForAdaptiveAudio(asleep), 0.05f);
        var awake = _audio.PlayAdaptiveSound("Night", asleep);
        _game.Run(0.5f);
        Assert.Equal("Night", Heard());
        _audio.StopAdaptiveSound(awake);
        _game.Run(0.1f);
        Assert.Equal("", Heard());
    }

    [Fact]
    public void A_slow_adaptive_sound_that_begins_in_its_middle_is_heard_to_its_end()
    {
        var slow = new AudioPropertiesSO
        { AudioClip = new SoundClip("Slow", 1000, 2, () => new short[2000]), Pitch = 0.5f, StartTime = 0.5f };
        _audio._aManager!.PlayAdaptiveSound(slow, 1, 0);
        _game.Run(2.8f);
        Assert.Equal("Slow", Heard());
        _game.Run(0.4f);
        Assert.Equal("", Heard());
    }

    [Fact]
    public void Music_that_fades_down_leaves_its_source_to_others_and_can_come_back()
    {
        _audio.PlaySoundWithLoopByName("Day");
        _audio.ChangeVolumeOfCurrentAudioPlaying("Day", isUpward: false, 0, 1);
        _game.Run(0.5f);
        Assert.Equal(0.5f, Sounds.Playing.Single().Volume, 0.05f);
        _game.Run(0.6f);
        Assert.Equal("", Heard());
        _audio.ChangeVolumeOfCurrentAudioPlaying("Day", isUpward: true, 1, 0.3f);
        _game.Run(1.1f);
        Assert.Equal(1, Sounds.Playing.Single().Volume);
        _audio.ChangeMusicWithInterpolation("Day", "Night", 0.3f);
        _game.Run(2);
        Assert.Equal("Night", Heard());
    }

    [Fact]
    public void A_clip_without_a_name_plays_on_a_known_track_and_calls_home_what_strayed()
    {
        var plop = AudioDatabase.GetAudioByAudioName("Plop")!.AudioClip;
        var sources = _audio._aManager!;
        Assert.Equal(0ul, Play("VOICE", 1));
        Assert.Equal(0ul, Play("SFX", 0));
        Assert.NotEqual(0ul, Play("SFX", 1));
        var strayed = sources.GetAudioSourceOfCurrentSFXPlayingByName("Plop")!;
        var mill = _game.Spawn(new SceneObject("mill") { Position = new Vector2(3, 4) });
        AudioManager.HandleAudioChange(strayed, mill.Transform);
        Assert.Equal(new Vector2(3, 4), strayed.Owner.Transform.WorldPosition);
        Play("SFX", 1);
        Assert.Equal((sources.Owner, Vector2.Zero), (strayed.Owner.Parent, strayed.Owner.Transform.WorldPosition));
        _game.Run(1.1f);
        Assert.Equal("", Heard());

        ulong Play(string track, float volume) =>
            sources.NewPlayOneShotSound(track, plop, default, volume, 1, 1, 500, 128, false, true, false);
    }

    [Fact]
    public void A_clip_is_heard_from_the_object_that_it_moves()
    {
        var machine = AnimationMachine.Parse("state Walk 1 loop\n  . y 0:0 1:0\n  call 0.2 PlaySpatialAudio Plop");
        var walker = _game.Spawn(
            new SceneObject("walker") { Components = { new Animator { Machine = machine }, new PlayAudioAnimation() } });
        _game.Run(0.4f);
        Assert.Same(walker, Sounds.Playing.Single(static s => s.Clip!.Name == "Plop").Owner.Parent);
        walker.Destroy();
        _game.Step();
        Assert.Equal("", Heard());
    }

    [Fact]
    public void Older_ways_in_name_their_successor_and_still_play()
    {
        _game.Expect("is obsolete: 'Use");
        Assert.NotEqual(0ul, _audio.PlaySFXByName(ACollectionType.Miaus, "Plop"));
        Assert.NotEqual(0ul, _audio.PlayMusic("Day"));
        Assert.Equal("Day Plop", Heard());
        Assert.Equal("'ToolAudioManager.PlayMusic(string)' is obsolete: 'Use PlaySoundWithLoopByName instead.'",
            _game.Lines.Last(l => l.Level == LogLevel.Error).Text);
    }
}
