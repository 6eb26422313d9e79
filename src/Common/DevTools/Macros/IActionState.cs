namespace Fernhallow;

/// <summary>Runs one kind of line of a macro. Then it calls <see cref="ReadReplayInputs.ReadLineOrLoop"/> to continue the macro.</summary>
public interface IActionState
{
    void Handle(ReadReplayInputs controller);
}
