namespace Fernhallow;

/// <summary>Cloud of fog that drifts a little to and fro.</summary>
public sealed class FogCloud : Component
{
    private const float Reach = 0.14f;

    /// <summary>Light that falls on fog. In the normal light of the night, white fog would look like blue puddles.</summary>
    private static readonly Light _mist = new();

    /// <summary>Colour of the fog at dusk. The fog lies high enough to catch the last sunlight.</summary>
    private static readonly Color _evening = Color.Hex("#FFF0E0");

    private static readonly ResetAtRestart _reset = new(() => _mist.Tint = Color.White);

    private Vector2 _home;

    /// <summary>Sets the light that falls on fog. It is paler than the light of the world, and makes the fog thinner at night.</summary>
    /// <param name="dark">0 by day, 1 at night.</param>
    /// <param name="dusk">0 by day and at night, 1 at dusk.</param>
    public static void SetLight(Color world, float dark, float dusk)
    {
        var grey = Sky.Brightness(world) * 1.12f;
        var pale = Color.Mix(world, new Color(grey * 0.94f, grey * 1.04f, grey * 1.1f), 0.85f * dark);
        _mist.Tint = Color.Mix(pale, _evening, dusk) with { A = 1 - 0.5f * dark * (1 - dusk) };
    }

    /// <summary>Creates a cloud of fog. The same number always gives the same cloud.</summary>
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
