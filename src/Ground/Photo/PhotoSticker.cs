namespace Fernhallow;

/// <summary>
/// The place of a sticker on the picture that will be taken; a finger moves it about. The sticker itself hangs before the lens: windows
/// are on no picture.
/// </summary>
internal sealed class PhotoSticker : Component, IDragged
{
    private SceneObject? _shown;
    private Vector2 _grip;

    public required StickerData Data { get; init; }

    /// <summary>Its picture on the tray, which is pale while the sticker is gone from there.</summary>
    public required Image OnTray { get; init; }

    private Transform Place => Owner.Transform;

    /// <summary>Sticks it on, or takes it off again.</summary>
    public void Toggle()
    {
        var isStuck = _shown.Alive();
        if (isStuck) _shown!.Destroy();
        else _shown = Hang(Camera.Main!);
        OnTray.Tint = isStuck ? Color.White : Color.White.Fade(0.4f);
        Owner.Active = !isStuck;
    }

    /// <summary>It hangs on the finger that takes it out of its row.</summary>
    public void Take(Pointer pointer)
    {
        if (!_shown.Alive()) Toggle();
        _grip = Vector2.Zero;
        OnDragged(pointer);
    }

    public void OnDragBegan(Pointer pointer) => _grip = Place.WorldPosition - pointer.PressPosition;

    public void OnDragged(Pointer pointer)
    {
        var frame = Owner.Parent!.Transform;
        Place.WorldPosition = Vector2.Clamp(pointer.Position + _grip, frame.ToWorld(frame.Bounds.Min), frame.ToWorld(frame.Bounds.Max));
    }

    public void OnDragEnded(Pointer pointer) { }

    protected override void OnCreated() =>
        Listen(() => ScreenshotUI.OnScreenshotEvent += OnCamera, () => ScreenshotUI.OnScreenshotEvent -= OnCamera);

    protected override void OnLateFrame()
    {
        if (!_shown.Alive() || Camera.Main is not { } camera) return;
        var drawing = Data.stickerSprite!;
        var width = Place.Bounds.Width * Place.WorldScale.X / camera.PixelsPerUnit;
        _shown.Transform.WorldPosition = camera.ToWorld(Place.WorldPosition);
        _shown.Transform.Scale = new Vector2(width * drawing.PixelsPerUnit / drawing.Size.X);
    }

    private void OnCamera(bool isOut)
    {
        if (!isOut && _shown.Alive()) Toggle();
    }

    private SceneObject Hang(Camera camera)
    {
        var sprite = new SpriteRenderer { SortingLayer = SceneryLayers.Glow, Order = 1000, Lit = false };
        var sticker = new SceneObject("Sticker") { Components = { sprite } };
        sticker.Components.Add(new StickerPropertyController { stickerData = Data, spriteRenderers = [sprite], materialObject = sticker });
        camera.Owner.Children.Add(sticker);
        return sticker;
    }
}
