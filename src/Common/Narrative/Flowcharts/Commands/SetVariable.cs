/*
 * Parses Value into the flowchart variable whose key is Variable, then continues the block.
 */
namespace Fernhallow;

public sealed class SetVariable : Command
{
    public string Variable { get; set; } = "";
    public string Value { get; set; } = "";

    public override string Summary => Variable.Length == 0 ? "Error: No variable" : $"{Variable} = {Value}";

    public override void OnEnter()
    {
        // A missing variable gives null and is logged like an unreadable value.
        if (Flowchart.Variables.Find(v => v?.Key == Variable)?.TryRead(Value) != true)
            Log.Error($"{this}: the variable {Variable} can't be \"{Value}\".");
        Continue();
    }
}
