/*
 * Tests the choice, volume, pitch and lifetime of sounds with a small database of silent clips
 * instead of the real recordings. The constructor registers the database, spawns the AudioManager
 * together with the ToolAudioManager that controls it, and calls Init. The tests then start sounds
 * by name, let the game run for a known time and look at Sounds.Playing, so their numbers depend
 * on the lengths of the clips: one second for effects and ten for music. A result of 0 from a play
 * method means that nothing was started.
 */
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
            // The clips have 1000 samples per second, so "Plop" consists of 1000 zeros and "Day"
            // of 10000. Only their length matters to the tests.
            folder.Audios.Add(new AudioPropertiesSO
            {
                DataName = name, AudioClip = new SoundClip(name, 1000, seconds, () => new short[(int)(seconds * 1000)]),
                CollectionGroup = group,
            });
        }
        // Has to happen before the managers are spawned and initialized, so that they find the
        // test database under this path.
        Resources.Register("AudioManager/AudioDatabase", () => database);
        // Half volume, which the first test reads as -40 decibels. Tests that need music at full
        // volume set 1 and call Init again.
        Preferences.Set("MUSIC", 0.5f);
        _audio._aManager = new AudioManager();
        _game.Spawn(new SceneObject("audio") { Components = { _audio._aManager, _audio } });
        _audio.Init();
    }

    public void Dispose()
    {
        // Registers the usual content again, so that later tests don't find the database of this
        // class.
        GameSetup.RegisterContent();
        _game.Dispose();
    }

    /// <summary>
    /// The names are sorted, so the result doesn't depend on which sound began first. A clip that
    /// plays twice is listed twice.
    /// </summary>
    private static string PlayingClips() => string.Join(' ', Sounds.Playing.Select(s => s.Clip!.Name).Order());

    [Fact]
    public void Up_to_ten_effects_play_at_once_and_free_their_sources()
    {
        Assert.Equal(-40, SoundGroup.Music.Decibels);
        // The name is written in lower case on purpose: "plop" has to find "Plop". The ten sounds
        // begin without a frame in between, so all sources are busy when the eleventh is refused.
        for (var i = 0; i < 10; i++) Assert.NotEqual(0ul, _audio.PlaySoundOneShotByName("plop"));
        Assert.Equal(0ul, _audio.PlaySoundOneShotByName("plop"));
        Assert.Equal(0ul, _audio.PlaySoundOneShotByName("nothing"));
        _game.Run(1.1f);
        Assert.Equal("", PlayingClips());
        Assert.NotEqual(0ul, _audio.PlaySoundOneShotByName("plop"));
    }

    [Fact]
    public void A_sound_that_is_repeated_often_becomes_quieter_and_recovers_after_a_pause()
    {
        // Waits, plays the effect and returns the volume of the newest source, which is the last
        // in the list. A delay of 1.1 seconds lets the previous sound end, so only the repetition
        // can lower the volume.
        float Volume(float delay)
        {
            _game.Run(delay);
            _audio.PlaySoundOneShotByName("Plop");
            return Sounds.Playing[^1].Volume;
        }
        // The first eight repetitions stay at full volume. Thirty more bring it down, but not to
        // silence, and a minute of rest restores it completely.
        Assert.All(Enumerable.Range(0, 8), _ => Assert.Equal(1, Volume(1.1f)));
        for (var i = 0; i < 30; i++) Volume(1.1f);
        Assert.InRange(Volume(1.1f), 0.3f, 0.6f);
        Assert.Equal(1, Volume(60));
    }

    [Fact]
    public void A_sound_with_several_recordings_varies_and_has_a_cooldown()
    {
        SoundClip Take(string name) => new(name, 1000, 0.1f, static () => new short[100]);
        AudioDatabase.AssetInstance!.audioFolders[0].Audios.Add(
            new AudioPropertiesSO
            {
                DataName = "Axe", AudioClip = Take("1"), OtherTakes = [Take("2"), Take("3")], PitchVariation = 0.1f,
                Cooldown = 0.5f
            });
        var played = new List<(string Take, float Pitch)>();
        // Each round lasts 0.55 seconds, just longer than the cooldown of 0.5, so the first call
        // succeeds and the second one, in the same frame, is refused.
        for (var i = 0; i < 20; i++)
        {
            Assert.NotEqual(0ul, _audio.PlaySoundOneShotByName("Axe"));
            Assert.Equal(0ul, _audio.PlaySoundOneShotByName("Axe"));
            var source = _audio.GetAudioSourceOfAudioPlayingByName("Axe")!;
            played.Add((source.Clip!.Name, source.Pitch));
            _game.Run(0.55f);
        }
        Assert.Equal(3, played.DistinctBy(static h => h.Take).Count());
        // Pairs each sound with its successor: the takes 1, 3, 2 give (1, 3) and (3, 2). No pair
        // may be equal, so a recording never follows itself.
        Assert.All(played.Zip(played.Skip(1)), static pair => Assert.NotEqual(pair.First.Take, pair.Second.Take));
        Assert.All(played, static h => Assert.InRange(h.Pitch, 0.9f, 1.1f));
        // The pitch can vary by 0.2 in total. A spread above 0.08 shows that it really changes and
        // isn't merely within the limits.
        Assert.True(played.Max(static h => h.Pitch) - played.Min(static h => h.Pitch) > 0.08f);
    }

    /// <summary>Adds music in a major, and an effect that is three half tones lower in this key.</summary>
    private static void AddMelodies()
    {
        var sounds = AudioDatabase.AssetInstance!.audioFolders[0].Audios;
        SoundClip Clip(string name, int seconds) => new(name, 1000, seconds, () => new short[seconds * 1000]);
        var group = ACollectionGroup.MUSIC;
        sounds.Add(new AudioPropertiesSO { DataName = "Tune", AudioClip = Clip("Tune", 20), CollectionGroup = group, Key = 9 });
        // One shift for each of the twelve keys: nine empty entries, then -3 at index 9, 2 at
        // index 10 and an empty one at index 11. "Tune" has the key 9 and therefore selects -3.
        sounds.Add(new AudioPropertiesSO { DataName = "Chime", AudioClip = Clip("Chime", 4), KeyShifts = [.. new int?[9], -3, 2, null] });
    }

    [Fact]
    public void A_melodic_effect_is_played_in_the_key_of_the_music_that_is_heard()
    {
        AddMelodies();
        Assert.Equal(1, PitchOf("Chime"));
        _audio.PlaySoundWithLoopByName("Tune");
        _game.Step();
        Assert.Equal(1, PitchOf("Chime")); // the player has made the music very soft
        Preferences.Set("MUSIC", 1f);
        // Init reads the changed preference; only then is the music loud enough to determine the
        // key.
        _audio.Init();
        _game.Step();
        // Three half tones down is a factor of 2 to the power of -3/12, about 0.841.
        Assert.Equal(0.841f, PitchOf("Chime"), 0.001f);
        // "Plop" has no shifts, so the music must not change its pitch.
        Assert.Equal(1, PitchOf("Plop"));
        _audio.StopMusic();
        _game.Run(2);
        Assert.Equal(1, PitchOf("Chime"));

        float PitchOf(string effect)
        {
            _audio.PlaySoundOneShotByName(effect);
            return Sounds.Playing[^1].Pitch;
        }
    }

    [Fact]
    public void The_song_of_a_small_scene_changes_to_the_key_of_new_music_when_it_begins_again()
    {
        AddMelodies();
        Preferences.Set("MUSIC", 1f);
        _audio.Init();
        var choir = new PlayBuildingAudios { _audioNames = ["Chime"] };
        _game.Spawn(new SceneObject("choir") { Components = { choir } });
        choir.PlayAudios();
        _game.Run(1.5f);
        // The same source plays the song again and again, so this reference can be used for both
        // checks below.
        var song = Sounds.Playing.Single();
        _audio.PlaySoundWithLoopByName("Tune");
        _game.Run(2);
        // 3.5 seconds have passed and the song lasts 4, so the first round must still have its old
        // pitch. The next check is at 5.7 seconds, in the second round.
        Assert.Equal(1, song.Pitch);
        _game.Run(2.2f);
        Assert.Equal(0.841f, song.Pitch, 0.001f);
    }

    [Fact]
    public void Music_becomes_quieter_while_a_short_fanfare_plays()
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
        // After one of its three seconds, the fanfare has lowered the music to 0.35. The
        // comparison is exact, so the fade must have ended by then. Three seconds later the
        // fanfare is over and the music is back at 1.
        Assert.Equal((0.35f, 1f), (day.Loudness, Sounds.Playing.Single(static s => s.Clip!.Name == "News").Loudness));
        _game.Run(3);
        Assert.Equal(1, day.Loudness);

        _audio.SetVolumeLevelForTrack(ACollectionGroup.SFX, -80); // effects are muted, so the music stays at full volume
        _audio.PlaySoundOneShotByName("News");
        _game.Run(1);
        Assert.Equal(1, day.Loudness);
    }

    [Fact]
    public void A_stopped_effect_never_silences_the_next_effect_on_its_source()
    {
        _audio.PlaySoundOneShotByName("Plop");
        _game.Run(0.5f);
        _audio.StopCurrentSFXPlaying("Plop");
        _audio.PlaySoundOneShotByName("Plip");
        // "Plop" would have ended at 1.0 seconds. At 1.2 its planned end has passed, and "Plip",
        // which began at 0.5, must still be heard until 1.5.
        _game.Run(0.7f);
        Assert.Equal("Plip", PlayingClips());
        _game.Run(0.5f);
        Assert.Equal("", PlayingClips());
    }

    [Fact]
    public void New_music_fades_out_the_old_music_and_keeps_playing()
    {
        _audio.PlaySoundWithLoopByName("Day");
        _game.Run(1);
        _audio.StopMusic();
        _game.Run(0.7f);
        // Begins while "Day" is still fading out, so the end of that fade must not stop the new
        // music as well.
        _audio.PlaySoundWithLoopByName("Night", forceAdditive: true);
        // Three times the length of the clip, which shows that the music is repeated.
        _game.Run(30);
        Assert.Equal("Night", PlayingClips());
        _audio.PlaySoundWithLoopByName("Day");
        _game.Run(1);
        Assert.Equal("Day", PlayingClips());
        // An unknown track starts nothing and leaves the current music alone.
        Assert.Equal(0ul, _audio.PlaySoundWithLoopByName("Night", track: "Nowhere"));
        _game.Run(1);
        Assert.Equal("Day", PlayingClips());
    }

    [Theory]
    [InlineData(1 / 60f)]
    [InlineData(0.12f)]
    public void The_duration_of_a_fade_does_not_depend_on_the_frame_rate(float frame)
    {
        _audio.PlaySoundWithLoopByName("Day");
        _game.Step(frame);
        _audio.PauseMusic(3);
        var passed = 0f;
        // Counts the time until the source is paused. The limit of 10 seconds ends the loop if
        // that never happens. The tolerance below allows for about two of the long frames of 0.12
        // seconds.
        for (; !Sounds.Playing.Single().IsPaused && passed < 10; passed += frame) _game.Step(frame);
        Assert.Equal(3, passed, 0.25f);
    }

    [Fact]
    public void A_sound_that_is_attached_to_an_object_ends_with_the_object()
    {
        var (mill, well) = (_game.Spawn(new SceneObject("mill")), _game.Spawn(new SceneObject("well")));
        var first = _audio.SetMusicAudioObjectInNewParent("Day", mill.Transform, forceAdditive: true, startMute: false);
        var second = _audio.SetMusicAudioObjectInNewParent("Day", well.Transform, forceAdditive: true, startMute: false);
        Assert.Equal((mill, well), (first!.Owner.Parent, second!.Owner.Parent));
        mill.Destroy();
        well.Destroy();
        // The sounds are gone one frame after their objects were destroyed.
        _game.Step();
        Assert.Equal("", PlayingClips());
        // The manager has lost both sources with their objects and must still be able to start and
        // stop the same music.
        _audio.PlaySoundWithLoopByName("Day");
        _audio.StopCurrentAudioPlaying("Day");
        Assert.Equal("", PlayingClips());
    }

    [Fact]
    public void An_adaptive_sound_replaces_the_previous_one()
    {
        Preferences.Set("MUSIC", 1f);
        var asleep = _audio.PlayAdaptiveSound("Day");
        _game.Run(2);
        Assert.Equal(2, _audio.GetCurrentTimeForAdaptiveAudio(asleep), 0.05f);
        // Passing the number of the first sound makes the second one take its place, so only
        // "Night" is left after half a second.
        var awake = _audio.PlayAdaptiveSound("Night", asleep);
        _game.Run(0.5f);
        Assert.Equal("Night", PlayingClips());
        _audio.StopAdaptiveSound(awake);
        _game.Run(0.1f);
        Assert.Equal("", PlayingClips());
    }

    [Fact]
    public void An_adaptive_sound_that_starts_late_and_has_a_lower_pitch_plays_to_its_end()
    {
        // Starting at 0.5 leaves 1.5 seconds of the clip, which take 3 seconds at half speed. So
        // the sound is still playing after 2.8 seconds and has ended after 3.2.
        var slow = new AudioPropertiesSO
        { AudioClip = new SoundClip("Slow", 1000, 2, () => new short[2000]), Pitch = 0.5f, StartTime = 0.5f };
        _audio._aManager!.PlayAdaptiveSound(slow, 1, 0);
        _game.Run(2.8f);
        Assert.Equal("Slow", PlayingClips());
        _game.Run(0.4f);
        Assert.Equal("", PlayingClips());
    }

    [Fact]
    public void Music_that_was_faded_out_frees_its_source_and_can_fade_in_again()
    {
        _audio.PlaySoundWithLoopByName("Day");
        // Fades to 0 within one second, so the volume is about 0.5 halfway, and the source is free
        // after 1.1 seconds.
        _audio.ChangeVolumeOfCurrentAudioPlaying("Day", isUpward: false, 0, 1);
        _game.Run(0.5f);
        Assert.Equal(0.5f, Sounds.Playing.Single().Volume, 0.05f);
        _game.Run(0.6f);
        Assert.Equal("", PlayingClips());
        // "Day" has no source any more at this point, so fading in has to start the music again.
        _audio.ChangeVolumeOfCurrentAudioPlaying("Day", isUpward: true, 1, 0.3f);
        _game.Run(1.1f);
        Assert.Equal(1, Sounds.Playing.Single().Volume);
        _audio.ChangeMusicWithInterpolation("Day", "Night", 0.3f);
        _game.Run(2);
        Assert.Equal("Night", PlayingClips());
    }

    [Fact]
    public void A_source_that_was_moved_to_an_object_returns_for_its_next_sound()
    {
        var plop = AudioDatabase.GetAudioByAudioName("Plop")!.AudioClip;
        var sources = _audio._aManager!;
        // An unknown track and a volume of 0 are both refused, and neither may occupy a source.
        Assert.Equal(0ul, Play("VOICE", 1));
        Assert.Equal(0ul, Play("SFX", 0));
        Assert.NotEqual(0ul, Play("SFX", 1));
        var movedSource = sources.GetAudioSourceOfCurrentSFXPlayingByName("Plop")!;
        var mill = _game.Spawn(new SceneObject("mill") { Position = new Vector2(3, 4) });
        AudioManager.HandleAudioChange(movedSource, mill.Transform);
        Assert.Equal(new Vector2(3, 4), movedSource.Owner.Transform.WorldPosition);
        // The next effect takes the moved source again, which has to return to the manager and to
        // its position there. Otherwise the effect would sound from the mill.
        Play("SFX", 1);
        Assert.Equal((sources.Owner, Vector2.Zero), (movedSource.Owner.Parent, movedSource.Owner.Transform.WorldPosition));
        _game.Run(1.1f);
        Assert.Equal("", PlayingClips());

        ulong Play(string track, float volume) =>
            sources.NewPlayOneShotSound(track, plop, default, volume, 1, 1, 500, 128, false, true, false);
    }

    [Fact]
    public void The_sound_of_an_animation_clip_plays_at_the_animated_object()
    {
        var machine = AnimationMachine.Parse("state Walk 1 loop\n  . y 0:0 1:0\n  call 0.2 PlaySpatialAudio Plop");
        var walker = _game.Spawn(
            new SceneObject("walker") { Components = { new Animator { Machine = machine }, new PlayAudioAnimation() } });
        // The animation calls the sound at 0.2 seconds of each round of one second. After 0.4
        // seconds it has been called once, as Single requires.
        _game.Run(0.4f);
        Assert.Same(walker, Sounds.Playing.Single(static s => s.Clip!.Name == "Plop").Owner.Parent);
        walker.Destroy();
        _game.Step();
        Assert.Equal("", PlayingClips());
    }

    [Fact]
    public void Obsolete_methods_still_play_sounds_and_log_the_name_of_the_new_method()
    {
        // The obsolete methods log errors, which the test has to announce beforehand.
        _game.Expect("is obsolete: 'Use");
        Assert.NotEqual(0ul, _audio.PlaySFXByName(ACollectionType.Miaus, "Plop"));
        Assert.NotEqual(0ul, _audio.PlayMusic("Day"));
        Assert.Equal("Day Plop", PlayingClips());
        // PlayMusic was called last, so its message is the last error in the log.
        Assert.Equal("'ToolAudioManager.PlayMusic(string)' is obsolete: 'Use PlaySoundWithLoopByName instead.'",
            _game.Lines.Last(l => l.Level == LogLevel.Error).Text);
    }
}
