namespace Fernhallow;

/// <summary>Selects the object under a finger in the world. When this component is disabled, the selection ends.</summary>
public sealed class SnuvelSelectByFinger : Component
{
    /// <summary>Whether an object can be selected.</summary>
    public Predicate<SceneObject> CanSelect { get; init; } = static _ => true;

    public event Action<SnuvelSelectByFinger, Finger>? OnSelectedFinger;

    public event Action? OnNothingSelected;

    public SceneObject? Selected { get; private set; }

    public void SelectScreenPosition(Finger finger)
    {
        if (TapArea.At(finger.Position) is not { } area || !CanSelect(area.Owner))
        {
            DeselectAll();
            OnNothingSelected.Raise();
            return;
        }
        EventSystem.Selected = Selected = area.Owner;
        OnSelectedFinger.Raise(this, finger);
    }

    public void DeselectAll()
    {
        if (Selected != null && EventSystem.Selected == Selected) EventSystem.Selected = null;
        Selected = null;
    }

    protected override void OnDisabled() => DeselectAll();
}
