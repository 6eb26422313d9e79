/*
 * Checks that Numbers.Format adds no group separators, whichever of the two languages is selected:
 * 1304200 stays 1304200, and -7 keeps a plain hyphen.
 */
namespace Fernhallow.Tests;

public sealed class NumberTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public NumberTests() => GameSetup.RegisterContent();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("en")]
    [InlineData("es")]
    public void Amounts_are_plain_digits_in_every_language(string language)
    {
        Localization.Instance.SelectLanguage(language);
        Assert.Equal(("1304200", "-7"), (Numbers.Format(1304200), Numbers.Format(-7)));
    }
}
