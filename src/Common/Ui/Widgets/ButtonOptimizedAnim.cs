namespace Fernhallow;

/// <summary>Shrinks the button on the same object while it is pressed, and greys out its images while it is disabled.</summary>
public sealed class ButtonOptimizedAnim : Component
{
    private static readonly Color defaultDisabledColor = new(0.78f, 0.78f, 0.78f, 0.5f);

    private Image[]? _targetImages;
    private Color[]? _normalColors;
    private ControlState _shown = ControlState.Normal;

    public Button Button => field ??= Require<Button>();

    /// <summary>All images of the button, including inactive ones.</summary>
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
