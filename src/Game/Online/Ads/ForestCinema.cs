namespace Fernhallow.Online;

/// <summary>Shows one film after the other, so that everybody sees them all in time. The next one is remembered.</summary>
internal sealed class ForestCinema : Component
{
    private const string NextFilm = "NextFilm";

    private SceneObject? _scenery;

    protected override void OnEnabled()
    {
        var films = CinemaScenery.Films;
        var at = Math.Abs(Preferences.GetInt(NextFilm)) % films.Count;
        Preferences.Set(NextFilm, (at + 1) % films.Count);
        _scenery = CinemaScenery.Compose(films[at]);
        var title = Ui.Heading(Ui.Key("FILM_" + films[at].ToUpperInvariant()), RectLayout.Center(500, 54, 0, 401), 38);
        _scenery.Part("Stage/board").Children.Add(title);
        Owner.Children.Add(_scenery);
    }

    protected override void OnDisabled()
    {
        _scenery?.Destroy();
        _scenery = null;
    }
}
