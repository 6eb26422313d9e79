namespace Fernhallow.Tests;

public sealed class PhotoTests() : SettledVillage(3)
{
    private static ScreenshotPreviewUI Preview => (ScreenshotPreviewUI)Menu.GetWindowByID(WindowIDs.SHARE_PREVIEW_WINDOW_ID)!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_picture_shows_the_village_and_nothing_else(bool isFull)
    {
        var modes = new List<string>();
        ScreenshotUI.OnScreenshotEvent += on => modes.Add(on ? "on" : "off");
        ScreenshotUI.OnScreenshotTaken += () => modes.Add("taken");
        CurrencyManager.Instance.AddCoins(100);
        var camera = Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID);
        Game.Run(1);
        Save("camera");
        Time.Scale = 0; // nobody blinks
        var frame = camera._PictureArea.Transform.Bounds.Size * (Screen.Width / camera.myCanvasRect.Transform.Bounds.Width);
        if (isFull) camera.TakeFullScreenshot();
        else camera.TakeFrameScreenshot();
        for (var i = 0; i < 5; i++) Game.Step();
        Time.Scale = 1;
        var picture = Preview._ScreenshotSprite!;
        Assert.Equal(isFull ? Screen.Size : new Vector2(MathF.Truncate(frame.X), MathF.Truncate(frame.Y)),
            new Vector2(picture.Width, picture.Height));
        Assert.Equal(["on", "taken"], modes.Where(static m => m != "off")); // hidden for the picture, it ends before
        Game.Run(1);
        Save(isFull ? "whole" : "print");
        Menu.GoBack();
        Game.Run(1);
        Assert.True(InGameUIController.Instance.IsEnable());
    }

    [Fact]
    public void The_whole_screen_a_part_of_it_and_the_village_alone_can_be_shared()
    {
        var share = new ShareManager();
        Game.Spawn(new SceneObject("services") { Components = { share, new ScreenTaker() } });
        foreach (var canvas in (SceneObject[])[ShareSheet.Compose(), FlashEffect.Compose()]) Game.Spawn(canvas);
        Game.Run(3); // until the curtain is open
        var (sheet, main) = (Scenes.The<ShareSheet>()!, Camera.Main);
        foreach (var (take, size) in (ReadOnlySpan<(Action, Vector2)>)[(share.TakeFullScreenshoot, Screen.Size),
            (share.TakeRectTransformScreenshoot, new Vector2(1000)), (share.TakeSecondCameraScreenshoot, Screen.Size)])
        {
            take();
            Game.RunUntil(() =>
            {
                Game.TakeScreenshot().Dispose(); // only what is looked at is drawn
                return sheet.IsOpen;
            });
            var picture = sheet.Print.Photo.Texture!;
            Save(take.Method.Name);
            Assert.Equal(size, new Vector2(picture.Width, picture.Height));
            Assert.EndsWith("#Fernhallow", sheet.Message.Text);
            sheet.Close();
            Game.Run(0.2f);
            Assert.Equal((main, true), (Camera.Main, main!.Enabled));
        }
    }

    [Fact]
    public void Coins_that_fly_by_are_on_no_picture_also_at_night_on_a_dense_display()
    {
        Screen.SetSize(1920, 1080, 1.5f);
        Game.Clock.JumpTo("2026-05-01 23:30");
        Game.Run(14);
        Rewards.Give(Reward.Coins(100), Building("vado.tree").Owner);
        Game.Run(0.5f);
        Time.Scale = 0; // they hang in the air
        Save("coins");
        var coins = Scenes.FindAll<ParticleUI>().ToArray();
        Assert.NotEmpty(coins);
        using var with = Take();
        foreach (var coin in coins) coin.Owner.Active = false;
        using var without = Take();
        Time.Scale = 1;
        var different = with.Pixels.Zip(without.Pixels, static (a, b) => Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green))
            .Count(static d => d > 60);
        Assert.InRange(different, 0, 100);

        SkiaSharp.SKBitmap Take()
        {
            // What rests is copied from then on, and its edges lie a fraction of a pixel beside those that were drawn.
            for (var i = 0; i < 4; i++) Game.TakeScreenshot().Dispose();
            Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID).TakeFullScreenshot();
            for (var i = 0; i < 5; i++) Game.Step();
            var picture = SkiaSharp.SKBitmap.Decode(Preview._ScreenshotSprite!.ToPng());
            Menu.GoBack();
            Game.Run(1);
            return picture;
        }
    }

    [Fact]
    public void A_sticker_lies_on_the_picture_where_the_finger_left_it_and_goes_with_the_camera()
    {
        var camera = Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID);
        Game.Run(1);
        var star = camera._PictureArea.Child("Star")!;
        var place = StickerTray.All.Index().Single(static s => s.Item.stickerID == "star").Index;
        var button = camera._ButtonsContainer.Child("Stickers")!.Children[place].Get<Button>()!;
        button.Click();
        button.Click();
        Assert.Null(Sticker());
        button.Click();
        Game.Run(0.1f);
        var goal = Screen.Size * 0.4f;
        Touches.Touch(0, TouchPhase.Pressed, star.Transform.WorldPosition);
        Touches.Touch(0, TouchPhase.Moved, goal);
        Touches.Touch(0, TouchPhase.Released, goal);
        Game.Run(0.1f);
        var shown = Sticker()!;
        Assert.True(Vector2.Distance(goal, Camera.Main!.ToScreen(shown.Transform.WorldPosition)) < 2);

        button.Click(); // off again, and dragged out of its row
        var (row, corner) = (button.Owner.Transform, Screen.Size * 0.6f);
        Touches.Touch(0, TouchPhase.Pressed, row.ToScreen(row.Bounds.Center));
        Touches.Touch(0, TouchPhase.Moved, goal);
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
    public void It_can_be_kept_and_shown_around_and_no_disk_fault_is_told_as_success()
    {
        var share = new ShareManager();
        Game.Spawn(new SceneObject("services") { Components = { new Zelt { share = share }, share } });
        Game.Spawn(ShareSheet.Compose());
        var closed = 0;
        ScreenshotPreviewUI.OnScreenshotPreviewClosed += () => closed++;
        Show<ScreenshotUI>(WindowIDs.SCREENSHOT_WINDOW_ID).TakeFrameScreenshot();
        Game.Run(1.5f);
        File.WriteAllText(App.PicturesFolder, "in the way");
        Preview.SaveScreenshot();
        Assert.Equal(Localization.Get("Share_NotSaved"), Preview._PreviewImage.Caption.Text);
        File.Delete(App.PicturesFolder);
        Directory.CreateDirectory(App.PicturesFolder);
        var own = Path.Combine(App.PicturesFolder, "Holiday.png.new");
        foreach (var file in (string[])[own, Path.Combine(App.PicturesFolder, "Fernhallow 2026-01-02 10.00.00.png.new")])
            File.WriteAllText(file, "half");
        Preview.SaveScreenshot();
        Preview.SaveScreenshot();
        Assert.Equal("Saved! It has a folder of its own.", Preview._PreviewImage.Caption.Text); // the player has none for pictures
        Assert.True(File.Exists(own)); // only halves of the game's own are thrown away
        File.Delete(own);
        var kept = Directory.GetFiles(App.PicturesFolder);
        Assert.Equal(2, kept.Length); // the second one takes no other's place
        Assert.Equal(Preview._ScreenshotSprite!.Width, Texture.FromPng(File.ReadAllBytes(kept[0]))!.Width);

        Preview.ShareScreenshot();
        Game.Run(1);
        Assert.Equal(2, closed);
        var sheet = Scenes.The<ShareSheet>()!;
        Assert.True(sheet.IsOpen);
        sheet.CopyText();
        Assert.Equal("I love Fernhallow!", App.Clipboard);
        var laid = Path.Combine(App.PersistentFolder, "temporary", "Image.png"); // no folder that all users share
        Assert.True(SpinWait.SpinUntil(() => File.Exists(laid), TimeSpan.FromSeconds(20))); // written beside the game
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(laid));
        App.Clipboard = "";
        sheet.Save();
        Save("sheet");
        Assert.Equal(3, Directory.GetFiles(App.PicturesFolder).Length);
        Keys.Down(Key.Escape);
        Game.Run(0.2f);
        Assert.False(sheet.IsOpen);
    }

    [Theory]
    [InlineData(300.5f, 300)]
    [InlineData(301.5f, 302)]
    public void Halves_of_a_pixel_go_to_the_even_neighbour(float width, float expected) =>
        Assert.Equal(expected, ScreenTaker.RoundToPixels(new RectF(new Vector2(10, 10), new Vector2(10 + width, 50))).Width);

    private void Save(string name)
    {
        Game.SaveScreenshot($"photo-{name}");
    }
}
