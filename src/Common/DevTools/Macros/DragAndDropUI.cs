namespace Fernhallow;

/// <summary>A panel that can be dragged anywhere on its canvas. The macro recorder ignores touches on such panels.</summary>
public sealed class DragAndDropUI : Component, IDragged
{
    private Vector2 _grabOffset;

    void IDragged.OnDragBegan(Pointer pointer) => _grabOffset = Owner.Position - PositionInParent(pointer);

    void IDragged.OnDragged(Pointer pointer)
    {
        var (own, room) = (Owner.Transform.Bounds, Owner.Parent!.Transform.Bounds);
        var to = Vector2.Clamp(PositionInParent(pointer) + _grabOffset, room.Min - own.Min,
            Vector2.Max(room.Min - own.Min, room.Max - own.Max));
        Owner.Position = to;
    }

    private Vector2 PositionInParent(Pointer pointer) => Owner.Parent!.Transform.FromScreen(pointer.Position);
}
