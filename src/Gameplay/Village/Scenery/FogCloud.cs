namespace Fernhallow;

/// <summary>A cloud of fog that drifts to and fro over its place.</summary>
public sealed class FogCloud : Component
{
    private const float Reach = 0.14f;

    /// <summary>White takes on the whole colour of a night, and would lie there like blue puddles.</summary>
    private static readonly Light _mist = new();

    /// <summary>It lies high enough to catch the last sun.</summary>
    private static readonly Color _evening = Color.Hex("#FFF0E0");

    private static readonly ResetAtRestart _reset = new(() => _mist.Tint = Color.White);

    private Vector2 _home;

    /// <summary>Paler than the world's light, and thinner at night.</summary>
    /// <param name="dark">0 by day, 1 at night.</param>
    /// <param name="dusk">0 by day and at night, 1 between them.</param>
    public static void SetLight(Color world, float dark, float dusk)
    {
        var grey = Sky.Brightness(world) * 1.12f;
        var pale = Color.Mix(world, new Color(grey * 0.94f, grey * 1.04f, grey * 1.1f), 0.85f * dark);
        _mist.Tint = Color.Mix(pale, _evening, dusk) with { A = 1 - 0.5f * dark * (1 - dusk) };
    }

    /// <summary>The same cloud for the same number.</summary>
    public static SceneObject At(Vector2 at, uint number)
    {
        var cloud = new SceneObject("Fog")
        {
            Position = at,
            Components =
            {
                new SpriteRenderer { Sprite = Sprites.Get(number % 2 == 0 ? "fog-b" : "fog-a"),
                    Light = _mist, FlipX = number % 2 == 0, Opacity = 0.8f },
                new FogCloud(),
            },
        };
        cloud.Transform.Depth = at.Y;
        cloud.Transform.Scale = new Vector2(1.05f + number / 6 % 4 * 0.18f);
        return cloud;
    }

    protected override void OnCreated() => _home = Owner.Position;

    protected override void OnFrame() =>
        Owner.Position = _home + new Vector2(Reach * (float)Math.Sin(Time.Seconds * 0.35 + _home.X * 1.7 + _home.Y), 0);
}
