namespace Fernhallow;

/// <summary>Asks its layout for the height that the object two above it has.</summary>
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
