using Fernhallow.Engine;

namespace Fernhallow.Tests;

/// <summary>Pictures of what a test sees, for the eye: kept only with the variable PICTURES set to a folder.</summary>
internal static class TestScreenshots
{
    internal static void SaveScreenshot(this HeadlessGame game, string name)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") is { } folder) game.WriteScreenshot(Path.Combine(folder, name + ".png"));
    }
}
