namespace Fernhallow;

/// <summary>Gets the activity end appear date</summary>
public sealed class GetActivityEndAppearDate : ActivityCommand
{
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        SourceVariable.Set(Flowchart, Window.endDate);
        Continue();
    }
}
