namespace Fernhallow;

/// <summary>Start and end colour of a single sprite in a <see cref="ColorFadeSprite"/>.</summary>
public sealed class ColorsForFadeSprite : Component
{
    public required IHasTint _spriteRenderer { get; init; }
    public Color _fromColor { get; private set; } = Color.White;
    public Color _toColor { get; private set; } = Color.White;

    public void SetFromColor(Color color) => _fromColor = color;

    public void SetToColor(Color color) => _toColor = color;

    public void SetColors(Color from, Color to) => (_fromColor, _toColor) = (from, to);
}

/// <summary>Fades many sprites from one colour to another at once, for example all parts of a figure that leaves.</summary>
public sealed class ColorFadeSprite : Component
{
    private const float SmallestStep = 0.001f;

    private double _lastUpdateTime = double.NegativeInfinity;
    private float _lastValue = float.NegativeInfinity;

    public Color _fromColor { get; set; } = Color.White;
    public Color _toColor { get; set; } = Color.White;
    public IReadOnlyList<IHasTint> _spriteRenderers { get; set; } = [];
    public IReadOnlyList<ColorsForFadeSprite> colorsForFadeSprites { get; set; } = [];

    /// <summary>Progress of the fade, from 0 for the first colour to 1 for the second.</summary>
    public float Value { get; set; }

    /// <summary>Largest number of updates in a second. More updates would be slow, because a figure has many sprites.</summary>
    public int Fps { get; set; } = 15;

    protected override void OnFrame()
    {
        if (Time.Seconds - _lastUpdateTime < 1.0 / Fps || MathF.Abs(Value - _lastValue) < SmallestStep) return;
        (_lastUpdateTime, _lastValue) = (Time.Seconds, Value);
        var progress = Math.Clamp(Value, 0, 1);
        foreach (var renderer in _spriteRenderers) renderer.Tint = Color.Mix(_fromColor, _toColor, progress);
        foreach (var sprite in colorsForFadeSprites) sprite._spriteRenderer.Tint = Color.Mix(sprite._fromColor, sprite._toColor, progress);
    }
}
