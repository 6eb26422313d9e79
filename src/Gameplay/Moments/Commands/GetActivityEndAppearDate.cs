namespace Fernhallow;

/// <summary>Dialogue command that stores a date in a variable: the last day on which an activity may appear.</summary>
public sealed class GetActivityEndAppearDate : ActivityCommand
{
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        SourceVariable.Set(Flowchart, Window.endDate);
        Continue();
    }
}
