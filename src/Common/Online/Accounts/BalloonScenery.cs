namespace Fernhallow;

/// <summary>
/// The animated picture of the account window: a balloon carries copies of the village to a cloud and back. Its animator has the clips
/// "Waits", "Rises", "Sinks", "Drops" for an error, and "Rains" while there is no network.
/// </summary>
public static class BalloonScenery
{
    /// <summary>Builds the picture. It is 440 pixels wide and 550 high, as its clips expect.</summary>
    public static SceneObject Compose(float x = 0, float y = 0)
    {
        var clips = Resources.Load<AnimationMachine>("Animations/Post");
        var sky = Ui.Drawing("post-sky", RectLayout.Center(440, 550, x, y)).With(new Animator { Machine = clips, Unscaled = true });
        AddBuildings(sky.Child("island")!, ("building-lumberjack", 0.57f, 0.71f, 0.2f), ("building-tea", 0.76f, 0.715f, 0.18f));
        AddBuildings(sky.Child("sky")!,
            ("tree-round", 0.54f, 0.2f, 0.28f), ("building-lumberjack", 0.62f, 0.12f, 0.27f), ("building-tea", 0.86f, 0.13f, 0.23f));
        return sky;
    }

    /// <summary>Builds the picture of one village, for the window in which the player chooses between two of them.</summary>
    public static SceneObject Village(bool inTheCloud, RectLayout rect)
    {
        var ground = Ui.Image(inTheCloud ? "post-there" : "post-here", rect);
        var (y, size) = inTheCloud ? (0.37f, 0.56f) : (0.26f, 0.66f);
        AddBuildings(ground,
            ("building-mill", 0.32f, y + 0.04f, size), ("building-lumberjack", 0.5f, y - 0.05f, size),
            ("building-tea", 0.68f, y, size * 0.9f));
        return ground;
    }

    /// <summary>Adds buildings to an image. Their positions and heights are fractions of the image's size.</summary>
    private static void AddBuildings(SceneObject on, params ReadOnlySpan<(string Picture, float X, float Y, float Height)> scenery)
    {
        foreach (var (picture, x, y, height) in scenery)
        {
            var from = new Vector2(x - height, y - height * 0.08f);
            var to = from + new Vector2(height * 2, height);
            on.Children.Add(Ui.Image(picture, new RectLayout(from, to, RectLayout.Middle, Vector2.Zero, Vector2.Zero)));
        }
    }
}
