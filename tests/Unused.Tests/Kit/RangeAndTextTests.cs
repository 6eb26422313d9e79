/*
 * Tests small helpers that don't depend on each other: a numeric range, a shuffled collection, the
 * conversion of identifiers to readable names, and a button whose clickable area is larger than
 * its picture. Only the button test needs a running game.
 */
namespace Fernhallow.Tests;

public class RangeAndTextTests
{
    [Fact]
    public void The_end_of_a_range_belongs_to_the_range() => Assert.True(new FloatRange(0, 1).InRange(1));

    [Fact]
    public void A_shuffled_collection_returns_each_element_once_before_it_starts_again()
    {
        var collection = new ShuffledCollection<string>(["a", "b", "c"], prevent: true);
        var last = "";
        for (var round = 0; round < 50; round++)
        {
            // Three draws use up one round, after which LeftElements is 0 and the next draw starts
            // a new round.
            var elements = new[] { collection.GetNextElement()!, collection.GetNextElement()!, collection.GetNextElement()! };
            Assert.Equal(0, collection.LeftElements);
            Assert.Equal(["a", "b", "c"], elements.Order());
            // With prevent set, a round must not begin with the element that ended the round
            // before. For the first round, "" matches no element.
            Assert.NotEqual(last, elements[0]);
            last = elements[^1];
        }
        // A single element has to repeat in spite of prevent, and an empty collection gives null
        // instead of throwing.
        var single = new ShuffledCollection<string>(["a"], prevent: true);
        Assert.Equal(["a", "a"], [single.GetNextElement(), single.GetNextElement()]);
        Assert.Null(new ShuffledCollection<string>(new List<string>(), prevent: true).GetNextElement());
    }

    /// <summary>
    /// The columns follow the parameters. SplitByCapital leaves a digit at its word ("Score2")
    /// while ToTitleCase separates it ("Score 2"), and a double space survives everywhere except in
    /// ToPascalCase, which keeps one.
    /// </summary>
    [Theory]
    [InlineData("playerScore2Max", "player Score2 Max", "Player Score 2 Max", "playerScore2Max", "player score  2 max", "PlayerScore2Max")]
    [InlineData("ABC2", "A B C2", "ABC2", "aBC2", "abc 2", "ABC2")]
    [InlineData("hello big  world", "hello big  world", "Hello big  world", "hello big  world", "hello big  world", "HelloBig World")]
    [InlineData("", "", "", "", "", "")]
    public void Identifiers_are_converted_to_readable_names_and_back(
        string text, string split, string title, string camel, string lower, string pascal)
    {
        Assert.Equal(split, text.SplitByCapital());
        Assert.Equal(title, text.ToTitleCase());
        Assert.Equal(camel, text.ToCamelCase());
        Assert.Equal(lower, text.ToTitleLowerCase());
        Assert.Equal(pascal, text.ToPascalCase());
    }

    [Fact]
    public void A_tap_just_beside_a_small_button_still_clicks_the_button()
    {
        using var game = new HeadlessGame();
        var clicks = 0;
        var button = new Button();
        button.Clicked += () => clicks++;
        game.Spawn(new SceneObject("canvas")
        {
            Components = { new Canvas() },
            Children = { new SceneObject("button")
                { Rect = RectLayout.Center(200, 80), Components = { new Image(), button, new ButtonResizer { scaleMutiplier = 1 } } } },
        });
        game.Step();
        // The button reaches 100 to each side of its centre, so this tap lands 40 outside and
        // still counts. The next one lands 60 outside and doesn't.
        game.Tap(new Vector2(960 + 140, 540));
        game.Tap(new Vector2(960 + 160, 540));
        Assert.Equal(1, clicks);
    }
}
