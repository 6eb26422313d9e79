/*
 * Runs whole games through DesktopHost without a window, mostly steered by script files, and
 * checks exit codes, clicks, pans, pictures and error messages. Each test puts its own objects
 * into a TemporaryFirstScene, which also holds the script and the screenshots. Run then blocks
 * until the game has quit, so the lists that the components filled can be checked afterwards. An
 * error logged during the game makes Run return 1, while a bad script or switch throws before the
 * game starts.
 */
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public class OffscreenTests
{
    /// <summary>Records the hooks that are called when the game quits. Can log an error when it starts.</summary>
    private sealed class QuitRecorder(List<string> hooks, bool fails = false) : Component
    {
        protected override void OnStarted()
        {
            // Only the log is touched, so an exit code of 1 must come from the logged error.
            if (fails) Log.Error("it went wrong");
        }

        protected override void OnPause(bool paused) => hooks.Add($"pause {paused}");
        protected override void OnQuit() => hooks.Add("quit");
        protected override void OnDestroyed() => hooks.Add("destroyed");
    }

    private static int Run(params string[] args) => DesktopHost.Run(HostOptions.Parse(["--offscreen", "--size", "960x540", .. args]));

    /// <summary>
    /// Places a red button of 100 × 100 by the offset of its centre from the centre of the canvas,
    /// with y pointing up.
    /// </summary>
    private static SceneObject Button(Vector2 at, Action clicked)
    {
        var button = new Button();
        button.Clicked += clicked;
        return new SceneObject("Canvas")
        {
            Components = { new Canvas() },
            Children = { new SceneObject("button")
                { Rect = RectLayout.Center(100, 100, at.X, at.Y), Components = { new Image { Tint = new Color(1, 0, 0) }, button } } },
        };
    }

    [Fact]
    public void A_script_can_tap_and_take_a_screenshot_and_quit_the_game()
    {
        var clicks = new List<double>();
        using var scene = new TemporaryFirstScene(() => Button(new Vector2(-860, 390), () => clicks.Add(Time.RealSeconds)));
        // The centre of the button is at (100, 150) from the top left of a screen of 1920 × 1080 pixels. The frame has half that size.
        var script = scene.Write("play.txt", "# first a miss",
            "tap 100 930", "wait 1", "tap 100 150", $"shot {scene.Path("shots/end.png")}", "quit", "tap 100 150");

        Assert.Equal(0, Run("--script", script));

        // The first tap misses, and the last one comes after "quit". That leaves the tap after the
        // wait of one second, with some room for the frames it takes.
        Assert.InRange(Assert.Single(clicks), 1, 1.3);
        using var picture = SKBitmap.Decode(scene.Path("shots/end.png"));
        Assert.Equal((960, 540), (picture.Width, picture.Height));
        Assert.Equal(SKColors.Red, picture.GetPixel(50, 75));
        // This is where the first tap went, 930 / 2 = 465, and it shows that the button does not
        // fill the picture.
        Assert.NotEqual(SKColors.Red, picture.GetPixel(50, 465));
    }

    [Fact]
    public void A_drag_in_a_script_moves_along_its_line_for_the_given_time()
    {
        var pans = new List<Vector2>();
        using var scene = new TemporaryFirstScene(() => new SceneObject("map") { Components = { new PanRecorder(pans) } });

        Assert.Equal(0, Run("--script", scene.Write("drag.txt", "drag 400 400 1000 700 0.5")));

        // Each frame reports only its own part of the movement, so the parts must add up to the
        // whole line: (1000 - 400) / 2 = 300 to the right and (700 - 400) / 2 = 150 down.
        var total = pans.Aggregate(Vector2.Zero, (sum, pan) => sum + pan);
        Assert.Equal(300, total.X, 0.1f); // the distance is measured in pixels of the smaller frame, with y pointing up
        Assert.Equal(-150, total.Y, 0.1f);
        // A jump would give a single pan. In half a second, 25 to 31 moving frames mean that the
        // drag is spread over its time.
        Assert.InRange(pans.Count(p => p != Vector2.Zero), 25, 31);
    }

    [Fact]
    public void Press_waits_until_the_control_with_the_text_is_no_longer_covered()
    {
        var clicks = new List<double>();
        SceneObject CreateCoveredButton()
        {
            var canvas = Button(default, () => clicks.Add(Time.RealSeconds));
            // The label gives the button a text, so the script can name the same button by "Go on"
            // and by the name of its object.
            canvas.Children[0].Children.Add(
                new SceneObject("text") { Rect = RectLayout.Fill(), Components = { new Label { Text = "Go on" } } });
            var cover = new SceneObject("cover") { Rect = RectLayout.Fill(), Components = { new Image() } };
            // The cover is added last and lies over the button, so a click can reach the button
            // only after two seconds.
            canvas.Children.Add(cover);
            cover.Destroy(after: 2);
            return canvas;
        }

        using var scene = new TemporaryFirstScene(CreateCoveredButton);
        Assert.Equal(0, Run("--script", scene.Write("press.txt", "press Go on", "press button")));
        Assert.Equal(2, clicks.Count);
        Assert.InRange(clicks[0], 2, 2.3);

        scene.Expect("no \"Go back\"");
        // A control that never appears ends the run with an error instead of letting the script
        // wait forever.
        Assert.Equal(1, Run("--script", scene.Write("lost.txt", "press Go back")));
    }

    private sealed class PanRecorder(List<Vector2> pans) : Component
    {
        protected override void OnFrame() => pans.Add(Gestures.Pan);
    }

    [Fact]
    public void Components_are_notified_when_the_game_quits_and_an_error_fails_the_run()
    {
        var hooks = new List<string>();
        // The block disposes of this scene before the next one is created, since both replace the
        // first scene of the game.
        using (new TemporaryFirstScene(() => new SceneObject("witness") { Components = { new QuitRecorder(hooks) } }))
        {
            Assert.Equal(0, Run("--run-for", "0.1"));
        }
        Assert.Equal(["pause True", "quit", "destroyed"], hooks);

        using var faulty =
        new TemporaryFirstScene(() => new SceneObject("witness") { Components = { new QuitRecorder(hooks, fails: true) } });
        faulty.Expect("it went wrong");
        // The recorder quits in the same way as before; only the logged error changes the exit
        // code from 0 to 1.
        Assert.Equal(1, Run("--run-for", "0.1"));
    }

    [Theory]
    [InlineData("fly 3")]
    [InlineData("tap 100")]
    [InlineData("tap left top")]
    [InlineData("key Nonsense")]
    [InlineData("quit now")]
    public void An_invalid_line_of_a_script_is_reported_before_the_game_starts(string line)
    {
        using var scene = new TemporaryFirstScene(() => new SceneObject("nobody"));
        // The empty second line counts too, so the wrong line is reported as number 3.
        var script = scene.Write("wrong.txt", "wait 1", "", line);
        var exception = Assert.Throws<FormatException>(() => new InputScript(script, static _ => { }));
        Assert.Contains($"{script}(3)", exception.Message);
        // Starting the game wraps the error of the parser in a StartupException but keeps the file
        // and the line in its message.
        Assert.Contains($"{script}(3)", Assert.Throws<StartupException>(() => Run("--script", script)).Message);
        Assert.Throws<StartupException>(() => Run("--script", scene.Path("missing.txt")));
    }

    /// <summary>
    /// The cases include a size without a height, a width of zero, a time that is no number or
    /// negative, and a switch without its value.
    /// </summary>
    [Theory]
    [InlineData("--size", "--size 1280")]
    [InlineData("--size", "--size 0x5")]
    [InlineData("--run-for", "--run-for soon")]
    [InlineData("--run-for", "--run-for -1")]
    [InlineData("--shot", "--shot")]
    [InlineData("--fast", "--offscreen --fast")]
    public void The_error_about_an_invalid_switch_names_the_switch(string name, string line) =>
        Assert.Contains(name, Assert.Throws<FormatException>(() => HostOptions.Parse(line.Split(' '))).Message);
}
