namespace Fernhallow.Tests;

public class StartupMessagesTests
{
    [Fact]
    public void Each_language_says_everything_in_words_of_its_own()
    {
        var (english, spanish, plain) = (GameStartupMessages.In("en"), GameStartupMessages.In("es"), new StartupMessages());
        Assert.Same(english, GameStartupMessages.In("fi"));
        foreach (var words in typeof(GameStartupMessages).GetProperties().Where(static p => p.PropertyType == typeof(string)))
        {
            var (here, there) = ((string)words.GetValue(english)!, (string)words.GetValue(spanish)!);
            Assert.NotEqual(here, there);
            Assert.Equal(here.Contains("{0}", StringComparison.Ordinal), there.Contains("{0}", StringComparison.Ordinal));
            Assert.DoesNotContain(typeof(StartupMessages).GetProperty(words.Name)?.GetValue(plain), (object[])[here, there]);
        }
    }
}
