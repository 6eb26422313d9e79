/*
 * Checks that Numbers.Of groups digits by the language selected just before the call.
 */
using Fernhallow.Presentation;

namespace Fernhallow.Game.Tests;

public sealed class NumberTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public NumberTests() => GameContent.Register();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Amounts_are_written_by_the_custom_of_the_language()
    {
        Localization.Instance.SelectLanguage("en");
        Assert.Equal(("13,042", "1,042", "7"), (Numbers.Of(13042), Numbers.Of(1042), Numbers.Of(7)));
        Localization.Instance.SelectLanguage("es");
        // Spanish leaves four digits ungrouped and sets the point from five on, so 1042 stays
        // whole while 13042 becomes 13.042.
        Assert.Equal(("13.042", "1042", "-7"), (Numbers.Of(13042), Numbers.Of(1042), Numbers.Of(-7)));
    }
}
