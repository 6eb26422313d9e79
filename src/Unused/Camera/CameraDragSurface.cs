namespace Fernhallow;

/// <summary>Surface over a story scene that turns drags into movements of the camera. Taps are passed on to the object behind it.</summary>
public sealed class CameraDragSurface : Component, IPressed, IReleased, IClicked, IDragged
{
    private SceneObject? objectBehindDuringDown;
    private TapArea? _areaBehind;

    public CameraDrag Camera { get; set; } = null!;

    public void OnPressed(Pointer pointer)
    {
        var hits = EventSystem.HitsAt(pointer.Position);
        objectBehindDuringDown = hits.Count > 1 ? hits[1] : null;
        _areaBehind = hits.Count > 1 ? null : TapArea.At(pointer.Position);
        if (objectBehindDuringDown != null)
            EventSystem.Send<IPressed>(objectBehindDuringDown, static (part, p) => part.OnPressed(p), pointer);
    }

    public void OnReleased(Pointer pointer)
    {
        if (objectBehindDuringDown.Alive())
            EventSystem.Send<IReleased>(objectBehindDuringDown, static (part, p) => part.OnReleased(p), pointer);
    }

    public void OnClicked(Pointer pointer)
    {
        if (objectBehindDuringDown.Alive())
            EventSystem.Send<IClicked>(objectBehindDuringDown, static (part, p) => part.OnClicked(p), pointer);
        else _areaBehind.OrNull()?.Tap(pointer);
    }

    public void OnDragBegan(Pointer pointer)
    {
        OnReleased(pointer); // otherwise the object behind the surface would stay pressed
        (objectBehindDuringDown, _areaBehind) = (null, null);
        Camera.BeginDrag();
    }

    public void OnDragged(Pointer pointer) => Camera.Drag(pointer.Delta);

    public void OnDragEnded(Pointer pointer) => Camera.EndDrag();
}
