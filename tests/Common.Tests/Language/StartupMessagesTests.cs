/*
 * Compares the English and Spanish startup messages through reflection, so a new string property
 * is checked without a change here.
 */
namespace Fernhallow.Tests;

public class StartupMessagesTests
{
    [Fact]
    public void Every_startup_message_is_translated()
    {
        var (english, spanish, engineMessages) = (GameStartupMessages.In("en"), GameStartupMessages.In("es"), new StartupMessages());
        // A language without its own messages shares the English object.
        Assert.Same(english, GameStartupMessages.In("fi"));
        foreach (var property in typeof(GameStartupMessages).GetProperties().Where(static p => p.PropertyType == typeof(string)))
        {
            var (englishText, spanishText) = ((string)property.GetValue(english)!, (string)property.GetValue(spanish)!);
            Assert.NotEqual(englishText, spanishText);
            Assert.Equal(englishText.Contains("{0}", StringComparison.Ordinal), spanishText.Contains("{0}", StringComparison.Ordinal));
            // Neither text may equal the engine's default. If the engine has no such property, the
            // value is null and matches neither.
            Assert.DoesNotContain(typeof(StartupMessages).GetProperty(property.Name)?.GetValue(engineMessages),
                (object[])[englishText, spanishText]);
        }
    }
}
