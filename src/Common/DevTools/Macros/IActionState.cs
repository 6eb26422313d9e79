namespace Fernhallow;

/// <summary>Carries out one kind of line, and tells the player to go on.</summary>
public interface IActionState
{
    void Handle(ReadReplayInputs controller);
}
