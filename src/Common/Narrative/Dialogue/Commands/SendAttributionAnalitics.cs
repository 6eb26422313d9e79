namespace Fernhallow;

/// <summary>Names an event for partners that track where players come from. The game has no such partner, so nothing is sent.</summary>
public sealed class SendAttributionAnalitics : Command
{
    public FlowchartValue<string> EventName { get; set; } = new();
    public FlowchartValue<string> EventGoogleID { get; set; } = new();
    public FlowchartValue<string> EventAppleID { get; set; } = new();
    public StringVariablesDictionary PartnerParameters { get; set; } = [];

    public override string Summary => EventName.Get(Flowchart) is { Length: > 0 } name ? name : EventName.Key;

    public override Color ButtonColor => Color.Hex("#B8D2EB");

    public override void OnEnter() => Continue();
}
