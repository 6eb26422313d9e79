namespace Fernhallow.Framework;

/// <summary>Makes known what the framework shows over every scene.</summary>
public static class FrameworkSetup
{
    public static void Register() => ScreenOverlay.Register();
}
