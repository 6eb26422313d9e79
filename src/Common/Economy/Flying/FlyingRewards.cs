namespace Fernhallow;

/// <summary>What flies over the screen when the player gets something.</summary>
public static class FlyingRewards
{
    /// <summary>Of their canvas: above windows and the light of a lesson, below all words that somebody says.</summary>
    internal const int Order = 350;

    private static readonly Dictionary<string, Template> _all = new(StringComparer.Ordinal);

    internal static Dictionary<string, Template> All => new(_all);

    /// <param name="key">Names it when it is asked for.</param>
    /// <param name="hidesUnderWindows">For what belongs to the village rather than to the player.</param>
    public static void Add(string key, string picture, float size, bool hidesUnderWindows = false) =>
        _all[key] = new Template("Particles/" + key, () =>
    {
        var look = Ui.Image(picture, RectLayout.Fill());
        return new SceneObject(key)
        {
            Rect = RectLayout.Center(size, size),
            Components = { new ParticleUI(), new HideParticleController { _ResourceImage = look, AlwaysHide = hidesUnderWindows } },
            Children = { look },
        };
    });
}
