/*
 * Passes whenever the test runner works, as it uses no game code.
 */
namespace Fernhallow.Game.Tests;
public class SmokeTests { [Fact] public void T() => Assert.Equal(2, 1 + 1); }
