namespace Fernhallow.Village;

/// <summary>Lights the lamps when the village is dark, and lets the sun shine in when it is not.</summary>
public sealed class Sky : Component
{
    private readonly PictureCover _sun = new() { Order = -100, Opacity = 0 };
    private Color? _seen;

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
