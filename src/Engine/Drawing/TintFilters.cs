using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Filters that tint whole images. Only a few of them are cached, because at dusk, the light changes in every frame.</summary>
internal static class TintFilters
{
    private const int MaxKept = 64;

    private static readonly Dictionary<uint, SKColorFilter> _filters = [];
    private static readonly ResetAtRestart _reset = new(Clear);

    internal static void Apply(SKPaint paint, Color tint)
    {
        paint.Color = SKColors.White.WithAlpha(Color.ToByte(tint.A));
        paint.ColorFilter = Filter((tint with { A = 1 }).Packed);
    }

    private static SKColorFilter? Filter(uint color)
    {
        if (color == uint.MaxValue) return null;
        if (_filters.TryGetValue(color, out var known)) return known;
        if (_filters.Count == MaxKept) Clear();
        return _filters[color] = SKColorFilter.CreateBlendMode(color, SKBlendMode.Modulate);
    }

    private static void Clear()
    {
        foreach (var filter in _filters.Values) filter.Dispose(); // safe, because a paint keeps its own reference to its filter
        _filters.Clear();
    }
}
