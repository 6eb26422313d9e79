namespace Fernhallow;

public enum VadoTreeStates
{
    None,
    /// <summary>The player has just woken the tree in the tutorial. The tree has no reward yet.</summary>
    Clean,
    Waiting,
    Ready,
    Opening,
}
