namespace Fernhallow.Engine;

/// <summary>Steps every running state machine.</summary>
internal static class Animations
{
    internal static void Step() { }
}
