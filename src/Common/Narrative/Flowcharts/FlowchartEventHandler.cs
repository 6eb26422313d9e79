namespace Fernhallow;

/// <summary>
/// Passes the events of a flowchart to the code that started it. The flowchart stores this object in its variable "event_handler".
/// </summary>
public sealed class FlowchartEventHandler
{
    public const string Key = "event_handler";

    public event Action<string>? OnEventReceived;

    public void SendEvent(string name) => OnEventReceived.Raise(name);
}
