/*
 * Takes photos in a settled village and follows them from the camera window to the preview, the
 * share sheet and the files on the disk. Most checks compare sizes or pixels, so the tests stop
 * the time or step single frames where movement would disturb the result. ScreenshotUI takes the
 * photo, Preview holds it afterwards, and ShareManager with ShareSheet passes it on. The tests
 * that share a photo first spawn these services themselves. Save also stores screenshots under
 * names that begin with "photo-".
 */
namespace Fernhallow.Tests;

public sealed class PhotoTests() : SettledVillage(3)
{
    private static ScreenshotPreviewUI Preview => (ScreenshotPreviewUI)Menu.GetWindowByID(WindowIDs.SHARE_PREVIEW_WINDOW_ID)!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_photo_has_the_size_of_the_screen_or_of_the_frame(bool isFull)
    {
        var events = new List<string>();
        ScreenshotUI.OnScreenshotEvent += on => events.Add(on ? "on" : "off");
        ScreenshotUI.OnScreenshotTaken += () => events.Add("taken");
        CurrencyManager.Instance.AddCoins(100);
        var camera = Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID);
        Game.Run(1);
        Save("camera");
        Time.Scale = 0; // stops all animations
        // Converts the size of the frame from canvas units to pixels. On a canvas 960 units wide
        // and a screen of 1920 pixels the factor is 2, so a frame 300 units wide gives a photo of
        // 600 pixels.
        var frame = camera._PictureArea.Transform.Bounds.Size * (Screen.Width / camera.myCanvasRect.Transform.Bounds.Width);
        if (isFull) camera.TakeFullScreenshot();
        else camera.TakeFrameScreenshot();
        for (var i = 0; i < 5; i++) Game.Step();
        Time.Scale = 1;
        var photo = Preview._ScreenshotSprite!;
        // The photo of the frame has whole pixels and fractions are cut off: 412.7 by 300.2
        // becomes 412 by 300.
        Assert.Equal(isFull ? Screen.Size : new Vector2(MathF.Truncate(frame.X), MathF.Truncate(frame.Y)),
            new Vector2(photo.Width, photo.Height));
        // leaves out the event "off", because the camera window is also hidden while the photo is taken
        Assert.Equal(["on", "taken"], events.Where(static m => m != "off"));
        Game.Run(1);
        Save(isFull ? "whole" : "print");
        Menu.GoBack();
        Game.Run(1);
        Assert.True(InGameUIController.Instance.IsEnable());
    }

    [Fact]
    public void The_player_can_share_the_whole_screen_or_a_part_of_it_or_only_the_village()
    {
        var share = new ShareManager();
        Game.Spawn(new SceneObject("services") { Components = { share, new ScreenTaker() } });
        foreach (var canvas in (SceneObject[])[ShareSheet.Compose(), FlashEffect.Compose()]) Game.Spawn(canvas);
        Game.Run(3); // waits until the opening transition has ended
        // Remembers the main camera, because each way of taking a photo must leave the same camera
        // in charge and enabled.
        var (sheet, main) = (Scenes.The<ShareSheet>()!, Camera.Main);
        foreach (var (take, size) in (ReadOnlySpan<(Action, Vector2)>)[(share.TakeFullScreenshoot, Screen.Size),
            (share.TakeRectTransformScreenshoot, new Vector2(1000)), (share.TakeSecondCameraScreenshoot, Screen.Size)])
        {
            take();
            Game.RunUntil(() =>
            {
                Game.TakeScreenshot().Dispose(); // in tests, a frame is only drawn for a screenshot
                return sheet.IsOpen;
            });
            var photo = sheet.Print.Photo.Texture!;
            Save(take.Method.Name);
            Assert.Equal(size, new Vector2(photo.Width, photo.Height));
            Assert.EndsWith("#Fernhallow", sheet.Message.Text);
            // The next round waits for an open sheet. If this one stayed open, the wait would end
            // at once and the old photo would be measured.
            sheet.Close();
            Game.Run(0.2f);
            Assert.Equal((main, true), (Camera.Main, main!.Enabled));
        }
    }

    [Fact]
    public void A_photo_does_not_show_flying_coins()
    {
        Screen.SetSize(1920, 1080, 1.5f);
        Game.Clock.JumpTo("2026-05-01 23:30");
        Game.Run(14);
        Rewards.Give(Reward.Coins(100), Building("vado.tree").Owner);
        Game.Run(0.5f);
        Time.Scale = 0; // the coins stop in mid-air
        Save("coins");
        var coins = Scenes.FindAll<ParticleUI>().ToArray();
        // Without coins in the air, both photos would be equal and the test would prove nothing.
        Assert.NotEmpty(coins);
        using var with = TakePhoto();
        // Hiding the coins by hand gives a second photo that can't contain them, as the reference
        // for the first.
        foreach (var coin in coins) coin.Owner.Active = false;
        using var without = TakePhoto();
        Time.Scale = 1;
        // Compares the photos pixel by pixel by adding the differences in red and green. A pixel
        // of 200 and 180 against one of 170 and 140 gives 30 + 40 = 70, which is above 60 and
        // counts. Up to 100 such pixels are tolerated.
        var different = with.Pixels.Zip(without.Pixels, static (a, b) => Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green))
            .Count(static d => d > 60);
        Assert.InRange(different, 0, 100);

        SkiaSharp.SKBitmap TakePhoto()
        {
            // Objects that don't move are drawn from a cache after some frames, which shifts their edges by a fraction of a pixel. After
            // these frames, both photos use the cache.
            for (var i = 0; i < 12; i++) Game.TakeScreenshot().Dispose();
            Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID).TakeFullScreenshot();
            for (var i = 0; i < 5; i++) Game.Step();
            // Decodes a copy of its own before the preview is closed. The caller owns the bitmap
            // and disposes of it.
            var photo = SkiaSharp.SKBitmap.Decode(Preview._ScreenshotSprite!.ToPng());
            Menu.GoBack();
            Game.Run(1);
            return photo;
        }
    }

    [Fact]
    public void A_sticker_stays_where_it_was_dragged_and_disappears_with_the_camera()
    {
        var camera = Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID);
        Game.Run(1);
        var star = camera._PictureArea.Child("Star")!;
        // The buttons stand in the same order as the list of the tray, so the index in one finds
        // the child in the other. Single fails unless exactly one sticker is called "star".
        var trayIndex = StickerTray.All.Index().Single(static s => s.Item.stickerID == "star").Index;
        var button = camera._ButtonsContainer.Child("Stickers")!.Children[trayIndex].Get<Button>()!;
        // The button switches the sticker on and off, so two clicks leave none behind and the
        // third one shows it.
        button.Click();
        button.Click();
        Assert.Null(Sticker());
        button.Click();
        Game.Run(0.1f);
        var target = Screen.Size * 0.4f;
        Touches.Touch(0, TouchPhase.Pressed, star.Transform.WorldPosition);
        Touches.Touch(0, TouchPhase.Moved, target);
        Touches.Touch(0, TouchPhase.Released, target);
        Game.Run(0.1f);
        var shown = Sticker()!;
        // The sticker lives in the world and the finger on the screen, so its position is
        // converted back to pixels, with a tolerance of two.
        Assert.True(Vector2.Distance(target, Camera.Main!.ToScreen(shown.Transform.WorldPosition)) < 2);

        button.Click(); // removes the sticker, so that it can be dragged out of the tray next
        // This drag begins on the button in the tray and moves twice. The sticker has to end at
        // the second point, at 60 percent of the screen, and not where it first appeared.
        var (row, corner) = (button.Owner.Transform, Screen.Size * 0.6f);
        Touches.Touch(0, TouchPhase.Pressed, row.ToScreen(row.Bounds.Center));
        Touches.Touch(0, TouchPhase.Moved, target);
        Touches.Touch(0, TouchPhase.Moved, corner);
        Touches.Touch(0, TouchPhase.Released, corner);
        Game.Run(0.1f);
        Assert.True(Vector2.Distance(corner, Camera.Main!.ToScreen(Sticker()!.Transform.WorldPosition)) < 2);
        camera.TakeFrameScreenshot();
        Game.Run(0.5f);
        Save("sticker");
        Assert.Null(Sticker());

        static SceneObject? Sticker() => Scenes.Find<StickerPropertyController>()?.Owner;
    }

    [Fact]
    public void A_photo_can_be_saved_and_shared_and_a_failed_save_is_reported()
    {
        var share = new ShareManager();
        Game.Spawn(new SceneObject("services") { Components = { new Zelt { share = share }, share } });
        Game.Spawn(ShareSheet.Compose());
        var closed = 0;
        ScreenshotPreviewUI.OnScreenshotPreviewClosed += () => closed++;
        Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID).TakeFrameScreenshot();
        Game.Run(1.5f);
        // A file with the name of the folder makes saving fail, because no picture can be written
        // below it.
        File.WriteAllText(App.PicturesFolder, "in the way");
        Preview.SaveScreenshot();
        Assert.Equal(Localization.Get("Share_NotSaved"), Preview._PreviewImage.Caption.Text);
        File.Delete(App.PicturesFolder);
        Directory.CreateDirectory(App.PicturesFolder);
        // Two unfinished files lie in the folder: one is named like a photo of the game, the other
        // belongs to someone else.
        var foreignFile = Path.Combine(App.PicturesFolder, "Holiday.png.new");
        foreach (var file in (string[])[foreignFile, Path.Combine(App.PicturesFolder, "Fernhallow 2026-01-02 10.00.00.png.new")])
            File.WriteAllText(file, "half");
        Preview.SaveScreenshot();
        Preview.SaveScreenshot();
        // the system has no folder for pictures, so the game saves the photo in a folder of its own
        Assert.Equal("Saved! It has a folder of its own.", Preview._PreviewImage.Caption.Text);
        Assert.True(File.Exists(foreignFile)); // only unfinished files of the game itself are deleted
        File.Delete(foreignFile);
        var saved = Directory.GetFiles(App.PicturesFolder);
        // The count also shows that the unfinished file of the game is gone, as it would be the
        // third one here.
        Assert.Equal(2, saved.Length); // the second photo doesn't replace the first one
        Assert.Equal(Preview._ScreenshotSprite!.Width, Texture.FromPng(File.ReadAllBytes(saved[0]))!.Width);

        Preview.ShareScreenshot();
        Game.Run(1);
        Assert.Equal(2, closed);
        var sheet = Scenes.The<ShareSheet>()!;
        Assert.True(sheet.IsOpen);
        sheet.CopyText();
        Assert.Equal("I love Fernhallow!", App.Clipboard);
        // the photo must not lie in a folder that all users of the computer share
        var sharedFile = Path.Combine(App.PersistentFolder, "temporary", "Image.png");
        Assert.True(SpinWait.SpinUntil(() => File.Exists(sharedFile), TimeSpan.FromSeconds(20))); // the file is written in the background
        // Only the owner may read and write the file. .NET throws when asked for this mode on
        // Windows, hence the condition.
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(sharedFile));
        // Emptied so that the copied text doesn't remain for later tests.
        App.Clipboard = "";
        sheet.Save();
        Save("sheet");
        // The two photos from the preview and the one that the sheet has just saved.
        Assert.Equal(3, Directory.GetFiles(App.PicturesFolder).Length);
        Keys.Down(Key.Escape);
        Game.Run(0.2f);
        Assert.False(sheet.IsOpen);
    }

    /// <summary>
    /// A plain rounding up of halves would give 301 for 300.5. Both cases are needed, because 301.5
    /// becomes 302 under either rule.
    /// </summary>
    [Theory]
    [InlineData(300.5f, 300)]
    [InlineData(301.5f, 302)]
    public void Half_pixels_are_rounded_to_the_nearest_even_number(float width, float expected) =>
        Assert.Equal(expected, ScreenTaker.RoundToPixels(new RectF(new Vector2(10, 10), new Vector2(10 + width, 50))).Width);

    private void Save(string name)
    {
        Game.SaveScreenshot($"photo-{name}");
    }
}
