namespace Fernhallow;

/// <summary>The forest cinema: neighbours play a small shadow theatre behind a curtain, for others who sit in the dark.</summary>
public static class CinemaScenery
{
    /// <summary>Every film lasts as long, so that each gift costs the same.</summary>
    public const float Seconds = 12;

    /// <summary>In the order in which they are shown.</summary>
    [Holds("words:FILM_* picture:film-* clip")]
    public static IReadOnlyList<string> Films { get; } = ["moon", "boots", "tea", "minute", "uphill", "rooms"];

    /// <summary>
    /// The whole screen. The film begins as soon as it is seen, also while the game's time stands still; without one the curtain is closed.
    /// The title belongs on "Stage/board".
    /// </summary>
    public static SceneObject Compose(string? film)
    {
        var stage = Ui.Drawing("cinema-stage", RectLayout.Center(1520, 900, 0, 62));
        stage.Name = "Stage";
        var audience = Ui.Drawing("cinema-audience", RectLayout.At(0.5f, 0, 1920, 280, 0, -16)); // who hops stays cut off by the edge
        audience.Name = "Audience";
        var screen = Ui.Container("Screen", RectLayout.Center(1206, 670, 0, 72)).With(new Mask());
        if (film != null)
        {
            screen.Children.Add(Ui.Drawing("film-" + film, RectLayout.Center(1206, 663.3f))
                .With([.. AnimationComponents("Films", film), new PlayAudioAnimation { IgnoresMute = true }]));
        }
        var back = Ui.Image("cinema-back", RectLayout.Fill());
        back.Get<Image>()!.KeepAspect = false;
        return Ui.Container("Cinema", RectLayout.Fill(), back, screen, stage, audience)
            .With(AnimationComponents("Cinema", film == null ? "Closed" : "Film"));
    }

    /// <summary>The closed stage for a window, 600 pixels wide: owl and rabbit invite to a film, or the owl sleeps and there is
    /// none.</summary>
    public static SceneObject Small(bool asleep, float x = 0, float y = 0)
    {
        var stage = Ui.Drawing("cinema-stage", RectLayout.Center(600, 355, x, y));
        stage.Part("board").Active = false; // there is no film whose title it could tell
        if (asleep) stage.Children.Add(Ui.Image("cinema-owl-asleep", RectLayout.Center(206, 233, 8, -62)));
        else stage.Children.Add(Ui.Image("figure-owl", RectLayout.Center(176, 220, -80, -70)));
        if (!asleep) stage.Children.Add(Ui.Image("figure-rabbit", RectLayout.Center(176, 220, 80, -70)));
        return stage;
    }

    private static Component[] AnimationComponents(string clips, string state) =>
        [new Animator { Machine = Resources.Load<AnimationMachine>("Animations/" + clips), Unscaled = true }, new PlayClipOnEnable(state)];
}
