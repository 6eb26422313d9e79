/*
 * Fades and recolours objects over time by giving Tweens.To a getter and a setter for the
 * property.
 */
namespace Fernhallow.Engine;

/// <summary>Something with an opacity from 0 to 1: groups, images, labels, sprites.</summary>
public interface IFades
{
    float Opacity { get; set; }
}

/// <summary>Something with a colour.</summary>
public interface ITinted
{
    Color Tint { get; set; }
}

public static class FadeTweens
{
    /// <summary>
    /// The target must be a class: the setter captures it, and with a struct it would change only
    /// the captured copy.
    /// </summary>
    extension<T>(T target) where T : class, IFades
    {
        public Tween FadeTo(float opacity, float seconds, float delay = 0) =>
            Tweens.To(target, () => target.Opacity, v => target.Opacity = v, opacity, seconds, delay);
    }

    extension<T>(T target) where T : class, ITinted
    {
        public Tween TintTo(Color tint, float seconds, float delay = 0) =>
            Tweens.To(target, () => target.Tint, v => target.Tint = v, tint, seconds, delay);
    }
}
