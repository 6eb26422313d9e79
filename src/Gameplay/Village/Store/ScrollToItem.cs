namespace Fernhallow;

/// <summary>Scrolls a list to one of its things.</summary>
public sealed class ScrollToItem : Component
{
    public required ScrollView ScrollRect { get; init; }

    public void ScrollToBuilding(SceneObject item)
    {
        Layouts.UpdateNow(ScrollRect.Owner);
        ScrollRect.ScrollIntoView(item);
    }
}
