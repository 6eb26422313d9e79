/*
 * Names a writer's states; Invalid is zero, so an unset value never passes for Start.
 */
namespace Fernhallow.Narrative;

public enum WriterState
{
    Invalid,
    Start,
    Pause,
    Resume,
    End,
}
