namespace Fernhallow.Tests;

public class RangeAndTextTests
{
    [Fact]
    public void The_end_of_a_range_belongs_to_it() => Assert.True(new FloatRange(0, 1).InRange(1));

    [Fact]
    public void A_bag_gives_everything_once_and_nothing_twice_in_a_row()
    {
        var bag = new ShuffledCollection<string>(["a", "b", "c"], prevent: true);
        var last = "";
        for (var round = 0; round < 50; round++)
        {
            var given = new[] { bag.GetNextElement()!, bag.GetNextElement()!, bag.GetNextElement()! };
            Assert.Equal(0, bag.LeftElements);
            Assert.Equal(["a", "b", "c"], given.Order());
            Assert.NotEqual(last, given[0]);
            last = given[^1];
        }
        var single = new ShuffledCollection<string>(["a"], prevent: true);
        Assert.Equal(["a", "a"], [single.GetNextElement(), single.GetNextElement()]);
        Assert.Null(new ShuffledCollection<string>(new List<string>(), prevent: true).GetNextElement());
    }

    [Theory]
    [InlineData("playerScore2Max", "player Score2 Max", "Player Score 2 Max", "playerScore2Max", "player score  2 max", "PlayerScore2Max")]
    [InlineData("ABC2", "A B C2", "ABC2", "aBC2", "abc 2", "ABC2")]
    [InlineData("hello big  world", "hello big  world", "Hello big  world", "hello big  world", "hello big  world", "HelloBig World")]
    [InlineData("", "", "", "", "", "")]
    public void Names_of_code_become_names_for_people_and_back(
        string text, string split, string title, string camel, string lower, string pascal)
    {
        Assert.Equal(split, text.SplitByCapital());
        Assert.Equal(title, text.ToTitleCase());
        Assert.Equal(camel, text.ToCamelCase());
        Assert.Equal(lower, text.ToTitleLowerCase());
        Assert.Equal(pascal, text.ToPascalCase());
    }

    [Fact]
    public void A_tap_beside_a_small_button_still_reaches_it()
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
        game.Tap(new Vector2(960 + 140, 540));
        game.Tap(new Vector2(960 + 160, 540));
        Assert.Equal(1, clicks);
    }
}
