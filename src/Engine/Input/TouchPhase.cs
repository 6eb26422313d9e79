/*
 * Stages of a touch, by which Touches.Touch adds, moves or lifts fingers.
 */
namespace Fernhallow.Engine;

public enum TouchPhase
{
    Pressed,
    Moved,
    Released,
    Cancelled,
}
