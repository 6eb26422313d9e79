namespace Fernhallow;

/// <summary>Somebody whom the wardrobe can dress, as a tab.</summary>
public abstract class Tab : Component
{
    [Flags]
    public enum TabType
    {
        None = 0,
        Avatar = 1,
        Characters = 2,
    }

    public enum TabState
    {
        Selected,
        Deselected,
        Inactive,
    }

    public TabType type { get; init; }

    /// <summary>Seen while the tab is not selected.</summary>
    public IReadOnlyList<SceneObject> objectsToActivate { get; init; } = [];

    /// <summary>Seen while it is.</summary>
    public IReadOnlyList<SceneObject> objectsToDeactivate { get; init; } = [];
    public required Button button { get; init; }
    public Vector2 selectedScale { get; init; } = new(1.08f);
    public Vector2 deselectedScale { get; init; } = Vector2.One;
    public TabState state { get; private set; } = TabState.Deselected;

    public virtual void SendButtonPressedEvent() { }

    public void SetState(TabState newState)
    {
        state = newState;
        UpdateState();
    }

    public void UpdateState()
    {
        if (state == TabState.Inactive) return;
        var isSelected = state == TabState.Selected;
        foreach (var thing in objectsToActivate) thing.Active = !isSelected;
        foreach (var thing in objectsToDeactivate) thing.Active = isSelected;
        button.Owner.Transform.Scale = isSelected ? selectedScale : deselectedScale;
    }
}
