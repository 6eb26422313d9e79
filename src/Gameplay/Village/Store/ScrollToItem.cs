namespace Fernhallow;

/// <summary>Scrolls a list until one of its items is visible.</summary>
public sealed class ScrollToItem : Component
{
    public required ScrollView ScrollRect { get; init; }

    public void ScrollToBuilding(SceneObject item)
    {
        Layouts.UpdateNow(ScrollRect.Owner);
        ScrollRect.ScrollIntoView(item);
    }
}
