namespace Fernhallow;

/// <summary>Shows that an object is selected: waves of light run over its sprites.</summary>
public sealed class SelectedEffectShader : Component
{
    private const float WaveSeconds = 0.9f;
    private const float PauseSeconds = 1.5f;

    private readonly SpriteParameters _light = [];
    private double _startTime;

    /// <summary>Returns the sprites that show the light. Called whenever the object is selected or deselected.</summary>
    public required Func<IEnumerable<SpriteRenderer>> spriteRenderers { get; init; }

    /// <summary>Called whenever the object is selected or deselected, for additional effects.</summary>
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
