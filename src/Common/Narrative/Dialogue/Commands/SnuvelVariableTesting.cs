namespace Fernhallow;

/// <summary>Logs the list in the variable "values", to test variables. The command never continues, so its block stops here.</summary>
public sealed class SnuvelVariableTesting : Command
{
    public override string Summary => "This command is made for testing variables";

    public override Color ButtonColor => Color.Hex("#AA4664");

    public override void OnEnter()
    {
        foreach (var value in Flowchart.GetVariable<List<string>>("values")?.Value ?? []) Log.Info(value);
    }
}
