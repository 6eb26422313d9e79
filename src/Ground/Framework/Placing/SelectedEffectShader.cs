namespace Fernhallow;

/// <summary>Shows that a thing is chosen: soft waves of light run over its drawing until it is let go.</summary>
public sealed class SelectedEffectShader : Component
{
    private const float SecondsOfWave = 0.9f;
    private const float SecondsBetween = 1.5f;

    private readonly Effects _light = [];
    private double _began;

    /// <summary>What shines, asked for when the thing is chosen.</summary>
    public required Func<IEnumerable<SpriteRenderer>> spriteRenderers { get; init; }

    /// <summary>What else shows it.</summary>
    public Action<bool>? OnSelected { get; init; }

    public void IsSelected(bool selected)
    {
        foreach (var sprite in spriteRenderers()) sprite.Effects = selected ? _light : null;
        (_began, _light[Effects.Wave], Enabled) = (Time.Seconds, 0, selected);
        OnSelected?.Invoke(selected);
    }

    protected override void OnCreated() => Enabled = false;

    protected override void OnFrame() =>
        _light[Effects.Wave] = MathF.Min(1, (float)((Time.Seconds - _began) % SecondsBetween) / SecondsOfWave);
}
