namespace Fernhallow;

/// <summary>Dialogue command that stores in a variable whether the current story scene contains an activity, and logs the result.</summary>
public sealed class CheckIfExistActivity : ActivityCommand
{
    public FlowchartValue<bool> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        var exists = NSceneManager.CurrentScene?.GetGeneratedActivityControllerById(Id) != null;
        Log.Info("<color=orange>::: existActivity:::</color> " + exists);
        SourceVariable.Set(Flowchart, exists);
        Continue();
    }
}
