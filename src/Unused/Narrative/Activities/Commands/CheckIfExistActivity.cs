namespace Fernhallow;

/// <summary>Returns a boolean, true if the activity exists or false if not.</summary>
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
