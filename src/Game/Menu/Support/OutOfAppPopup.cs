namespace Fernhallow;

/// <summary>The same notice as a panel that is only hidden and shown again.</summary>
public sealed class OutOfAppPopup : Component
{
    private Action? callback;

    public required SceneObject panel { get; init; }

    public void Show(Action? callback)
    {
        this.callback = callback;
        if (Owner.Parent is { } parent) Owner.SiblingIndex = parent.Children.Count - 1; // before all others
        panel.Active = true;
    }

    public void Accept()
    {
        callback?.Invoke();
        panel.Active = false;
    }

    public void Cancel() => panel.Active = false;
}
