namespace Fernhallow;

/// <summary>Builds the forest cinema, in which neighbours perform a shadow play for an audience.</summary>
public static class CinemaScenery
{
    /// <summary>Length of every film. It is always the same, so that all rewards take the same time.</summary>
    public const float Seconds = 12;

    /// <summary>Names of the films, in the order in which they are shown.</summary>
    [Holds("words:FILM_* picture:film-* clip")]
    public static IReadOnlyList<string> Films { get; } = ["moon", "boots", "tea", "minute", "uphill", "rooms"];

    /// <summary>
    /// Builds the whole screen. The film starts at once, even while the game is paused. If there is no film, the curtain is closed. The
    /// caller adds the title to "Stage/board".
    /// </summary>
    public static SceneObject Compose(string? film)
    {
        var stage = Ui.Drawing("cinema-stage", RectLayout.Center(1520, 900, 0, 62));
        stage.Name = "Stage";
        // a little below the screen, so that the lower edge of a jumping animal stays hidden
        var audience = Ui.Drawing("cinema-audience", RectLayout.At(0.5f, 0, 1920, 280, 0, -16));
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

    /// <summary>
    /// Builds a closed stage for windows, 600 pixels wide. An owl and a rabbit invite the player to an ad. If there is no ad, the owl
    /// sleeps.
    /// </summary>
    public static SceneObject Small(bool asleep, float x = 0, float y = 0)
    {
        var stage = Ui.Drawing("cinema-stage", RectLayout.Center(600, 355, x, y));
        stage.Part("board").Active = false; // the board is only for the title of a film
        if (asleep) stage.Children.Add(Ui.Image("cinema-owl-asleep", RectLayout.Center(206, 233, 8, -62)));
        else stage.Children.Add(Ui.Image("figure-owl", RectLayout.Center(176, 220, -80, -70)));
        if (!asleep) stage.Children.Add(Ui.Image("figure-rabbit", RectLayout.Center(176, 220, 80, -70)));
        return stage;
    }

    private static Component[] AnimationComponents(string clips, string state) =>
        [new Animator { Machine = Resources.Load<AnimationMachine>("Animations/" + clips), Unscaled = true }, new PlayClipOnEnable(state)];
}
