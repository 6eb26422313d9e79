namespace Fernhallow.Tests;

public sealed class CinemaTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_film_pays_once_when_watched_to_its_end_and_else_nothing()
    {
        GameSetup.Register();
        var (screen, popups) = (AdScreen.Compose(), new PopupNavigationController());
        var films = screen.Get<AdService>()!;
        _game.Spawn(Popups.Place(popups));
        _game.Spawn(screen);
        _game.Spawn(new SceneObject("services")
        { Components = { new Zelt { adsManager = screen.Get<ToolAdsManager>(), popUpManager = popups } } });
        _game.Run(1);
        for (var film = 0; film < CinemaScenery.Films.Count; film++)
        {
            Assert.Equal("yes", Watch(film, seconds: 14));
            Assert.Equal("no", Watch(film, seconds: 6, () => films.Close()));
            Assert.Equal(0, popups.NavigationStackCount); // whoever closes it knows why there is no gift
            films.FailsNext = true;
            Assert.Equal("no", Watch(film, seconds: 2));
            AssertTold();
            films.IsUnavailable = true;
            Assert.Equal("no", Watch(film, seconds: 1));
            AssertTold();
            films.IsUnavailable = false;
        }

        string Watch(int film, float seconds, Action? then = null)
        {
            Preferences.Set("NextFilm", film);
            var answers = new List<string>();
            Zelt.Ads!.ShowVideoAd((_, completed) => answers.Add(completed ? "yes" : "no"), PlacementKeys.StoreFreeGemsAD);
            _game.Run(1);
            if (seconds > 3) Assert.Contains(Sounds.Playing, static s => s.Loudness > 0); // the village is silent, the film is not
            _game.Run(seconds - 1);
            then?.Invoke();
            _game.Run(1);
            return string.Join(' ', answers);
        }

        void AssertTold()
        {
            Assert.Equal(1, popups.NavigationStackCount);
            _game.SaveScreenshot("no-film");
            popups.PopNavigationItem();
            _game.Run(1);
        }
    }
}
