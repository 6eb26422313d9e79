namespace Fernhallow;

/// <summary>Dialogue command that stores the start of an activity's appear dates in a variable.</summary>
public sealed class GetActivityStartAppearDate : ActivityCommand
{
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        SourceVariable.Set(Flowchart, Window.startDate);
        Continue();
    }
}
