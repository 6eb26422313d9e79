namespace Fernhallow;

/// <summary>Lets the button of the same object answer by size, and greys out its pictures while it can't be used.</summary>
public sealed class ButtonOptimizedAnim : Component
{
    private static readonly Color defaultDisabledColor = new(0.78f, 0.78f, 0.78f, 0.5f);

    private Image[]? _targetImages;
    private Color[]? _normalColors;
    private ControlState _shown = ControlState.Normal;

    public Button Button => field ??= Require<Button>();

    /// <summary>Every picture of the button, also those that are switched off now.</summary>
    public IReadOnlyList<Image> targetImages => _targetImages ??= [.. Owner.GetBelow<Image>(includeInactive: true)];

    protected override void OnFrame()
    {
        var state = Button.State;
        if (state == _shown) return;
        _shown = state;
        Show(state);
    }

    private void Show(ControlState state)
    {
        Owner.Transform.Scale = new Vector2(state == ControlState.Pressed ? 0.95f : 1);
        if (state is not (ControlState.Normal or ControlState.Disabled)) return;
        _normalColors ??= [.. targetImages.Select(static i => i.Tint)];
        for (var i = 0; i < targetImages.Count; i++)
            targetImages[i].Tint = state == ControlState.Disabled ? defaultDisabledColor : _normalColors[i];
    }
}
