namespace Fernhallow;

/// <summary>Base class for a tab that selects a figure in the wardrobe.</summary>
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

    /// <summary>Objects that become active when the player selects another tab. They are hidden while this tab is selected.</summary>
    public IReadOnlyList<SceneObject> objectsToActivate { get; init; } = [];

    /// <summary>
    /// Objects that become inactive when the player selects another tab. They are visible only while this tab is selected.
    /// </summary>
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
        foreach (var sceneObject in objectsToActivate) sceneObject.Active = !isSelected;
        foreach (var sceneObject in objectsToDeactivate) sceneObject.Active = isSelected;
        button.Owner.Transform.Scale = isSelected ? selectedScale : deselectedScale;
    }
}
