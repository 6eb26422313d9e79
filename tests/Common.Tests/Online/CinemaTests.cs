/*
 * Plays every film of the village cinema as a rewarded ad in a headless game and checks the answer
 * that ShowVideoAd reports. The scene is composed once, and the loop then takes each film through
 * four cases: watched to the end, closed early, failed and unavailable. The cases share one popup
 * stack, so each message must be closed before the next case counts the stack.
 */
namespace Fernhallow.Tests;

public sealed class CinemaTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_ad_gives_its_reward_only_if_it_is_watched_to_the_end()
    {
        GameSetup.Register();
        var (screen, popups) = (AdScreen.Compose(), new PopupNavigationController());
        var adService = screen.Get<AdService>()!;
        _game.Spawn(Popups.Place(popups));
        _game.Spawn(screen);
        _game.Spawn(new SceneObject("services")
        { Components = { new Zelt { adsManager = screen.Get<ToolAdsManager>(), popUpManager = popups } } });
        _game.Run(1);
        for (var film = 0; film < CinemaScenery.Films.Count; film++)
        {
            Assert.Equal("yes", Watch(film, seconds: 14));
            Assert.Equal("no", Watch(film, seconds: 6, () => adService.Close()));
            Assert.Equal(0, popups.NavigationStackCount); // no message is shown, because the player closed the ad
            adService.FailsNext = true;
            Assert.Equal("no", Watch(film, seconds: 2));
            AssertMessageShown();
            adService.IsUnavailable = true;
            Assert.Equal("no", Watch(film, seconds: 1));
            AssertMessageShown();
            adService.IsUnavailable = false;
        }

        // Joins the answers with spaces, so a callback that comes twice gives "yes yes" and one
        // that never comes gives an empty text. Both fail the comparison.
        string Watch(int film, float seconds, Action? afterwards = null)
        {
            Preferences.Set("NextFilm", film);
            var answers = new List<string>();
            Zelt.Ads!.ShowVideoAd((_, completed) => answers.Add(completed ? "yes" : "no"), PlacementKeys.StoreFreeGemsAD);
            _game.Run(1);
            if (seconds > 3) Assert.Contains(Sounds.Playing, static s => s.Loudness > 0); // the village is muted, but the ad is heard
            // With 6 seconds, the ad has run for 1 + 5 seconds when afterwards closes it.
            _game.Run(seconds - 1);
            afterwards?.Invoke();
            _game.Run(1);
            return string.Join(' ', answers);
        }

        void AssertMessageShown()
        {
            Assert.Equal(1, popups.NavigationStackCount);
            _game.SaveScreenshot("no-film");
            popups.PopNavigationItem();
            _game.Run(1);
        }
    }
}
