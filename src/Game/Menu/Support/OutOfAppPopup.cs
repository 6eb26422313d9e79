namespace Fernhallow;

/// <summary>Panel with the same warning as <see cref="OutAppMessage"/>. The panel is hidden and shown again, and never destroyed.</summary>
public sealed class OutOfAppPopup : Component
{
    private Action? callback;

    public required SceneObject panel { get; init; }

    public void Show(Action? callback)
    {
        this.callback = callback;
        if (Owner.Parent is { } parent) Owner.SiblingIndex = parent.Children.Count - 1; // in front of all other popups
        panel.Active = true;
    }

    public void Accept()
    {
        callback?.Invoke();
        panel.Active = false;
    }

    public void Cancel() => panel.Active = false;
}
