/*
 * Checks where layout components put their children, how text and a hidden child change the sizes
 * around them, and how a canvas fits the screen or the view of a camera. The layout tests mostly
 * build their scene through ComposeContainer, which spawns a box of 500 by 200 on a canvas of its
 * own and runs one frame, so that positions are final when ChildRects reads them. After a later
 * change, a test has to run a further frame or call Layouts.UpdateNow before it measures again.
 * The canvas tests build their scenes directly and compare screen, world and local coordinates.
 */
namespace Fernhallow.Engine.Tests;

public class LayoutTests
{
    private static SceneObject Tile(string name, float width, float height, float grow = 0) =>
        new(name) { Rect = RectLayout.Center(width, height), Components = { new LayoutItem { Grow = grow } } };

    /// <summary>
    /// Returns the left edge, the top edge, the width and the height of each active child, measured from the top left of the parent.
    /// </summary>
    private static string ChildRects(SceneObject parent) => string.Join(" | ", parent.Children.Where(c => c.Active).Select(c =>
    {
        // Positions count upwards from the pivot, but the result counts down from the top left, so
        // the vertical value is subtracted from room.Max.Y. In a parent with room.Min.X = -250, a
        // tile 100 wide whose middle is at x = -190 gives -190 - 50 + 250 = 10.
        var (transform, room) = (c.Transform, parent.Transform.Bounds);
        var bounds = transform.Bounds;
        // The invariant culture and the rounding to whole units keep the text equal on machines
        // with other regional settings and hide tiny float errors.
        return FormattableString.Invariant($"{transform.Position.X + bounds.Min.X - room.Min.X:0} {room.Max.Y - transform.Position.Y - bounds.Max.Y:0} {bounds.Width:0} {bounds.Height:0}");
    }));

    private static SceneObject ComposeContainer(HeadlessGame game, Layout layout, params SceneObject[] children)
    {
        var container = new SceneObject("box") { Rect = RectLayout.Center(500, 200), Components = { layout } };
        container.Children.Add(children);
        game.Spawn(new SceneObject("Canvas") { Components = { new Canvas() }, Children = { container } });
        // The layout has arranged the children after this frame; without it, callers would measure
        // too early.
        game.Step();
        return container;
    }

    [Fact]
    public void Row_and_column_and_grid_layouts_arrange_their_children()
    {
        using var game = new HeadlessGame();
        // A local function rather than a shared array, because each container needs tiles of its
        // own: an object has one parent.
        SceneObject[] Two() => [Tile("a", 100, 50), Tile("b", 50, 80)];
        // The second tile starts at padding 10 + width 100 + spacing 10 = 120.
        Assert.Equal("10 10 100 50 | 120 10 50 80",
            ChildRects(ComposeContainer(game, new RowLayout { Padding = 10, Spacing = 10 }, Two())));
        // The left margin leaves 490 of the 500 units. The tiles take 150, so the row starts at 10
        // + (490 - 150) / 2 = 180. Vertically, each tile is centred by itself: (200 - 50) / 2 = 75
        // and (200 - 80) / 2 = 60.
        Assert.Equal("180 75 100 50 | 280 60 50 80",
            ChildRects(
                ComposeContainer(game, new RowLayout
                { Align = RectLayout.Middle, Reversed = false, Spacing = 0, Padding = new Margins(10, 0, 0, 0) }, Two())));
        // The free width is 500 - 100 - 66.667 = 333.333 and is shared 3 to 1, which gives 100 +
        // 250 = 350 and 66.667 + 83.333 = 150. Stretch sets both heights to 200.
        Assert.Equal("0 0 350 200 | 350 0 150 200",
            ChildRects(
            ComposeContainer(game, new RowLayout { Stretch = true }, Tile("a", 100, 50, grow: 3), Tile("b", 66.667f, 80, grow: 1))));
        Assert.Equal("400 0 100 50 | 450 60 50 80",
            ChildRects(ComposeContainer(game, new ColumnLayout { Spacing = 10, Align = Vector2.One }, Two())));
        // Cells ignore the sizes of the tiles: even the tile of 1 by 1 becomes 90 by 40. With two
        // columns, the third starts a new row at 40 + 10 = 50.
        Assert.Equal("0 0 90 40 | 100 0 90 40 | 0 50 90 40", ChildRects(
            ComposeContainer(game, new GridLayout { CellSize = new(90, 40), Spacing = new(10, 10), Columns = 2 },
            [.. Two(), Tile("c", 1, 1)])));
    }

    [Fact]
    public void A_layout_can_shrink_to_keep_its_children_inside_and_grows_again()
    {
        using var game = new HeadlessGame();
        foreach (var (layout, rect) in new (Layout, RectLayout)[]
        {
            (new RowLayout { Spacing = 10 }, RectLayout.Center(500, 200)),
            (new RowLayout { Spacing = 10, Align = RectLayout.Middle }, RectLayout.At(0, 1, 500, 200)),
            (new ColumnLayout { Padding = 10 }, RectLayout.At(1, 0, 500, 200)),
            (new GridLayout { CellSize = new(100, 80), Columns = 3, Align = RectLayout.Middle }, RectLayout.Center(500, 200)),
        })
        {
            // Twelve tiles overflow each of these boxes. The first row, for example, needs 12 *
            // 100 + 11 * 10 = 1310 of 500 units, and the grid needs four lines of 80, which is 320
            // of 200.
            layout.ShrinksToFit = true;
            var container = ComposeContainer(game, layout, [.. Enumerable.Range(0, 12).Select(static _ => Tile("tile", 100, 80))]);
            container.Rect = rect;
            // The rectangle was replaced after the frame in ComposeContainer, so the layout must
            // run again before anything is measured.
            Layouts.UpdateNow(container);
            var transform = container.Transform;
            var room = transform.Size / 2 + new Vector2(0.1f);
            // The middle of the box in the space of the canvas. The pivot differs between the
            // cases, so it has to be taken out: a pivot of (0, 1) shifts the middle by (250, -100)
            // from the position.
            var middle = transform.Position + (RectLayout.Middle - rect.Pivot) * transform.Size;
            Assert.All(container.Children.SelectMany(static c =>
                new[] { c.Transform.Bounds.Min, c.Transform.Bounds.Max }.Select(c.Transform.ToWorld)), corner =>
            {
                // Corners go through world space into the space of the canvas, so that the scale
                // of the container is included in the comparison.
                var off = Vector2.Abs(container.Parent!.Transform.ToLocal(corner) - middle);
                Assert.True(off.X <= room.X && (off.Y <= room.Y || layout is RowLayout), $"{layout}: {off}");
            });
            Assert.InRange(transform.Scale.X, 0.1f, 0.9f);

            // Two tiles fit at full size in all four cases. The column, for example, needs 2 * 80
            // + 2 * 10 = 180 of 200 units, so the scale must return to 1.
            foreach (var child in container.Children.Skip(2)) child.Active = false;
            game.Step();
            Assert.Equal(1, transform.Scale.X, 0.001f);
        }
    }

    [Fact]
    public void A_child_that_moves_to_another_layout_is_arranged_there()
    {
        using var game = new HeadlessGame();
        var from = ComposeContainer(game, new RowLayout(), Tile("a", 100, 50), Tile("b", 50, 80));
        var to = ComposeContainer(game, new RowLayout(), Tile("c", 60, 50));
        // The moved tile is appended behind "c" and therefore starts at 60, while "b" closes the
        // gap in the old row.
        from.Children[0].SetParent(to, keepWorld: false);
        game.Step();
        Assert.Equal(("0 0 50 80", "0 0 60 50 | 60 0 100 50"), (ChildRects(from), ChildRects(to)));
    }

    [Fact]
    public void A_longer_text_enlarges_the_layouts_around_it()
    {
        using var game = new HeadlessGame();
        var label = new Label { Text = "Fir", Size = 20 };
        var inner = new SceneObject("inner")
        { Components = { new RowLayout { Padding = 5 } }, Children = { new SceneObject("text") { Components = { label } } } };
        var outer = ComposeContainer(game, new ColumnLayout { Spacing = 10 }, inner, Tile("below", 40, 40));
        outer.Components.Add(new FitContent { Height = true });
        game.Step();
        var (width, height) = (inner.Transform.Size.X, outer.Transform.Size.Y);
        // The outer column adds its spacing of 10 and the lower tile of 40 to the height of the
        // inner row.
        Assert.Equal(inner.Transform.Size.Y + 50, height, 0.1f);

        label.Text = "Fir, oak and elm\nand more";
        // The update starts at the label, yet it must reach both layouts above it without a frame
        // in between.
        Layouts.UpdateNow(label.Owner);
        Assert.True(inner.Transform.Size.X > width + 50);
        Assert.Equal(label.PreferredSize.Y + 10 + 50, outer.Transform.Size.Y, 0.1f);

        // An inactive child must give up its spacing as well as its height, so the whole 50
        // disappears.
        outer.Children[1].Active = false;
        game.Step();
        Assert.Equal(label.PreferredSize.Y + 10, outer.Transform.Size.Y, 0.1f);
    }

    [Theory]
    [InlineData(1920, 1080, 0.5f, 1)]
    [InlineData(1280, 720, 0.5f, 0.6667f)]
    [InlineData(3840, 1080, 0, 2)]
    [InlineData(3840, 1080, 1, 1)]
    public void A_canvas_is_scaled_to_the_size_of_the_screen(int width, int height, float match, float scale)
    {
        // The expected scales follow from a reference of 1920 by 1080. Match 0 follows the width
        // (3840 / 1920 = 2) and match 1 follows the height (1080 / 1080 = 1).
        using var game = new HeadlessGame(width: width, height: height);
        var corner = new SceneObject("corner") { Rect = RectLayout.At(1, 1, 100, 50, x: -10) };
        var canvas = new Canvas { Match = match };
        game.Spawn(new SceneObject("Canvas") { Components = { canvas }, Children = { corner } });
        Assert.Equal(scale, canvas.Scale, 0.001f);
        var onScreen = corner.Transform.ToScreen(corner.Transform.Bounds.Max);
        // The offset of 10 is in canvas units, so it grows with the scale: at scale 2, the edge
        // lies at 3840 - 20 = 3820 pixels.
        Assert.Equal(width - 10 * scale, onScreen.X, 0.01f);
        Assert.Equal(height, onScreen.Y, 0.01f);
        Assert.Equal(corner.Transform.Bounds.Max.X, corner.Transform.FromScreen(onScreen).X, 0.01f);
    }

    [Fact]
    public void A_canvas_in_camera_mode_covers_the_view_of_its_camera()
    {
        using var game = new HeadlessGame();
        var camera = new Camera { OrthographicSize = 5 };
        var cameraObject = game.Spawn(new SceneObject("Camera") { Position = new Vector2(7, 3), Components = { camera } });
        var badge = new SceneObject("badge") { Rect = RectLayout.At(0, 0, 100, 100) };
        game.Spawn(new SceneObject("Canvas") { Components = { new Canvas { Mode = CanvasMode.Camera } }, Children = { badge } });
        var corner = badge.Transform.ToWorld(badge.Transform.Bounds.Min);
        Assert.Equal(camera.View.Min.X, corner.X, 0.001f);
        Assert.Equal(0, badge.Transform.ToScreen(badge.Transform.Bounds.Min).X, 0.05f);
        cameraObject.Position = Vector2.Zero;
        // The picture is taken for its side effect: no frame runs after the camera has moved, so
        // drawing itself must bring the canvas back into the view.
        game.TakeScreenshot().Dispose();
        Assert.Equal(camera.View.Min.Y, badge.Transform.ToWorld(badge.Transform.Bounds.Min).Y, 0.001f);

        // The canvas is not drawn into the render texture of another camera.
        badge.Components.Add(new Image { Tint = Color.Black });
        var texture = new RenderTexture(40, 40);
        // This view is ten times as high as that of the first camera, so a black badge drawn here
        // by mistake would show up as opaque pixels.
        game.Spawn(new SceneObject("Other") { Components = { new Camera { OrthographicSize = 50, Target = texture } } });
        game.TakeScreenshot().Dispose();
        using var drawn = SkiaSharp.SKBitmap.FromImage(texture.Image!);
        Assert.All(drawn.Pixels, pixel => Assert.Equal(0, pixel.Alpha));
    }
}
