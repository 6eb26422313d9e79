/*
 * Checks Label by what it draws, what it measures and how it reacts to touches. Show puts a label
 * at the bottom left corner of the screen, and TextBounds takes a screenshot and finds the pixels
 * that belong to the text, so a label under test must stay within the area that TextBounds
 * searches. Where pixels can't tell enough, the tests ask the label's Layout for caret positions,
 * broken words or cut text.
 */
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public class LabelTests
{
    private static Label Show(HeadlessGame game, Label label, float width = 300, float height = 100)
    {
        game.Spawn(new SceneObject("Canvas")
        {
            Components = { new Canvas() },
            Children = { new SceneObject("text") { Rect = RectLayout.At(0, 0, width, height), Components = { label } } },
        });
        return label;
    }

    /// <summary>Returns the rectangle that the text covers, in pixels from the bottom left of the screen.</summary>
    private static SKRectI TextBounds(HeadlessGame game, Func<SKColor, bool>? isText = null)
    {
        isText ??= static color => color.Red < 128;
        using var picture = game.TakeScreenshot();
        using var pixels = SKBitmap.FromImage(picture);
        var rect = new SKRectI(int.MaxValue, int.MaxValue, -1, -1);
        for (var y = 0; y < 200; y++)
        {
            for (var x = 0; x < 600; x++)
            {
                // Rows of the picture count from the top, so y is turned round.
                if (isText(pixels.GetPixel(x, pixels.Height - 1 - y)))
                    rect = new SKRectI(Math.Min(rect.Left, x), Math.Min(rect.Top, y), Math.Max(rect.Right, x), Math.Max(rect.Bottom, y));
            }
        }
        return rect;
    }

    [Fact]
    public void Text_follows_its_alignment_and_can_be_mirrored()
    {
        using var game = new HeadlessGame();
        var label = Show(game, new Label { Text = "lll", Align = TextAlign.TopLeft, Size = 20, Tint = Color.Black });
        var left = TextBounds(game);
        Assert.InRange(left.Left, 0, 10);
        // The label is 100 high, so a text at its top ends just below 100.
        Assert.InRange(left.Bottom, 80, 100);
        label.Mirrored = true;
        Assert.InRange(TextBounds(game).Right, 290, 300);
        label.Align = TextAlign.BottomRight; // a mirrored label is aligned to the other side
        var low = TextBounds(game);
        Assert.InRange(low.Left, 0, 10);
        Assert.InRange(low.Top, 0, 15);
        label.Align = TextAlign.Center;
        var middle = TextBounds(game);
        Assert.Equal(150, (middle.Left + middle.Right) / 2f, 3f);
        Assert.Equal(50, (middle.Top + middle.Bottom) / 2f, 4f);
    }

    [Fact]
    public void No_word_stands_alone_in_the_last_line()
    {
        using var game = new HeadlessGame();
        var label = Show(game, new Label
        { Text = "llllll llllll llllll llllll lll", Align = TextAlign.Center, Size = 20, Wrap = true, Tint = Color.Black }, 170);
        var height = TextBounds(game).Height;
        // The width after the line breaks were moved to give the last word company. The same text
        // aligned to the left must have this width too.
        var even = TextBounds(game).Width;
        label.Align = TextAlign.Left;
        Assert.Equal(even, TextBounds(game).Width, 2f);
        label.Text = "llllll llllll llllll llllll lllll l"; // here the last line has two words, so the lines needn't become narrower
        // With two words in the last line, the lines may use the full width again. They are at
        // least 20 wider than before, with no line more.
        Assert.InRange(even, 60, TextBounds(game).Width - 20);
        Assert.Equal(height, TextBounds(game).Height, 2f);
    }

    [Fact]
    public void A_web_address_is_never_broken_at_the_end_of_a_line()
    {
        using var game = new HeadlessGame();
        var label =
            Show(game, new Label { Text = "Read it at https://example.org/rules", Size = 20, Wrap = true, Tint = Color.Black }, 260);
        // The caret is measured one letter into the address, because a position right at a line
        // break could belong to either line.
        var (scheme, host) = (label.Text.IndexOf("https", StringComparison.Ordinal), label.Text.Length);
        Assert.True(label.Layout.CaretAt(0).Top.Y < label.Layout.CaretAt(scheme + 1).Top.Y); // there are two lines
        Assert.Equal(label.Layout.CaretAt(scheme + 1).Top.Y, label.Layout.CaretAt(host).Top.Y);
        label.Text = "https://example.org";
        var whole = TextBounds(game);
        // The address contains invisible characters, which must have no width. For comparison, this text contains a visible space and is
        // wider.
        label.Text = "https:/ /example.org";
        Assert.InRange(whole.Width, 0, TextBounds(game).Width);
    }

    [Fact]
    public void Tags_can_add_colours_and_links_and_unknown_tags_are_shown()
    {
        using var game = new HeadlessGame();
        var links = new List<string>();
        var label = new Label
        {
            Text = "<link=rules>IIIII</link> <color=#0000FF>IIIII</color> <cake>", Align = TextAlign.Left, Size = 20,
            Tint = Color.Hex("#FF0000"),
        };
        label.LinkClicked += links.Add;
        Show(game, label, 600);
        // Known tags don't count as characters, but the unknown one does, with its brackets.
        Assert.Equal("IIIII IIIII <cake>".Length, label.CharacterCount);
        // The background is ruled out by its green. The red area reaches from the link to the end
        // of "<cake>", because both have the label's tint, so the blue word must lie inside it.
        var red = TextBounds(game, c => c.Red > 200 && c.Green < 60);
        var blue = TextBounds(game, c => c.Blue > 200 && c.Green < 60);
        Assert.True(blue.Left > red.Left && blue.Right < red.Right);
        game.Tap(new Vector2(red.Left + 4, 50));
        game.Tap(new Vector2(blue.Left + 4, 50));
        // Only the tap on the link counts; the one on the blue word adds nothing.
        Assert.Equal(["rules"], links);
        // the finger goes down beside the link, but is released on the link
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(blue.Left - 4, 50));
        Touches.Touch(0, TouchPhase.Released, new Vector2(red.Left + 4, 50));
        game.Step();
        Assert.Equal(["rules"], links);
        Assert.Null(EventSystem.HitsAt(new Vector2(blue.Left + 4, 50)).FirstOrDefault()); // beside its links, a label lets touches through

        label.VisibleCharacters = 3;
        Assert.True(TextBounds(game, c => c.Red > 200 && c.Green < 60).Width < red.Width / 4);
        // -1 means that no blue pixel was found: the three visible characters all belong to the
        // link.
        Assert.Equal(-1, TextBounds(game, c => c.Blue > 200 && c.Green < 60).Right);
    }

    [Fact]
    public void Best_fit_shrinks_a_text_until_no_word_is_broken_or_cut_off()
    {
        using var game = new HeadlessGame();
        var label = Show(game, new Label { Text = "Hammock tent", Size = 40, MinSize = 8, BestFit = true }, 130, 200);
        // Size is the upper limit. At 40 "Hammock" is too wide for 130, so a smaller size is
        // chosen, but well above MinSize.
        Assert.InRange(label.ShownSize, 15, 39);
        Assert.False(label.Layout.BreaksWord);
        label.Text = "Inn";
        // The size is worked out anew for each text, so a short word returns to the full 40.
        Assert.Equal(40, label.ShownSize);
        label.BestFit = false;
        label.MaxLines = 1;
        Assert.False(label.Layout.Truncated);
        label.Text = "A long way through the forest";
        Assert.True(label.Layout.Truncated);
        // PreferredSize measures the whole text, not the part that fits into the width of 130.
        Assert.True(label.PreferredSize.X > 300);
    }

    [Fact]
    public void A_screen_without_changes_allocates_no_memory()
    {
        using var game = new HeadlessGame();
        var canvas = new SceneObject("Canvas") { Components = { new Canvas() } };
        for (var i = 0; i < 200; i++)
        {
            canvas.Children.Add(new SceneObject($"{i}")
            {
                Rect = RectLayout.At(0, 0, 180, 40, i % 10 * 190, i / 10 * 50),
                Components =
                    { new Image(), new Label { Text = $"Label {i}", Style = new TextStyle { OutlineWidth = 0.2f } }, new Button() },
            });
        }
        game.Spawn(canvas);
        Touches.Hover(new Vector2(500, 500));
        // Created once outside Frame, so that the surface doesn't count as memory used by a frame.
        using var surface = SKSurface.Create(new SKImageInfo(Screen.Width, Screen.Height));
        void Frame()
        {
            Loop.Frame(1 / 60f);
            Loop.Draw(surface.Canvas, Screen.Width, Screen.Height);
        }
        // The first frames may fill caches and compile code, which allocates. Only after them does
        // the count have to stay at exactly 0.
        for (var i = 0; i < 60; i++) Frame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++) Frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
