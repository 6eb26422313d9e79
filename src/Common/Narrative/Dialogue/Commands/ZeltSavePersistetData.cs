namespace Fernhallow;

/// <summary>
/// Lists saved variables for readers of the dialogue. The command does nothing, because variables with the scope
/// <see cref="VariableScope.SaveManager"/> are saved whenever they change.
/// </summary>
public sealed class ZeltSavePersistetData : Command
{
    public List<string> Variables { get; set; } = [];

    public override string Summary => Variables switch
    {
        [var one] => Guid.TryParse(one, out var id) && SaveManager.GetPersistentVariableBase(id) is { } saved ? saved.FullPath : one,
        { Count: > 1 } => $"{Variables.Count} variables",
        _ => "",
    };

    public override Color ButtonColor => Color.Hex("#B8D2EB");

    public override void OnEnter() => Continue();
}
