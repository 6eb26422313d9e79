namespace Fernhallow;

/// <summary>Dialogue command that stores a date in a variable: the first day on which an activity may appear.</summary>
public sealed class GetActivityStartAppearDate : ActivityCommand
{
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        SourceVariable.Set(Flowchart, Window.startDate);
        Continue();
    }
}
