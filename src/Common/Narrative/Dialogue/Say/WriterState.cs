/*
 * Names the steps of a line that Writer reports through OnWriterState.
 */
namespace Fernhallow;

public enum WriterState
{
    Invalid,
    Start,
    Pause,
    Resume,
    End,
}
