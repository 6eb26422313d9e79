namespace Fernhallow;

/// <summary>
/// Builds the tray with all stickers, beside the frame of the photo mode. A tap adds a sticker to the photo or removes it. The player can
/// also drag stickers into the photo.
/// </summary>
internal static class StickerTray
{
    private const string Folder = "Stickers";
    private const float Size = 150;

    internal static IReadOnlyList<StickerData> All => Resources.LoadAll<StickerData>(Folder);

    /// <param name="frame">The area that will be in the photo.</param>
    internal static SceneObject Compose(SceneObject frame)
    {
        var tray = Ui.Container("Stickers", RectLayout.At(0, 0.5f, 120, 760, 105, 0));
        foreach (var (i, data) in All.Index())
        {
            var button = Ui.IconButton(data.stickerSprite!.Name, null, RectLayout.At(0.5f, 1, 108, 108, 0, -i * 126));
            var sticker = new PhotoSticker { Data = data, TrayImage = button.Get<Image>()! };
            button.Button().Clicked += sticker.Toggle;
            button.Components.Add(new StickerOnTray(sticker));
            tray.Children.Add(button);
            frame.Children.Add(new SceneObject(data.stickerName)
            {
                Active = false,
                Rect = RectLayout.Center(Size, Size, (i % 3 - 1) * 400, (i / 3) switch { 0 => 250, 1 => -250, _ => 0 }),
                Components = { new Image { Tint = Color.Clear }, sticker },
            });
        }
        return tray;
    }
}
