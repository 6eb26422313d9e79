namespace Fernhallow.Engine;

/// <summary>
/// Control for a number between two limits. It stretches its part "Fill" and moves its part "Handle". If <see cref="Control.Interactable"/>
/// is false, it is a progress bar.
/// </summary>
public sealed class Slider() : ValueControl<float>(0), IDragged
{
    private RectLayout? _fill;

    public float Min { get; set; }

    public float Max { get; set; } = 1;

    public bool WholeNumbers { get; set; }

    /// <summary>Smallest width of the fill, so that its rounded ends keep their shape. At the lowest value, the fill is hidden.</summary>
    public float MinFill { get; set; }

    /// <summary>Position of the value between the two limits, from 0 to 1.</summary>
    public float NormalizedValue => Max <= Min ? 0 : (Value - Min) / (Max - Min);

    /// <summary>Changes the value by one step, as with an arrow key.</summary>
    /// <param name="direction">1 for a larger value, -1 for a smaller one.</param>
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
        if (FindPart("Fill") is { } fill)
        {
            var rect = _fill ??= fill.Rect;
            var left = rect.Offset.X - rect.Size.X * rect.Pivot.X;
            fill.Active = NormalizedValue > 0;
            fill.Rect = rect with
            {
                AnchorMax = rect.AnchorMax with { X = NormalizedValue },
                Pivot = rect.Pivot with { X = 0 },
                Offset = rect.Offset with { X = left },
                Size = rect.Size with { X = (rect.Size.X * NormalizedValue) + MinFill * (1 - NormalizedValue) },
            };
        }
        if (FindPart("Handle") is { } handle)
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
        var position = (Owner.Transform.FromScreen(pointer.Position).X - bounds.Min.X) / MathF.Max(1, bounds.Width);
        Value = Min + Math.Clamp(position, 0, 1) * (Max - Min);
    }
}
