/*
 * Sends an analytics event without parameters and then continues; if the name has no value, the
 * event is sent with an empty name.
 */
namespace Fernhallow;

public sealed class SendPlainAnalitic : Command
{
    public FlowchartValue<string> EventName { get; set; } = new();

    public override string Summary => EventName.Get(Flowchart) is { Length: > 0 } name ? name : EventName.Key;

    public override Color ButtonColor => Color.Hex("#B8D2EB");

    public override void OnEnter()
    {
        ZVAnalyticsAdapter.SendEvent(EventName.Get(Flowchart) ?? "");
        Continue();
    }
}
