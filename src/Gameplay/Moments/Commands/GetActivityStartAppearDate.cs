namespace Fernhallow;

/// <summary>Gets the activity start appear date</summary>
public sealed class GetActivityStartAppearDate : ActivityCommand
{
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        SourceVariable.Set(Flowchart, Window.startDate);
        Continue();
    }
}
