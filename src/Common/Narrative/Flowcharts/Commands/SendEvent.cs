namespace Fernhallow;

/// <summary>Sends an event to the code that started the flowchart, through its <see cref="FlowchartEventHandler"/>.</summary>
public sealed class SendEvent : Command
{
    [Holds("code")]
    public string Event { get; set; } = "";

    public override string Summary => Event.Length == 0 ? "Error: No event" : Event;

    public override void OnEnter()
    {
        Flowchart.GetVariable<FlowchartEventHandler>(FlowchartEventHandler.Key)?.Value.SendEvent(Event);
        Continue();
    }
}
