namespace Fernhallow;

public enum VadoTreeStates
{
    None,
    /// <summary>The player has cleaned the tree in the tutorial, but the tree is still asleep.</summary>
    Clean,
    Waiting,
    Ready,
    Opening,
}
