namespace Fernhallow.Village;

/// <summary>The light over the village.</summary>
public enum Mood
{
    Day,
    Sunrise,
    Night,
}

/// <summary>Lights the lamps when the village is dark, and lets the sun shine in when it is not. The HUD keeps its colours.</summary>
public sealed class Sky : Component
{
    private static readonly Color _sunrise = Color.Hex("#FFD9BE");
    private static readonly Color _night = Color.Hex("#6C7CC6");

    private readonly PictureCover _sun = new() { Order = -100, Opacity = 0 };
    private Color? _seen;

    public Mood Mood { get; private set; }

    public void Show(Mood mood, float seconds = 2)
    {
        Mood = mood;
        var tint = mood switch
        {
            Mood.Sunrise => _sunrise,
            Mood.Night => _night,
            _ => Color.White,
        };
        Tweens.Kill(Lights.World);
        Tweens.Kill(Lights.Buildings);
        Lights.World.TintTo(tint, seconds);
        Lights.Buildings.TintTo(tint, seconds);
    }

    protected override void OnCreated()
    {
        _sun.Picture = Pictures.Get("overlay-sunlight");
        Owner.Components.Add(_sun);
    }

    protected override void OnLateFrame()
    {
        var light = Lights.World.Tint;
        if (light == _seen) return;
        _seen = light;
        var brightness = 0.3f * light.R + 0.59f * light.G + 0.11f * light.B;
        var dark = Math.Clamp((0.78f - brightness) / 0.25f, 0, 1);
        Glows.Lamps.Tint = Color.White with { A = dark };
        _sun.Opacity = 1 - dark;
    }
}
