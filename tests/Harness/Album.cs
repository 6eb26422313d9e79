using Fernhallow.Engine;

namespace Fernhallow.Tests;

/// <summary>Pictures of what a test sees, for the eye: kept only with the variable PICTURES set to a folder.</summary>
internal static class Album
{
    internal static void Keep(this HeadlessGame game, string name)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") is { } folder) game.SavePicture(Path.Combine(folder, name + ".png"));
    }
}
