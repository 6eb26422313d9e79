namespace Fernhallow;

/// <summary>Calls an operation of a component in the scene. The operation has to be registered in <see cref="StoryOperations"/>.</summary>
public sealed class CallOperation : Command
{
    /// <summary>The operation, as "Class.Operation".</summary>
    public string Operation { get; set; } = "";
    public string Argument { get; set; } = "";

    public override string Summary => StoryOperations.Contains(Operation) ? Operation : $"Error: Unknown operation {Operation}";

    public override void OnEnter()
    {
        StoryOperations.Call(Operation, Argument);
        Continue();
    }
}
