using Fernhallow.Engine;

namespace Fernhallow.Tests;

/// <summary>
/// Saves screenshots of tests for developers. Without the environment variable PICTURES, which names their folder, nothing is saved.
/// </summary>
internal static class TestScreenshots
{
    internal static void SaveScreenshot(this HeadlessGame game, string name)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") is { } folder) game.WriteScreenshot(Path.Combine(folder, name + ".png"));
    }
}
