/*
 * Checks that the English and Spanish texts of StartWords differ and agree about their
 * placeholder. Reflection finds the texts, so a new string property is tested without a change
 * here.
 */
namespace Fernhallow.Engine.Tests;

public class StartWordsTests
{
    [Fact]
    public void Each_language_says_everything_in_words_of_its_own()
    {
        var (english, spanish) = (StartWords.In("en"), StartWords.In("es"));
        // A language without words of its own gets the English object itself.
        Assert.Same(english, StartWords.In("fi"));
        foreach (var words in typeof(StartWords).GetProperties().Where(static p => p.PropertyType == typeof(string)))
        {
            var (here, there) = ((string)words.GetValue(english)!, (string)words.GetValue(spanish)!);
            Assert.NotEqual(here, there);
            // A placeholder missing in one language would drop the inserted value from its text.
            Assert.Equal(here.Contains("{0}", StringComparison.Ordinal), there.Contains("{0}", StringComparison.Ordinal));
        }
    }
}
