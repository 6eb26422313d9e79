/*
 * Checks the round trip of a serializable dictionary through its two lists, and the text that
 * helpers produce for colours, lists and bit masks.
 */
namespace Fernhallow.Tests;

public class CollectionTests
{
    [Fact]
    public void A_dictionary_is_restored_from_its_lists_of_keys_and_values()
    {
        var map = new SerializableDictionary<string, int> { ["b"] = 2, ["a"] = 1 };
        map.OnBeforeSerialize();
        var copy = new SerializableDictionary<string, int> { keys = map.keys, values = map.values };
        copy.OnAfterDeserialize();
        Assert.Equal(map, copy);

        // Two keys now face one value. The restore throws and leaves the dictionary empty,
        // although it held two entries before.
        copy.values.RemoveAt(0);
        var exception = Assert.Throws<InvalidOperationException>(copy.OnAfterDeserialize);
        Assert.Equal("Serialized dictionary keys and values count mismatch.", exception.Message);
        Assert.Empty(copy);
    }

    [Fact]
    public void Colours_and_lists_are_formatted_for_the_log()
    {
        // Channels become two hex digits each: 0.2 * 255 = 51, which is 33, and the omitted alpha
        // counts as FF.
        Assert.Equal("<color=#FF3300FF>x</color>", "x".SetColor(new Color(1, 0.2f, 0)));
        Assert.Equal("List: { 1 , 2 , 3 }", new[] { 1, 2, 3 }.ExtededToString());
        Assert.Equal("List: { }", Array.Empty<int>().ExtededToString());
        Assert.Equal("ArrayVector2: {(1,2)(3,4)}", new[] { (1, 2), (3, 4) }.ExtendedToString());
        Assert.Equal(new BigInteger(4), new[] { 1, 1 }.SumValues());
    }

    /// <summary>
    /// Bit n stands for the name at index n, so 0b101 gives the names 0 and 2. The last name fits
    /// alone with its 30 characters, but 0b1001 would join it to Grass, and this longer text is
    /// replaced by "Mixed...".
    /// </summary>
    [Theory]
    [InlineData(0, "Nothing")]
    [InlineData(-1, "Everything")]
    [InlineData(0b101, "Grass, Water")]
    [InlineData(0b1000, "A name of just 30 characters..")]
    [InlineData(0b1001, "Mixed...")]
    public void A_bit_mask_is_described_by_the_names_of_its_bits(int mask, string text) =>
        Assert.Equal(text, mask.MaskToString("Grass", "Path", "Water", "A name of just 30 characters.."));
}
