namespace Fernhallow;

/// <summary>Lights the lamps when the village is dark, and lets the sun shine in when it is not. At night the moon does, and between them
/// the sky still glows where the sun has gone.</summary>
public sealed class Sky : Component
{
    private readonly SpriteCoverEffect _sun = new() { Order = -100, Opacity = 0 };
    private readonly SpriteCoverEffect _dusk = new() { Order = -100, Opacity = 0 };
    private readonly SpriteCoverEffect _moon = new() { Order = -100, Opacity = 0 };
    private Color? _seen;

    /// <summary>What is only there by day, such as butterflies.</summary>
    public SceneObject? ByDay { get; init; }

    /// <summary>What is only there at night, such as fireflies.</summary>
    public SceneObject? ByNight { get; init; }

    /// <summary>As eyes see it.</summary>
    public static float Brightness(Color color) => 0.3f * color.R + 0.59f * color.G + 0.11f * color.B;

    /// <summary>A low sun shines in the colour of the hour, only stronger.</summary>
    private static Color Warm(Color light)
    {
        var full = light with { R = 1, G = light.G / light.R, B = light.B / light.R };
        return full * full;
    }

    protected override void OnCreated()
    {
        _sun.Sprite = Sprites.Get("overlay-sunlight");
        _dusk.Sprite = Sprites.Get("overlay-dusk");
        _moon.Sprite = Sprites.Get("overlay-moonlight");
        Owner.Components.Add(_sun);
        Owner.Components.Add(_dusk);
        Owner.Components.Add(_moon);
    }

    protected override void OnLateFrame()
    {
        var light = Lights.World.Tint;
        if (light == _seen) return;
        _seen = light;
        var dark = Math.Clamp((0.88f - Brightness(light)) / 0.17f, 0, 1);
        Glows.Lamps.Tint = Color.White with { A = Math.Min(1, dark * 4) }; // lit before it is really dark
        _sun.Tint = Warm(light) with { A = Math.Max(0, 1 - dark * 4) };
        _moon.Opacity = Math.Max(0, dark * 4 - 3);
        _dusk.Opacity = 1 - _sun.Opacity - _moon.Opacity;
        Pond.SetLight(light, _moon.Opacity);
        FogCloud.SetLight(light, dark, _dusk.Opacity);
        foreach (var ground in Scenes.FindAll<Ground>()) ground.StayGreen(_dusk.Opacity);
        if (ByDay != null) ByDay.Active = dark < 0.2f;
        if (ByNight != null) ByNight.Active = dark >= 0.2f;
    }
}
