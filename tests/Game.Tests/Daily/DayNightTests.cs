/*
 * Plays the village across six in the morning and checks that light, lamps, music and ambient
 * sounds change together. The constructor starts two minutes before the hour and goes through the
 * first scenes until loading is done, so each test begins in a running village. The tests then let
 * game time pass and read the results from the day controller, the lights and the list of playing
 * sounds.
 */
using Fernhallow.Daily;
using Fernhallow.Framework;
using Fernhallow.Village;

namespace Fernhallow.Game.Tests;

public sealed class DayNightTests : VillageGame
{
    private static readonly string[] _music =
    [
        "Music_Title", "Music_Night", "Music_Lamp", "Music_Sunrise", "Music_Day", "Music_Porch", "Music_Brook", "Music_Evening",
        "Music_Tiptoe",
    ];

    /// <summary>Comes in through the first scenes, which bring the sounds.</summary>
    public DayNightTests() : base("2026-05-01 05:58")
    {
        Preferences.Set("PlayerAge", 30);
        Game.StartAnew();
        Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
    }

    private static DayNightController Day => DayNightController.Instance!;

    [Fact]
    public void The_hour_changes_light_and_sound_behind_leaves_and_one_music_plays_at_any_time()
    {
        Game.Run(2);
        Assert.Equal((HourDayType.MorningNight, "Music_Lamp"), (Day.CurrentHourDayType, Assert.Single(Playing())));
        var night = Lights.World.Tint;
        Assert.Equal(1, Glows.Lamps.Tint.A);

        var wasCovered = false;
        // 1500 steps of 0.1 seconds make 150 seconds, enough to pass the hour and let the change
        // finish. Small steps are needed to catch the moment when the light turns.
        for (var i = 0; i < 150 * 10; i++)
        {
            Game.Run(0.1f);
            var isCovered = ScreenEffectsManager.Instance.IsPlayingTransition;
            // Looks only at the first step with a new tint, since wasCovered is set right after
            // it: at that moment the screen has to be covered.
            if (Lights.World.Tint != night && !wasCovered)
                Assert.True(isCovered || ScreenEffectsManager.Instance.transitionGameobject!.Active);
            wasCovered |= Lights.World.Tint != night;
            // Silence is allowed during the change, two pieces at once are not.
            Assert.True(Playing().Count() <= 1, string.Join(", ", Playing()));
        }

        Assert.Equal((HourDayType.Morning, "Music_Sunrise"), (Day.CurrentHourDayType, Assert.Single(Playing())));
        Assert.Equal(["Ambient_FirstBirds", "Ambient_Breeze"], Day.playingAmbientAudios);
        Assert.All(Day.playingAmbientAudios, static voice => Assert.True(IsPlaying(voice)));
        Assert.False(IsPlaying("Ambient_Owl"));
        Assert.Equal(0, Glows.Lamps.Tint.A);
        Assert.False(ScreenEffectsManager.Instance.transitionGameobject!.Active);
    }

    [Fact]
    public void A_screen_that_is_covered_already_does_not_keep_the_old_light()
    {
        // Stops about ten seconds before the hour, so that the screen is already covered by the
        // two calls below when the change comes.
        Game.RunUntil(static () => Time.Device.GetLocalNow() is { Hour: 5, Minute: 59, Second: >= 49 }, 120);
        ScreenEffectsManager.Instance.OverlayTransitionIdle();
        ScreenEffectsManager.Instance.OverlayTransitionIn();

        Game.RunUntil(static () => Day.CurrentHourDayType == HourDayType.Morning, 30);
        Game.Run(4);

        Assert.Equal(Day.CurrentDayNightData!.lightColor, Lights.World.Tint);
        Assert.Equal("Music_Sunrise", Assert.Single(Playing()));
    }

    [Fact]
    public void Two_pieces_take_turns_and_the_forest_speaks_between_them()
    {
        Game.Run(2);
        var first = Assert.Single(Playing());
        Game.RunUntil(static () => !Playing().Any(), 200);
        // The pause between two pieces is longer than 8 seconds and over after 9.5, when the other
        // piece must play.
        Game.Run(8);
        Assert.Empty(Playing());
        Assert.All(Day.playingAmbientAudios, static voice => Assert.True(IsPlaying(voice)));
        Game.Run(1.5f);
        Assert.NotEqual(first, Assert.Single(Playing()));
    }

    [Fact]
    public void A_room_has_music_of_its_own_and_the_later_of_two_changes_counts()
    {
        DayNightController.PlayInstead("Windows", "Music_Tiptoe");
        Game.Run(2);
        Assert.Equal("Music_Tiptoe", Assert.Single(Playing()));
        DayNightController.PlayHourAgain();
        Game.Run(0.5f);
        // Comes half a second after the previous change, while that one may still be fading. Only
        // the music of the later call may remain.
        Day.SetMusicToDayHour(Day.dayNightData.dayNightElements[2]);
        Game.Run(3);
        Assert.Equal("Music_Brook", Assert.Single(Playing()));
    }

    [Fact]
    public void The_title_has_music_of_its_own()
    {
        Game.StartAnew();
        Game.Run(1);
        Assert.Equal("Music_Title", Assert.Single(Playing()));
    }

    /// <summary>
    /// Counts only the names in _music, so ambient sounds don't disturb the checks for a single
    /// piece.
    /// </summary>
    private static IEnumerable<string> Playing() => _music.Where(IsPlaying);

    private static bool IsPlaying(string sound) => Sounds.Playing.Any(s => s.Clip!.Name == sound);
}
