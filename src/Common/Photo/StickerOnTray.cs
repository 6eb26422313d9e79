namespace Fernhallow;

/// <summary>A sticker in its row, from where it can be dragged onto the picture.</summary>
internal sealed class StickerOnTray(PhotoSticker sticker) : Component, IDragged
{
    public void OnDragBegan(Pointer pointer) => sticker.BeginDrag(pointer);

    public void OnDragged(Pointer pointer) => sticker.OnDragged(pointer);

    public void OnDragEnded(Pointer pointer) { }
}
