/*
 * Checks how version texts are read, compared and counted up.
 */
namespace Fernhallow.Tests;

public sealed class SupportTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public SupportTests() => GameSetup.RegisterContent();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Versions_are_compared_by_their_numbers()
    {
        // The 3 of "beta3" becomes the third number, and the missing fourth becomes 0.
        Assert.Equal("1.2.3.0", new ZeltVersion("1.2-beta3").ToString());
        Assert.True(new ZeltVersion("1.10") > new ZeltVersion("1.9"));
        Assert.True(new ZeltVersion("1.2") == new ZeltVersion(1, 2) && new ZeltVersion("1.2") <= new ZeltVersion(1, 2));
        var next = new ZeltVersion("1.2.3.4");
        // The increment changes the object itself, so both sides are the same instance.
        Assert.Same(next, ++next);
        Assert.Equal("1.2.3.5", next.ToString());
    }
}
