namespace Fernhallow;

/// <summary>A sticker on the tray. The player can drag it into the photo.</summary>
internal sealed class StickerOnTray(PhotoSticker sticker) : Component, IDragged
{
    public void OnDragBegan(Pointer pointer) => sticker.BeginDrag(pointer);

    public void OnDragged(Pointer pointer) => sticker.OnDragged(pointer);

    public void OnDragEnded(Pointer pointer) { }
}
