/*
 * Checks ToolAudioManager with a small database of its own: two effects of one second and two
 * pieces of music of ten. The constructor registers the database and saves the music volume before
 * Init. The tests start sounds by name, run game time and compare the names that Heard finds in
 * Sounds.Playing.
 */
using Fernhallow.Core;
using Fernhallow.Presentation;

namespace Fernhallow.Game.Tests;

public sealed class AudioTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly ToolAudioManager _audio = new();

    public AudioTests()
    {
        GameContent.Register();
        var database = new AudioDatabase();
        var folder = new AudioFoldersSO { DataName = "Test" };
        database.audioFolders.Add(folder);
        foreach (var (name, seconds, group) in new[] { ("Plop", 1f, ACollectionGroup.SFX), ("Plip", 1f, ACollectionGroup.SFX), ("Day", 10f, ACollectionGroup.MUSIC), ("Night", 10f, ACollectionGroup.MUSIC) })
        {
            // Silent clips at 1000 samples a second, so one second needs 1000 samples; only their
            // length matters here.
            folder.Audios.Add(new AudioPropertiesSO { DataName = name, AudioClip = new SoundClip(name, 1000, seconds, () => new short[(int)(seconds * 1000)]), CollectionGroup = group });
        }
        Resources.Register("AudioManager/AudioDatabase", () => database);
        Preferences.Set("MUSIC", 0.5f);
        _audio._aManager = new AudioManager();
        _game.Spawn(new SceneObject("audio") { Components = { _audio._aManager, _audio } });
        _audio.Init();
    }

    public void Dispose()
    {
        // The database was registered outside the game object, so the usual content is registered
        // again for later tests.
        GameContent.Register();
        _game.Dispose();
    }

    private static string Heard() => string.Join(' ', Sounds.Playing.Select(s => s.Clip!.Name).Order());

    [Fact]
    public void Ten_effects_play_at_once_and_free_their_sources()
    {
        // The saved 0.5 becomes -40 decibels, halfway between -80 and 0.
        Assert.Equal(-40, SoundGroup.Music.Decibels);
        // "plop" finds "Plop", so case does not matter. Zero means that nothing was played: the
        // eleventh sound finds no free source, and "nothing" has no clip.
        for (var i = 0; i < 10; i++) Assert.NotEqual(0ul, _audio.PlaySoundOneShotByName("plop"));
        Assert.Equal(0ul, _audio.PlaySoundOneShotByName("plop"));
        Assert.Equal(0ul, _audio.PlaySoundOneShotByName("nothing"));
        _game.Run(1.1f);
        Assert.Equal("", Heard());
        Assert.NotEqual(0ul, _audio.PlaySoundOneShotByName("plop"));
    }

    [Fact]
    public void A_stopped_effect_never_silences_the_next_one_on_its_source()
    {
        _audio.PlaySoundOneShotByName("Plop");
        _game.Run(0.5f);
        _audio.StopCurrentSFXPlaying("Plop");
        _audio.PlaySoundOneShotByName("Plip");
        // Now 1.2 seconds in. Plop would have ended at 1.0, and that end must not cut off Plip,
        // which runs from 0.5 to 1.5.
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
        // Three times the length of the clip, so Night must have looped, and the fade of Day must
        // not have stopped it.
        _game.Run(30);
        Assert.Equal("Night", Heard());
        _audio.PlaySoundWithLoopByName("Day");
        _game.Run(1);
        Assert.Equal("Day", Heard());
    }
}
