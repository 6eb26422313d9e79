namespace Fernhallow;

/// <summary>The forest cinema, in which a short film of the neighbours' own stands for each video.</summary>
internal static class AdScreen
{
    /// <summary>Nobody leaves before the joke has begun.</summary>
    private const float SecondsUntilClosable = 4;

    internal static SceneObject Compose()
    {
        var hush = Ui.Heading(Ui.Key("Video_Text"), RectLayout.Fill(30, 0, 30, 2), 27);
        var progress = Ui.Progress(0, RectLayout.Center(720, 46, 0, -318));
        progress.Part("Fill").Get<Image>()!.Tint = Color.Hex("#D98A70"); // white words lie on it
        progress.Children.Add(hush);
        var close = Ui.CloseButton(null).At(RectLayout.At(1, 1, 80, 87, -40, -40));
        var left = Ui.Counter("icon-clock", "", RectLayout.At(1, 1, 140, 60, -34, -140));
        var lights = new Group();
        var cinema = Ui.Container("Stage", RectLayout.Fill()).With(new ForestCinema { Lights = lights });
        var dark = Ui.Backdrop().Named("Dark");
        dark.Get<Image>()!.Tint = Color.Hex("#241A3D");
        var film = Ui.Container("Film", RectLayout.Fill(), dark, Ui.Container("Hall", RectLayout.Fill(), cinema, progress, left, close)
            .With(lights))
            .Hidden();
        var service = new AdService
        {
            Screen = film,
            Progress = progress.Get<Slider>()!,
            CloseButton = close.Button(),
            Left = left.Label(),
            AdSeconds = CinemaScenery.Seconds,
            SecondsUntilClosable = SecondsUntilClosable,
        };
        film.Components.Add(new BackKeyHandler { Pressed = service.Close });
        var offers = new OfferwallManager();
        var videos = new AdsManager { Service = service };
        return Ui.Canvas("Videos", 900, film).With(service, videos, offers,
            new ToolAdsManager { AdsManager = videos, OfferwallManager = offers }, new NoAdPopup { Ads = videos });
    }
}
