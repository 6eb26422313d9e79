namespace Fernhallow;

/// <summary>Entry of an inventory from which the player drags an object onto the tile map.</summary>
public abstract class Tilemap2D_InventoryItem : Component
{
    /// <summary>Picture that follows the finger.</summary>
    public Group? _draggableCanvasGroup { get; set; }

    public bool IsDiscovered { get; set; }

    public int ItemCount { get; set; }

    public abstract void Init(Tilemap2D_GO_Data data);

    public abstract void UpdateItem();

    public void SetDraggableVisible(bool visible) => _draggableCanvasGroup?.Opacity = visible ? 1 : 0;
}
