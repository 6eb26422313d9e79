/*
 * Tweens an object's tint and puts back the colour read at initialization.
 */
namespace Fernhallow.Engine;

public sealed class TintStep : TweenStep
{
    private Color _rest = Color.White;

    public Color To { get; set; } = Color.White;

    /// <summary>
    /// Looked up on each access; an object without one already throws during initialization.
    /// </summary>
    private ITinted Tinted => Thing.Get<ITinted>() ?? throw new InvalidOperationException($"\"{Thing.Name}\" has nothing to colour.");

    protected override void OnInitialize() => _rest = Tinted.Tint;

    protected override Tween Go(float seconds) => Tinted.TintTo(To, seconds);

    protected override void OnReset() => Tinted.Tint = _rest;
}
