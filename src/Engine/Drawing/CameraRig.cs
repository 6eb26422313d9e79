namespace Fernhallow.Engine;

/// <summary>The wish of where the main camera stands; applied after the late frame hooks.</summary>
public static class CameraRig
{
    internal static void Apply() { }
}
