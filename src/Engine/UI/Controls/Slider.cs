namespace Fernhallow.Engine;

/// <summary>A number between two ends. Stretches its part "Fill" and moves its part "Handle"; with <see cref="Control.Interactable"/> off
/// it is a progress bar.</summary>
public sealed class Slider() : ValueControl<float>(0), IDragged
{
    private RectLayout? _fill;

    public float Min { get; set; }

    public float Max { get; set; } = 1;

    public bool WholeNumbers { get; set; }

    /// <summary>Width of the fill just above the lowest value, so that its round ends stay round.</summary>
    public float ShortestFill { get; set; }

    /// <summary>The value as a part of the way from one end to the other.</summary>
    public float NormalizedValue => Max <= Min ? 0 : (Value - Min) / (Max - Min);

    /// <summary>One step up or down, as with an arrow key.</summary>
    internal void Nudge(int direction) => Value += direction * (WholeNumbers ? 1 : (Max - Min) / 20);

    void IDragged.OnDragged(Pointer pointer) => Follow(pointer);

    protected override void Press(Pointer pointer) => Follow(pointer);

    protected override float Coerce(float value)
    {
        value = Math.Clamp(value, Min, Math.Max(Min, Max));
        return WholeNumbers ? MathF.Round(value) : value;
    }

    protected override void Refresh()
    {
        if (Part("Fill") is { } fill)
        {
            var rect = _fill ??= fill.Rect;
            var left = rect.Offset.X - rect.Size.X * rect.Pivot.X;
            fill.Active = NormalizedValue > 0;
            fill.Rect = rect with
            {
                AnchorMax = rect.AnchorMax with { X = NormalizedValue },
                Pivot = rect.Pivot with { X = 0 },
                Offset = rect.Offset with { X = left },
                Size = rect.Size with { X = (rect.Size.X * NormalizedValue) + ShortestFill * (1 - NormalizedValue) },
            };
        }
        if (Part("Handle") is { } handle)
        {
            var rect = handle.Rect;
            handle.Rect = rect with
            {
                AnchorMin = rect.AnchorMin with { X = NormalizedValue },
                AnchorMax = rect.AnchorMax with { X = NormalizedValue }
            };
        }
    }

    private void Follow(Pointer pointer)
    {
        if (!IsInteractable) return;
        var bounds = Owner.Transform.Bounds;
        var way = (Owner.Transform.FromScreen(pointer.Position).X - bounds.Min.X) / MathF.Max(1, bounds.Width);
        Value = Min + Math.Clamp(way, 0, 1) * (Max - Min);
    }
}
