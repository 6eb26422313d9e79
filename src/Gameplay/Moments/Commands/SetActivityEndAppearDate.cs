namespace Fernhallow;

/// <summary>Dialogue command that sets the last date on which an activity may appear.</summary>
public sealed class SetActivityEndAppearDate : ActivityCommand
{
    public enum DateMode
    {
        Always,
        Custom,
    }

    public DateMode Mode { get; set; }
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        Window = Window with { endDate = Mode == DateMode.Always ? DateTime.MaxValue : SourceVariable.Get(Flowchart) };
        Continue();
    }
}
