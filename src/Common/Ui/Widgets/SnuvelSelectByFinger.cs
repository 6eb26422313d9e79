namespace Fernhallow;

/// <summary>Selects what lies under a finger in the world. When it is switched off it lets go of what it selected.</summary>
public sealed class SnuvelSelectByFinger : Component
{
    /// <summary>Which things it is for.</summary>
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
