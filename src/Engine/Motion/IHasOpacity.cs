namespace Fernhallow.Engine;

/// <summary>Component with an opacity from 0 to 1, such as a group, image, label or sprite.</summary>
public interface IHasOpacity
{
    float Opacity { get; set; }
}

/// <summary>Component with a colour.</summary>
public interface IHasTint
{
    Color Tint { get; set; }
}

public static class FadeTweens
{
    extension<T>(T target) where T : class, IHasOpacity
    {
        public Tween FadeTo(float opacity, float seconds, float delay = 0) =>
            Tweens.To(target, () => target.Opacity, v => target.Opacity = v, opacity, seconds, delay);
    }

    extension<T>(T target) where T : class, IHasTint
    {
        public Tween TintTo(Color tint, float seconds, float delay = 0) =>
            Tweens.To(target, () => target.Tint, v => target.Tint = v, tint, seconds, delay);
    }
}
