/*
 * Tests the debug drawing and the stored dates. The shape test counts the lines that each
 * AdvancedDebug or AdvancedGizmos call adds, the drawing test reads pixels from a screenshot, and
 * the date test writes to Preferences, restarts the game and then plants a damaged entry.
 */
namespace Fernhallow.Tests;

public class SmallKitTests
{
    [Fact]
    public void Each_wire_shape_has_the_expected_number_of_lines_and_size()
    {
        using var game = new HeadlessGame();
        var (a, b) = (Vector3.Zero, new Vector3(0, 4, 0));
        // Steps the game before drawing, so that the lines of the previous shape are gone and the
        // count covers just the new one.
        int CountLines(Action draw)
        {
            game.Step();
            game.Step();
            draw();
            return DebugLines.Shown.Count();
        }
        Assert.Equal(3, CountLines(() => AdvancedDebug.Point(a)));
        Assert.Equal(12, CountLines(() => AdvancedDebug.Bounds(a, Vector3.One)));
        // One circle takes 91 lines. The sums below build on that: a cylinder has three circles
        // and 8 more lines, 281 in total.
        Assert.Equal(91, CountLines(() => AdvancedDebug.Circle(a)));
        Assert.Equal(108, CountLines(() => AdvancedDebug.WireSphere(a)));
        Assert.Equal(3 * 91 + 8, CountLines(() => AdvancedDebug.Cylinder(a, b)));
        Assert.Equal(4 + 2 * 91, CountLines(() => AdvancedDebug.Cone(a)));
        Assert.Equal(2 * 91 + 4 + 200, CountLines(() => AdvancedDebug.Capsule(a, b)));
        Assert.Equal(2 + 100, CountLines(() => AdvancedDebug.DebugCapsule2D(a, b, Color.White)));
        Assert.Equal(5 + 2 * 91, CountLines(() => AdvancedGizmos.Arrow(a, b)));
        Assert.NotNull(Scenes.Find("Debug lines")); // this object draws the lines

        // The first 91 lines form one ring. At 45 degrees its radius equals the length of the
        // axis, so the points lie 4 away from b.
        Assert.All(WireShapes.ConeRings(a, b, 45).Take(91), l => Assert.Equal(4, Vector3.Distance(l.To, b), 0.001f));
        Assert.All(WireShapes.CapsuleSides(a, b, 1), l => Assert.InRange(l.To.Y, -0.001f, 4.001f));
    }

    [Fact]
    public void A_debug_line_is_drawn_for_one_frame_with_the_given_width_and_colour()
    {
        using var game = new HeadlessGame(width: 64, height: 32);
        var red = new Color(1, 0, 0);
        // Covers the whole screen with a canvas of order 500, so red pixels prove that the lines
        // are drawn above it.
        game.Spawn(new SceneObject("window").With(new Canvas { Order = 500 })
            .Holding(new SceneObject("sheet") { Rect = RectLayout.Fill(), Components = { new Image() } }));
        Drawing.DrawLine(new Vector2(8, 6), new Vector2(24, 6), red);
        Drawing.DrawLine(new Vector2(8, 16), new Vector2(24, 16), red, 4);
        // The rectangle stands for a line between its corners (40, 4) and (56, 20), so column 44
        // is crossed at row 8 and not at row 16.
        Drawing.DrawLine(new RectF(new Vector2(40, 4), new Vector2(56, 20)), red, 3);
        // leaves out the rows 14 and 18, which the line covers only by half
        Assert.Equal([6, 15, 16, 17], RedRows(16).Where(static y => y is not (14 or 18)));
        Assert.Contains(8, RedRows(44));
        Assert.DoesNotContain(16, RedRows(44));
        game.Step();
        Assert.Empty(RedRows(16));

        int[] RedRows(int x)
        {
            using var seen = game.TakeScreenshot().PeekPixels();
            return [.. Enumerable.Range(0, 32).Where(y => seen.GetPixelColor(x, y) is { Red: 255, Green: 0 })];
        }
    }

    [Fact]
    public void Saved_dates_survive_a_restart_and_a_damaged_list_deletes_no_other_value()
    {
        using var game = new HeadlessGame();
        Preferences.DeleteAll();
        // The 500 milliseconds make sure that fractions of a second are stored too.
        var date = new DateTime(2026, 5, 1, 12, 30, 15, 500);
        DatesManager.UpdateDate("SceneShuffle", date);
        Assert.Equal(date, DatesManager.GetDate("SceneShuffle"));
        Assert.Equal(DateTime.MinValue, DatesManager.GetDate("Never"));

        // After this the date has to come from the saved preferences.
        game.Restart();
        Preferences.Set("CollectionN", "the whole save");
        // Makes the list of dates point to a foreign value. The next update has to drop this entry
        // but leave the value itself alone.
        Preferences.Set("SavedDateKey_1", "CollectionN");
        Assert.Equal(date, DatesManager.GetDate("SceneShuffle"));
        DatesManager.UpdateDate("SceneShuffle", date);
        Assert.Equal("the whole save", Preferences.GetText("CollectionN"));
        Assert.False(Preferences.Has("SavedDateKey_1"));
        Preferences.DeleteAll();
    }
}
