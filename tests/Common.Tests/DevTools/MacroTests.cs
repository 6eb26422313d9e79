/*
 * Feeds touches and texts to the recorder and macros to the player, and compares the lines written
 * and the touches played. The constructor adds the macro tools to the scene and subscribes to raw
 * touches and to the player's reports, which fill _touches and _results for the tests. Recording
 * tests go full circle: they record, take the macro's text and play all or part of it.
 */
using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>Macros record touches and typed texts, and play them again.</summary>
public sealed class MacroTests : IDisposable
{
    /// <summary>
    /// The size matters for the expected numbers: a macro recorded at 2000 x 1000 has its tap at
    /// 1000 played at 500.
    /// </summary>
    private readonly HeadlessGame _game = new(width: 1000, height: 500);
    /// <summary>
    /// Holds the X position of each press, which is enough to tell the taps of a macro apart.
    /// </summary>
    private readonly List<string> _touches = [];
    private readonly List<bool> _results = [];

    public MacroTests()
    {
        GameSetup.Register();
        Scenes.Add(ReplaySystemView.Compose());
        _game.Step();
        Touches.RawTouch += (finger, phase) =>
        {
            if (phase == TouchPhase.Pressed) _touches.Add(finger.Position.X.ToString(CultureInfo.InvariantCulture));
        };
        ReadReplayInputs.OnReading += _results.Add;
    }

    private static ReadReplayInputs Player => ReadReplayInputs.Instance!;
    private static WriteReplayInputs Recorder => WriteReplayInputs.Instance!;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The number after While counts repeats, so While 2 plays its lines three times. In the nested
    /// case, the inner loop gives 2 2 2 and the outer lines are not repeated. An unknown command, a
    /// wait without a number, a tap without Y or an empty resolution ends the macro there.
    /// </summary>
    [Theory]
    [InlineData("Tap 1 9\nTap 2 9\n\nTap 3 9", "1 2")] // an empty line ends the macro
    [InlineData("Resolution 2000 x 1000 @ 59.94Hz\r\nWait 0,5\r\nTap 1000 9\r\n", "500")]
    [InlineData("While 2\nTap 1 9\nEnd\nTap 2 9\nTap 3 9\n", "1 1 1 2 3")]
    [InlineData("While 1\nEnd\nTap 2 9", "2")]
    [InlineData("While 1\nTap 1 9\nWhile 2\nTap 2 9\nEnd\nTap 3 9\nEnd\nTap 4 9", "1 2 2 2 3 4")]
    [InlineData("Tap 1 9\nJump 7\nTap 2 9", "1")]
    [InlineData("Tap 1 9\nWait for me\nTap 2 9", "1")]
    [InlineData("Tap 1 9\nTap 2", "1")]
    [InlineData("Resolution 0 x 0 @ 60Hz\nTap 1 9", "")]
    public void A_macro_is_played_line_by_line_until_its_end_or_an_invalid_line(string macro, string touched)
    {
        Player.StartReadingFile(macro);
        _game.RunUntil(static () => !Player.IsReading, 10);
        Assert.Equal(touched, string.Join(' ', _touches));
        // The last report has to be false, which means that reading is over, and no finger may
        // stay down.
        Assert.False(_results[^1]);
        Assert.Equal(0, Fingers.Count);
    }

    [Fact]
    public void An_endless_macro_does_not_block_the_frame_and_can_be_replaced()
    {
        Player.StartReadingFile("While 1000000000\nTap 1 9\nEnd");
        _game.Step();
        Assert.True(Player.IsReading);
        Player.StartReadingFile("Swipe 100 100 400 100\nTap 7 9");
        // After half a second the finger has passed 380, more than nine tenths of the way from 100
        // to 400, but is still down.
        _game.Run(0.5f);
        // a swipe is fast at first and slow at its end
        Assert.Equal((1, true), (VirtualTouch.TouchCount, Fingers.Down[0].Position.X > 380));
        Player.StopReadingFile();
        _game.Run(1);
        // Stopping lifts the finger and drops the rest of the macro: the last press is the start
        // of the swipe, not the tap at 7.
        Assert.Equal((0, "100"), (Fingers.Count, _touches[^1]));
    }

    [Fact]
    public void Touches_and_typed_texts_are_recorded_but_no_passwords()
    {
        var (name, secret) = (DevUi.Field("", "", null, RectLayout.At(0, 0, 200, 50)),
            DevUi.Field("", "", null, RectLayout.At(1, 0, 200, 50), TextInputKind.Password));
        Scenes.Add(Ui.Canvas("Form", 1, name, secret));
        Recorder.StartRecording();
        _game.Run(1.1f);
        Touch((100, 100), (130, 100)); // such a short movement is recorded as a tap
        Touch((300, 400), (100, 100));
        Type(name, "Moss End");
        Type(secret, "12345");
        Touch((500, 250), (500, 250));
        // Two fingers that are down together become one Pinch line: start and end of the first
        // finger, then those of the second. A cancelled touch ends it like a released one.
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(400, 200));
        Touches.Touch(1, TouchPhase.Pressed, new Vector2(600, 300));
        Touches.Touch(0, TouchPhase.Moved, new Vector2(300, 150));
        Touches.Touch(1, TouchPhase.Moved, new Vector2(700, 350));
        Touches.Touch(0, TouchPhase.Released, new Vector2(300, 150));
        Touches.Touch(1, TouchPhase.Cancelled, new Vector2(700, 350));

        Scenes.Find("Recorder", includeInactive: true)!.Active = true;
        _game.Step();
        var panel = Scenes.Find("Recorder")!.Transform;
        var center = panel.ToScreen(panel.Bounds.Center);
        Touch((center.X, center.Y), (center.X, center.Y)); // taps on the recorder's own panel are not recorded

        // Waits are left out because their lengths are not checked, which makes the line numbers
        // below predictable.
        string[] lines = [.. SaveReplayInputs.Instance!.GetCurrentMacro()
            .Split('\n').Where(static l => !l.StartsWith("Wait", StringComparison.Ordinal))];
        Assert.Equal(("Resolution 1000 x 500 @ 60Hz", "Tap 130 100", "Swipe 300 400 100 100"), (lines[0], lines[1], lines[2]));
        Assert.Equal(("Field Moss End", "Field ", "Tap 500 250"), (lines[4], lines[6], lines[7]));
        Assert.Equal(["Pinch 400 200 300 150 600 300 700 350", ""], lines[8..]);

        Assert.NotNull(Scenes.Find("Stop"));
        Recorder.StopRecording();
        _game.Step();
        Assert.Null(Scenes.Find("Stop"));
        // The first five lines end with the text for the name, so the password field is not
        // touched.
        Player.StartReadingFile(string.Join('\n', lines[..5]));
        _game.RunUntil(static () => !Player.IsReading, 10);
        Assert.Equal("Moss End", name.Get<InputField>()!.Value);

        void Type(SceneObject field, string text)
        {
            var at = field.Transform.ToScreen(field.Transform.Bounds.Center);
            Touch((at.X, at.Y), (at.X, at.Y));
            // Selecting everything makes the typed text replace the old one.
            field.Get<InputField>()!.SelectAll();
            TextEntry.Type(text);
        }
    }

    [Fact]
    public void Text_from_the_on_screen_keyboard_is_replayed_without_the_keyboard()
    {
        Scenes.Find("Recorder", includeInactive: true)!.Parent!.Active = true;
        var name = DevUi.Field("", "old", null, RectLayout.At(0, 1, 200, 50));
        Scenes.Add(Ui.Canvas("Form", 1, name));
        VirtualKeyBoard.OpensWithFields = true;
        Recorder.StartRecording();
        _game.Run(1.1f);
        Tap(name);
        foreach (var key in (string[])["BackspaceKey", "k", "SpaceKey", "m", "EnterKey"]) Tap(Scenes.Find(key)!);
        // Backspace turns "old" into "ol", and the other keys add "k", a space and "m".
        Assert.Equal("olk m", name.Get<InputField>()!.Value);
        Touch((500, 250), (500, 250));
        Recorder.StopRecording();
        var macro = SaveReplayInputs.Instance!.GetCurrentMacro();

        VirtualKeyBoard.OpensWithFields = false;
        name.Get<InputField>()!.Value = "";
        _touches.Clear();
        Player.StartReadingFile(macro);
        _game.RunUntil(static () => !Player.IsReading, 20);
        // Seven taps were made, but only two are played: the one on the field and the one at 500,
        // 250. The five key taps are replaced by the finished text.
        Assert.Equal(("olk m", 2), (name.Get<InputField>()!.Value, _touches.Count));

        void Tap(SceneObject sceneObject)
        {
            var at = sceneObject.Transform.ToScreen(sceneObject.Transform.Bounds.Center);
            Touch((at.X, at.Y), (at.X, at.Y));
        }
    }

    /// <summary>
    /// Presses at one point and releases at another, with a frame after each, so that the game sees
    /// both phases. Equal points make a tap.
    /// </summary>
    private void Touch((float X, float Y) from, (float X, float Y) to)
    {
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(from.X, from.Y));
        _game.Step();
        Touches.Touch(0, TouchPhase.Released, new Vector2(to.X, to.Y));
        _game.Step();
    }
}
