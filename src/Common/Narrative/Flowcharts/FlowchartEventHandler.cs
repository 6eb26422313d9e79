namespace Fernhallow;

/// <summary>Carries named events from a flowchart to whoever began it; it is the variable "event_handler".</summary>
public sealed class FlowchartEventHandler
{
    public const string Key = "event_handler";

    public event Action<string>? OnEventReceived;

    public void SendEvent(string name) => OnEventReceived.Raise(name);
}
