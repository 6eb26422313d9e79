namespace Fernhallow;

/// <summary>Gives a layout item the height of its parent's parent.</summary>
public sealed class AutoHeight : FitsScreen
{
    public LayoutItem? layoutElementComponent { get; set; }

    protected override void Fit()
    {
        if (layoutElementComponent == null || Owner.Parent?.Parent is not { } above) return;
        layoutElementComponent.Height = above.RectAbove().Size.Y;
        Layouts.UpdateNow(layoutElementComponent.Owner);
    }
}
