namespace Fernhallow;

/// <summary>Variables with the scope "SaveManager" are saved as they are written; what is left for this command is to name them.</summary>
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
