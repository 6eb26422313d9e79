namespace Fernhallow;

/// <summary>
/// The place of a sticker in the frame of the photo mode. The player can drag it. The visible sticker is a sprite in front of the camera,
/// because the UI is not part of a photo.
/// </summary>
internal sealed class PhotoSticker : Component, IDragged
{
    private SceneObject? _sticker;
    private Vector2 _grabOffset;

    public required StickerData Data { get; init; }

    /// <summary>The sticker's image on the tray. It is faded while the sticker is in use.</summary>
    public required Image TrayImage { get; init; }

    private Transform Place => Owner.Transform;

    /// <summary>Adds the sticker to the photo, or removes it.</summary>
    public void Toggle()
    {
        var isStuck = _sticker.Alive();
        if (isStuck) _sticker!.Destroy();
        else _sticker = CreateSticker(Camera.Main!);
        TrayImage.Tint = isStuck ? Color.White : Color.White.Fade(0.4f);
        Owner.Active = !isStuck;
    }

    /// <summary>Starts a drag from the tray. The sticker is added to the photo, with its centre under the pointer.</summary>
    public void BeginDrag(Pointer pointer)
    {
        if (!_sticker.Alive()) Toggle();
        _grabOffset = Vector2.Zero;
        OnDragged(pointer);
    }

    public void OnDragBegan(Pointer pointer) => _grabOffset = Place.WorldPosition - pointer.PressPosition;

    public void OnDragged(Pointer pointer)
    {
        var frame = Owner.Parent!.Transform;
        Place.WorldPosition =
            Vector2.Clamp(pointer.Position + _grabOffset, frame.ToWorld(frame.Bounds.Min), frame.ToWorld(frame.Bounds.Max));
    }

    public void OnDragEnded(Pointer pointer) { }

    protected override void OnCreated() =>
        Listen(() => ScreenshotUI.OnScreenshotEvent += OnPhotoMode, () => ScreenshotUI.OnScreenshotEvent -= OnPhotoMode);

    protected override void OnLateFrame()
    {
        if (!_sticker.Alive() || Camera.Main is not { } camera) return;
        var drawing = Data.stickerSprite!;
        var width = Place.Bounds.Width * Place.WorldScale.X / camera.PixelsPerUnit;
        _sticker.Transform.WorldPosition = camera.ToWorld(Place.WorldPosition);
        _sticker.Transform.Scale = new Vector2(width * drawing.PixelsPerUnit / drawing.Size.X);
    }

    private void OnPhotoMode(bool isOut)
    {
        if (!isOut && _sticker.Alive()) Toggle();
    }

    private SceneObject CreateSticker(Camera camera)
    {
        var sprite = new SpriteRenderer { SortingLayer = SceneryLayers.Overhead, Order = 1000, Lit = false };
        var sticker = new SceneObject("Sticker") { Components = { sprite } };
        sticker.Components.Add(new StickerPropertyController { stickerData = Data, spriteRenderers = [sprite], materialObject = sticker });
        camera.Owner.Children.Add(sticker);
        return sticker;
    }
}
