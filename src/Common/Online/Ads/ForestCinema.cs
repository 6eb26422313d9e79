namespace Fernhallow;

/// <summary>Shows another film each time. The number of the next film is saved, so that the player sees all films in turn.</summary>
internal sealed class ForestCinema : Component
{
    private const string NextFilm = "NextFilm";

    private const float SecondsToLight = 0.2f;

    private SceneObject? _scenery;
    private float _light;

    /// <summary>The group that fades in when the film is ready.</summary>
    public required Group Lights { get; init; }

    protected override void OnEnabled()
    {
        var films = CinemaScenery.Films;
        var at = Math.Abs(Preferences.GetInt(NextFilm)) % films.Count;
        Preferences.Set(NextFilm, (at + 1) % films.Count);
        _scenery = CinemaScenery.Compose(films[at]);
        var title = Ui.Heading(Ui.Key("FILM_" + films[at].ToUpperInvariant()), RectLayout.Center(500, 54, 0, 401), 38);
        _scenery.Part("Stage/board").Children.Add(title);
        Owner.Children.Add(_scenery);
        Lights.Opacity = _light = 0;
    }

    /// <summary>Keeps the screen dark until all drawings are loaded. The fade uses real time, because the game may be paused.</summary>
    protected override void OnFrame()
    {
        if (_light >= 1 || _scenery!.GetBelow<Image>().Any(static i => i.Sprite is { Page.IsAvailable: false })) return;
        _light = MathF.Min(1, _light + Time.UnscaledDelta / SecondsToLight);
        Lights.Opacity = _light;
    }

    protected override void OnDisabled()
    {
        _scenery?.Destroy();
        _scenery = null;
    }
}
