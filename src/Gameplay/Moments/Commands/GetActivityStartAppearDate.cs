namespace Fernhallow;

/// <summary>Dialogue command that reads the first date on which an activity may appear into a variable.</summary>
public sealed class GetActivityStartAppearDate : ActivityCommand
{
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        SourceVariable.Set(Flowchart, Window.startDate);
        Continue();
    }
}
