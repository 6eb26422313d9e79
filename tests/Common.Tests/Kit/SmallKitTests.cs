/*
 * Checks how a new asset gets a free name and which values an integer range contains or draws.
 * Both tests call the types directly, without a running game.
 */
namespace Fernhallow.Tests;

public class SmallKitTests
{
    /// <summary>
    /// The new number follows the highest one in use and gaps stay open: Chest, Chest (1) and Chest
    /// (4) lead to Chest (5).
    /// </summary>
    [Theory]
    [InlineData("Chest", "Chest (5)", "Chest", "Chest (1)", "Chest (4)")]
    [InlineData("Chest", "Chest (2)", "Chest (1)", "Chest")]
    [InlineData("Chest", "Chest", "Box")]
    [InlineData("Chest (big)", "Chest (big) (1)", "Chest (big)")]
    [InlineData("   ", "Unnamed", "Unnamed")]
    public void A_new_asset_gets_a_name_that_is_not_used_yet(string wanted, string expected, params string[] existing)
    {
        var args = new AssetCreationArgs(wanted, 0);
        args.ValidateName(existing);
        Assert.Equal(expected, args.Name);
    }

    [Fact]
    public void The_end_of_a_range_belongs_to_the_range_but_is_never_returned_as_a_random_value()
    {
        var range = new IntRange(3, 5);
        Assert.Equal(2, range.Lenght);
        Assert.Equal([false, true, true, true, false], Enumerable.Range(2, 5).Select(range.InRange));
        // With a hundred draws, 3 and 4 both turn up almost surely, and a single 5 would fail the
        // test.
        Assert.Equal([3, 4], Enumerable.Range(0, 100).Select(_ => range.GetRandomValue()).Distinct().Order());
    }
}
