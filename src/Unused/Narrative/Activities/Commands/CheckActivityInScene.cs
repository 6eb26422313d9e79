namespace Fernhallow;

/// <summary>Writes into a variable whether an activity stands in the story scene.</summary>
public sealed class CheckActivityInScene : ActivityCommand
{
    public FlowchartValue<bool> ExistVariable { get; set; } = new();

    public override void OnEnter()
    {
        ExistVariable.Set(Flowchart, NSceneManager.CurrentScene?.GetGeneratedActivityControllerById(Id) != null);
        Continue();
    }
}
