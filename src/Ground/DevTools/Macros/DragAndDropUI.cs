namespace Fernhallow;

/// <summary>A panel that can be pulled anywhere on its canvas. Touches on it are never recorded.</summary>
public sealed class DragAndDropUI : Component, IDragged
{
    private Vector2 _held;

    void IDragged.OnDragBegan(Pointer pointer) => _held = Owner.Position - Under(pointer);

    void IDragged.OnDragged(Pointer pointer)
    {
        var (own, room) = (Owner.Transform.Bounds, Owner.Parent!.Transform.Bounds);
        var to = Vector2.Clamp(Under(pointer) + _held, room.Min - own.Min, Vector2.Max(room.Min - own.Min, room.Max - own.Max));
        Owner.Position = to;
    }

    private Vector2 Under(Pointer pointer) => Owner.Parent!.Transform.FromScreen(pointer.Position);
}
