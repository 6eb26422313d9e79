namespace Fernhallow;

/// <summary>Something that fades between colours of its own.</summary>
public sealed class ColorsForFadeSprite : Component
{
    public required IHasTint _spriteRenderer { get; init; }
    public Color _fromColor { get; private set; } = Color.White;
    public Color _toColor { get; private set; } = Color.White;

    public void SetFromColor(Color color) => _fromColor = color;

    public void SetToColor(Color color) => _toColor = color;

    public void SetColors(Color from, Color to) => (_fromColor, _toColor) = (from, to);
}

/// <summary>Blends the colours of many pictures at once, for example those of a figure that leaves.</summary>
public sealed class ColorFadeSprite : Component
{
    private const float SmallestStep = 0.001f;

    private double _lastUpdateTime = double.NegativeInfinity;
    private float _lastValue = float.NegativeInfinity;

    public Color _fromColor { get; set; } = Color.White;
    public Color _toColor { get; set; } = Color.White;
    public IReadOnlyList<IHasTint> _spriteRenderers { get; set; } = [];
    public IReadOnlyList<ColorsForFadeSprite> colorsForFadeSprites { get; set; } = [];

    /// <summary>From 0, the first colour, to 1, the other one.</summary>
    public float Value { get; set; }

    /// <summary>How often in a second it blends at most: figures have many pictures.</summary>
    public int Fps { get; set; } = 15;

    protected override void OnFrame()
    {
        if (Time.Seconds - _lastUpdateTime < 1.0 / Fps || MathF.Abs(Value - _lastValue) < SmallestStep) return;
        (_lastUpdateTime, _lastValue) = (Time.Seconds, Value);
        var way = Math.Clamp(Value, 0, 1);
        foreach (var renderer in _spriteRenderers) renderer.Tint = Color.Mix(_fromColor, _toColor, way);
        foreach (var sprite in colorsForFadeSprites) sprite._spriteRenderer.Tint = Color.Mix(sprite._fromColor, sprite._toColor, way);
    }
}
