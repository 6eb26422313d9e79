/*
 * Builds the film's screen in code and connects it with the FilmService that runs it and the
 * managers that reach that service.
 */
namespace Fernhallow.Online;

/// <summary>The film that plays in place of a real video.</summary>
internal static class VideoScreen
{
    internal static SceneObject Compose()
    {
        var progress = Ui.Progress(0, RectLayout.At(0.5f, 0, 700, 46, 0, 90));
        var close = Ui.CloseButton(null).At(RectLayout.At(1, 1, 80, 87, -40, -40));
        var film = Ui.Area("Film", RectLayout.Fill(),
            Ui.Shade().Named("Dark"),
            Splash.Backdrop(),
            Ui.Picture("logo-fernhallow", RectLayout.Center(900, 420, 0, 120)),
            Ui.Heading(Ui.Key("Video_Text"), RectLayout.At(0.5f, 0, 1100, 50, 0, 28), 32),
            progress,
            close);
        // Made after the film, since it needs the finished bar and button.
        var service = new FilmService { Screen = film, Progress = progress.Get<Slider>()!, CloseButton = close.Button() };
        // Back leads to the service's own Close, so leaving that way follows the service's rules.
        film.Components.Add(new TakesBack { Pressed = service.Close });
        var videos = new AdsManager { Service = service };
        return Ui.Canvas("Videos", 900, film).With(service, videos, new ToolAdsManager { AdsManager = videos });
    }
}
