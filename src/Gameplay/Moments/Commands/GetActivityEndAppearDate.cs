namespace Fernhallow;

/// <summary>Dialogue command that stores the end of an activity's appear dates in a variable.</summary>
public sealed class GetActivityEndAppearDate : ActivityCommand
{
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        SourceVariable.Set(Flowchart, Window.endDate);
        Continue();
    }
}
