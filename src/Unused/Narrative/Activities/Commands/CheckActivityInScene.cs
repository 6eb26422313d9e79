namespace Fernhallow;

/// <summary>Dialogue command that stores in a variable whether the current story scene contains an activity.</summary>
public sealed class CheckActivityInScene : ActivityCommand
{
    public FlowchartValue<bool> ExistVariable { get; set; } = new();

    public override void OnEnter()
    {
        ExistVariable.Set(Flowchart, NSceneManager.CurrentScene?.GetGeneratedActivityControllerById(Id) != null);
        Continue();
    }
}
