namespace Fernhallow;

public enum VadoTreeStates
{
    None,
    /// <summary>Cleaned by the tutorial, still asleep.</summary>
    Clean,
    Waiting,
    Ready,
    Opening,
}
