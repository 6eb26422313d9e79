namespace Fernhallow;

/// <summary>Tells whoever began the flowchart that something has happened.</summary>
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
