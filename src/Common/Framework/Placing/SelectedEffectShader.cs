namespace Fernhallow;

/// <summary>Shows that a thing is chosen: soft waves of light run over its drawing until it is let go.</summary>
public sealed class SelectedEffectShader : Component
{
    private const float WaveSeconds = 0.9f;
    private const float PauseSeconds = 1.5f;

    private readonly SpriteParameters _light = [];
    private double _startTime;

    /// <summary>What shines, asked for when the thing is chosen.</summary>
    public required Func<IEnumerable<SpriteRenderer>> spriteRenderers { get; init; }

    /// <summary>What else shows it.</summary>
    public Action<bool>? OnSelected { get; init; }

    public void IsSelected(bool selected)
    {
        foreach (var sprite in spriteRenderers()) sprite.Parameters = selected ? _light : null;
        (_startTime, _light[SpriteParameters.Wave], Enabled) = (Time.Seconds, 0, selected);
        OnSelected?.Invoke(selected);
    }

    protected override void OnCreated() => Enabled = false;

    protected override void OnFrame() =>
        _light[SpriteParameters.Wave] = MathF.Min(1, (float)((Time.Seconds - _startTime) % PauseSeconds) / WaveSeconds);
}
