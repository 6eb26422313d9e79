namespace Fernhallow;

/// <summary>Builds the forest cinema, which is the screen for ads. Instead of each ad, it shows a short film with the
/// neighbours.</summary>
internal static class AdScreen
{
    /// <summary>Seconds before the player can close an ad. The built-in ads are films with a joke, which begins about this time.</summary>
    private const float SecondsUntilClosable = 4;

    internal static SceneObject Compose()
    {
        var hush = Ui.Heading(Ui.Key("Video_Text"), RectLayout.Fill(30, 0, 30, 2), 27);
        var progress = Ui.Progress(0, RectLayout.Center(720, 46, 0, -318));
        progress.Part("Fill").Get<Image>()!.Tint = Color.Hex("#D98A70"); // makes the white text on it readable
        progress.Children.Add(hush);
        var close = Ui.CloseButton(null).At(RectLayout.At(1, 1, 80, 87, -40, -40));
        var left = Ui.Counter("icon-clock", "", RectLayout.At(1, 1, 140, 60, -34, -140));
        var lights = new Group();
        var cinema = Ui.Container("Stage", RectLayout.Fill()).With(new ForestCinema { Lights = lights });
        var backdrop = Ui.Backdrop().Named("Dark");
        backdrop.Get<Image>()!.Tint = Color.Hex("#241A3D");
        var adScreen =
            Ui.Container("Film", RectLayout.Fill(), backdrop, Ui.Container("Hall", RectLayout.Fill(), cinema, progress, left, close)
            .With(lights))
            .Hidden();
        var service = new AdService
        {
            Screen = adScreen,
            Progress = progress.Get<Slider>()!,
            CloseButton = close.Button(),
            Left = left.Label(),
            AdSeconds = CinemaScenery.Seconds,
            SecondsUntilClosable = SecondsUntilClosable,
        };
        adScreen.Components.Add(new BackKeyHandler { Pressed = service.Close });
        var offers = new OfferwallManager();
        var videos = new AdsManager { Service = service };
        return Ui.Canvas("Videos", 900, adScreen).With(service, videos, offers,
            new ToolAdsManager { AdsManager = videos, OfferwallManager = offers }, new NoAdPopup { Ads = videos });
    }
}
