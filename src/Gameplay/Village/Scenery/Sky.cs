namespace Fernhallow;

/// <summary>
/// Changes the light of the village with the hour: sunlight by day, a glow at dusk, and moonlight at night. Lights the lamps when it is
/// dark.
/// </summary>
public sealed class Sky : Component
{
    private readonly SpriteCoverEffect _sun = new() { Order = -100, Opacity = 0 };
    private readonly SpriteCoverEffect _dusk = new() { Order = -100, Opacity = 0 };
    private readonly SpriteCoverEffect _moon = new() { Order = -100, Opacity = 0 };
    private Color? _lastLight;

    /// <summary>Parent of objects that are there only by day, such as butterflies.</summary>
    public SceneObject? ByDay { get; init; }

    /// <summary>Parent of objects that are there only at night, such as fireflies.</summary>
    public SceneObject? ByNight { get; init; }

    /// <summary>Returns the brightness of a colour as the eye perceives it, from 0 to 1.</summary>
    public static float Brightness(Color color) => 0.3f * color.R + 0.59f * color.G + 0.11f * color.B;

    /// <summary>Returns the colour of the sunlight. It is a stronger version of the world's light.</summary>
    private static Color Warm(Color light)
    {
        var full = light with { R = 1, G = light.G / light.R, B = light.B / light.R };
        return full * full;
    }

    protected override void OnCreated()
    {
        _sun.Sprite = Sprites.Get("overlay-sunlight");
        _dusk.Sprite = Sprites.Get("overlay-dusk");
        Owner.Components.Add(_sun);
        Owner.Components.Add(_dusk);
        Owner.Components.Add(_moon);
    }

    protected override void OnLateFrame()
    {
        var light = Lights.World.Tint;
        if (light == _lastLight) return;
        _lastLight = light;
        _moon.Sprite = Sprites.Get(
            DayNightController.Instance?.CurrentHourDayType == HourDayType.MorningNight ? "overlay-first-light" : "overlay-moonlight");
        var dark = Math.Clamp((0.88f - Brightness(light)) / 0.17f, 0, 1);
        Glows.Lamps.Tint = Color.White with { A = Math.Min(1, dark * 4) }; // the lamps are lit before it is completely dark
        _sun.Tint = Warm(light) with { A = Math.Max(0, 1 - dark * 4) };
        _moon.Opacity = Math.Max(0, dark * 4 - 3);
        _dusk.Opacity = 1 - _sun.Opacity - _moon.Opacity;
        Pond.SetLight(light, _moon.Opacity);
        Land.SetLight(light, _dusk.Opacity, _moon.Opacity);
        Plants.SetLight(light, _moon.Opacity);
        FogCloud.SetLight(light, dark, _dusk.Opacity);
        foreach (var ground in Scenes.FindAll<Ground>()) ground.StayGreen(_dusk.Opacity);
        if (ByDay != null) ByDay.Active = dark < 0.2f;
        if (ByNight != null) ByNight.Active = dark >= 0.2f;
    }
}
