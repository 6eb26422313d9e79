namespace Fernhallow;

/// <summary>Templates of the sprites that fly over the screen when the player gets a reward.</summary>
public static class FlyingRewards
{
    /// <summary>Sorting order of the canvas for flying rewards: above windows and the highlights of tutorials, below dialogues.</summary>
    internal const int Order = 350;

    private static readonly Dictionary<string, Template> _all = new(StringComparer.Ordinal);

    internal static Dictionary<string, Template> All => new(_all);

    /// <param name="key">Name under which the template is requested.</param>
    /// <param name="hidesUnderWindows">Whether windows hide the reward. True for rewards that belong to the village rather than to the
    /// player.</param>
    public static void Add(string key, string picture, float size, bool hidesUnderWindows = false) =>
        _all[key] = new Template("Particles/" + key, () =>
    {
        var image = Ui.Image(picture, RectLayout.Fill());
        return new SceneObject(key)
        {
            Rect = RectLayout.Center(size, size),
            Components = { new ParticleUI(), new HideParticleController { _ResourceImage = image, AlwaysHide = hidesUnderWindows } },
            Children = { image },
        };
    });
}
