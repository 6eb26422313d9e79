namespace Fernhallow;

/// <summary>Dialogue command that reads the last date on which an activity may appear into a variable.</summary>
public sealed class GetActivityEndAppearDate : ActivityCommand
{
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        SourceVariable.Set(Flowchart, Window.endDate);
        Continue();
    }
}
