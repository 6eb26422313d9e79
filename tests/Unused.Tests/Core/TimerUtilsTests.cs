/*
 * Checks the text of a countdown, which comes from the registered content.
 */
namespace Fernhallow.Tests;

public sealed class TimerUtilsTests
{
    /// <summary>
    /// Below a minute, the minutes still appear as 0m. Less than a whole second, or a negative
    /// time, gives an empty text.
    /// </summary>
    [Theory]
    [InlineData("1.02:03:04", "Ready in 1d 2h ")]
    [InlineData("02:03:04", "Ready in 2h 3m")]
    [InlineData("00:03:04", "Ready in 3m 4s")]
    [InlineData("00:00:04", "Ready in 0m 4s")]
    [InlineData("00:00:00.9", "")]
    [InlineData("-1.00:00:00", "")]
    public void A_countdown_shows_its_two_largest_units(string left, string expected)
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        Assert.Equal(expected, TimerUtils.GetRaminingTimeForSpan(TimeSpan.Parse(left, System.Globalization.CultureInfo.InvariantCulture)));
    }
}
