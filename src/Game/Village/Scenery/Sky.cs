namespace Fernhallow.Village;

/// <summary>The light over the village.</summary>
public enum Mood
{
    Day,
    Sunrise,
    Night,
}

/// <summary>Colours the village by the time of day, lights its lamps and lets the sun shine in. The HUD keeps its colours.</summary>
public sealed class Sky : Component
{
    private static readonly Color _sunrise = Color.Hex("#FFD9BE");
    private static readonly Color _night = Color.Hex("#6C7CC6");

    private readonly PictureCover _sun = new() { Order = -100, Opacity = 0 };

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
        foreach (var target in (ReadOnlySpan<ITinted>)[Lights.World, Lights.Buildings, Glows.Lamps]) Tweens.Kill(target);
        Lights.World.TintTo(tint, seconds);
        Lights.Buildings.TintTo(tint, seconds);
        Glows.Lamps.TintTo(mood == Mood.Night ? Color.White : Color.Clear, seconds);
        Tweens.Kill(_sun);
        _sun.FadeTo(mood == Mood.Night ? 0 : 1, seconds);
    }

    protected override void OnCreated()
    {
        _sun.Picture = Pictures.Get("overlay-sunlight");
        Owner.Components.Add(_sun);
        Show(Mood, 0);
    }
}
