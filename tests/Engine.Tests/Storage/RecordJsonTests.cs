/*
 * Pins the exact text RecordJson writes and what it accepts back, using private sample types whose
 * field initializers supply the expected defaults. Write tests match the whole text, so field
 * order, number format and escaping all count. Read tests feed partial, damaged or empty text. The
 * last test covers NumberText's date conversions.
 */
namespace Fernhallow.Engine.Tests;

public class RecordJsonTests
{
    private enum Mood
    {
        None = -1,
        Happy = 2,
    }

    private sealed class Inner
    {
        public int count = 1;
    }

    private class Basis
    {
        public long first = 0;
    }

    private sealed class Record : Basis
    {
        /// <summary>
        /// Null is written as "" here, as [] for inners, and for nested as an object with its
        /// defaults, count 1.
        /// </summary>
        public string text = null!;
        /// <summary>
        /// Written although private because of Saved, while the public temporary is left out
        /// through Unsaved.
        /// </summary>
        [Saved] private Vector2 _coord = new(1, -2.5f);
        public Mood mood = Mood.None;
        public float part = 0.1f;
        public List<Inner> inners = null!;
        /// <summary>
        /// Only the quote and the backslash come out escaped.
        /// </summary>
        public string[] names = ["ä'+</\"\\"];
        public Color color = new(1, 0, 0.5f);
        public Inner nested = null!;
        public bool flag = true;
        [Unsaved] public int temporary = 5;

        public Vector2 Coord => _coord;
    }

    [Fact]
    public void A_record_is_always_written_as_the_same_text()
    {
        Assert.Equal(
            "{\"first\":0,\"text\":\"\",\"_coord\":{\"x\":1,\"y\":-2.5},\"mood\":-1,\"part\":0.1,\"inners\":[],\"names\":[\"ä'+</\\\"\\\\\"]," +
            "\"color\":{\"r\":1,\"g\":0,\"b\":0.5,\"a\":1},\"nested\":{\"count\":1},\"flag\":true}",
            RecordJson.Write(new Record()));
        Assert.Equal("", RecordJson.Write(null));
    }

    [Fact]
    public void Missing_fields_keep_their_defaults_and_unknown_fields_are_ignored()
    {
        var read = RecordJson.Read<Record>(
            "{\"unknown\":[1,{}],\"_coord\":{\"x\":3,\"y\":4},\"mood\":2,\"inners\":[{\"count\":7},{}],\"first\":9000000000}")!;
        Assert.Equal(new Vector2(3, 4), read.Coord);
        Assert.Equal(Mood.Happy, read.mood);
        // The empty object {} gives an Inner that keeps its initial count of 1.
        Assert.Equal([7, 1], read.inners.Select(i => i.count));
        Assert.Equal(9000000000, read.first);
        Assert.True(read.flag);
        Assert.Null(RecordJson.Read<Record>(""));
    }

    private sealed class Thing : DataAsset;

    private sealed class Owner
    {
        public Thing? thing = new() { Name = "kept" };
        public Quaternion turn = Quaternion.Identity;
        /// <summary>
        /// JSON has no number for NaN or infinity; both are expected as 0.
        /// </summary>
        public float share = float.NaN;
        public double size = double.PositiveInfinity;
    }

    [Fact]
    public void Assets_are_written_as_numbers_and_not_changed_when_a_record_is_read()
    {
        var text = RecordJson.Write(new Owner());
        Assert.Matches("^{\"thing\":{\"instanceID\":-?[0-9]+},\"turn\":{\"x\":0,\"y\":0,\"z\":0,\"w\":1},\"share\":0,\"size\":0}$", text);
        // The text holds a number but no name, so "kept" must come from the Thing that Owner's
        // initializer creates.
        Assert.Equal("kept", RecordJson.Read<Owner>(text)!.thing!.Name);
    }

    [Theory]
    [InlineData("{\"text\":")]
    [InlineData("[]")]
    [InlineData("{\"mood\":\"x\"}")]
    public void A_damaged_text_throws_a_FormatException(string text) => Assert.Throws<FormatException>(() => RecordJson.Read<Record>(text));

    [Fact]
    public void Both_date_formats_can_be_read()
    {
        var date = new DateTime(2026, 3, 5, 14, 7, 9).AddTicks(1234567);
        Assert.Equal("2026-03-05 14:07:09.1234567", NumberText.Of(date));
        Assert.True(NumberText.TryReadDate(NumberText.Of(date), out var read) && read == date);
        // The slash form is month first, so 03/05 is 5 March; it has no fraction, so the 1234567
        // ticks (0.1234567 s) are subtracted.
        Assert.True(NumberText.TryReadDate("03/05/2026 14:07:09", out read) && read == date.AddTicks(-1234567));
        Assert.False(NumberText.TryReadDate("tomorrow", out _));
    }
}
