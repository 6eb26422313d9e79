/*
 * Holds one picture at a time, from Open until Close. Open makes the copy and resets the state,
 * Save and CopyText can change the result to Shared, and Close releases the copy and reports the
 * result to the callback. The component sits on the canvas and only switches its child Sheet on
 * and off, whose Active flag also tells whether the window is open.
 */
namespace Fernhallow;

/// <summary>
/// Window for sharing a picture. The player can save the picture, and copy the text to paste it elsewhere. The window uses a copy of the
/// picture, because the caller may release the original.
/// </summary>
public sealed class ShareSheet : Component
{
    private Action<ShareResult>? _answered;
    private Texture? _picture;
    /// <summary>
    /// Path of the saved picture, or null while it isn't saved. It decides which of the two buttons
    /// is visible.
    /// </summary>
    private string? _file;
    private ShareResult _result;

    public required SceneObject Sheet { get; init; }
    public required PhotoPrint Print { get; init; }
    public required Label Message { get; init; }
    public required Label Status { get; init; }
    public required SceneObject SaveButton { get; init; }

    /// <summary>Replaces <see cref="SaveButton"/> when the picture has been saved.</summary>
    public required SceneObject FolderButton { get; init; }

    public bool IsOpen => Sheet.Active;

    public void Open(string message, Texture picture, Action<ShareResult>? answered)
    {
        // Closes a sheet that is still open, so that its copy is released and its callback is
        // answered before the fields are overwritten.
        Close();
        // Without a copy, the window stays closed and the caller gets Cancelled at once.
        if (picture.Copy() is not { } copy)
        {
            answered?.Invoke(ShareResult.Cancelled);
            return;
        }
        (_picture, _answered, _file, _result) = (copy, answered, null, ShareResult.Cancelled);
        Print.Show(copy);
        Print.Caption.Text = Localization.Get("Photo_Album");
        Message.Text = message;
        ShowMessage("");
        Sheet.Active = true;
    }

    public void Close()
    {
        if (!IsOpen) return;
        Sheet.Active = false;
        _picture?.Release();
        // The callback is taken out of its field and called last, so it can open the sheet again
        // without the new picture being cleared here.
        var (answered, result) = (_answered, _result);
        (_picture, _answered) = (null, null);
        answered?.Invoke(result);
    }

    public void Save()
    {
        if (_picture == null) return;
        _file = PhotoAlbum.Save(_picture);
        // A failed save leaves the result as it was: Cancelled, or Shared if the text was copied
        // before.
        if (_file != null) _result = ShareResult.Shared;
        ShowMessage(PhotoAlbum.DescribeResult(_file));
    }

    public void CopyText()
    {
        App.Clipboard = Message.Text;
        _result = ShareResult.Shared;
        ShowMessage(Localization.Get("Share_Copied"));
    }

    internal static SceneObject Compose()
    {
        var print = PhotoPrint.Compose(new Vector2(520, 410), RectLayout.Center(520, 410, -276, -6));
        var message = Ui.Text("", RectLayout.Fill(28, 24, 28, 24), 29);
        var right = new Vector2(290, 0);
        var save = Ui.TextButton(Ui.Key("Share_Save"), null, RectLayout.Center(440, 92, right.X, -60));
        // Has the same place as the save button, because ShowMessage shows only one of them.
        var folder = Ui.TextButton(Ui.Key("Share_Folder"), null, RectLayout.Center(440, 92, right.X, -60)).Hidden();
        var copy = Ui.TextButton(Ui.Key("Share_Copy"), null, RectLayout.Center(440, 92, right.X, -166), ButtonStyle.Secondary);
        var status = Ui.Text("", RectLayout.Center(1000, 44, 0, -256), 27, FontWeight.ExtraBold);
        var sheet = new ShareSheet
        {
            Print = print.Get<PhotoPrint>()!,
            Message = message.Label(),
            Status = status.Label(),
            SaveButton = save,
            FolderButton = folder,
            Sheet = Ui.Container("Sheet", RectLayout.Fill()).Hidden(),
        };
        save.Button().Clicked += sheet.Save;
        folder.Button().Clicked += sheet.OpenFolder;
        copy.Button().Clicked += sheet.CopyText;
        sheet.Sheet.Components.Add(new BackKeyHandler { Pressed = sheet.Close });
        sheet.Sheet.Children.Add(Ui.Window(Ui.Key("Share_Title"), 1200, 640, sheet.Close,
            print, Ui.Inset(RectLayout.Center(440, 200, right.X, 110), message), save, folder, copy, status));
        return Ui.Canvas("Share sheet", 850, sheet.Sheet).With(sheet);
    }

    /// <summary>
    /// Releases the copy if the sheet is destroyed while open; the callback isn't called then.
    /// After Close the field is null, so nothing is released twice.
    /// </summary>
    protected override void OnDestroyed() => _picture?.Release();

    private void OpenFolder()
    {
        if (_file != null) PhotoAlbum.Open(_file);
    }

    /// <summary>
    /// Callers set _file first, because the buttons are switched by it together with the text.
    /// </summary>
    private void ShowMessage(string words)
    {
        Status.Text = words;
        (SaveButton.Active, FolderButton.Active) = (_file == null, _file != null);
    }
}
