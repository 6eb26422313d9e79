/*
 * Compares the English and Spanish start texts property by property, found by reflection, so a new
 * string property is checked without a change here.
 */
namespace Fernhallow.Tests;

public class StartTextsTests
{
    [Fact]
    public void Each_language_says_everything_in_words_of_its_own()
    {
        var (english, spanish, plain) = (StartTexts.In("en"), StartTexts.In("es"), new StartWords());
        // A language without texts of its own gets the very same English object.
        Assert.Same(english, StartTexts.In("fi"));
        foreach (var words in typeof(StartTexts).GetProperties().Where(static p => p.PropertyType == typeof(string)))
        {
            var (here, there) = ((string)words.GetValue(english)!, (string)words.GetValue(spanish)!);
            Assert.NotEqual(here, there);
            Assert.Equal(here.Contains("{0}", StringComparison.Ordinal), there.Contains("{0}", StringComparison.Ordinal));
            // Neither text may equal the default of the StartWords property with that name; where
            // there is no such property, null is looked for and the check passes.
            Assert.DoesNotContain(typeof(StartWords).GetProperty(words.Name)?.GetValue(plain), (object[])[here, there]);
        }
    }
}
