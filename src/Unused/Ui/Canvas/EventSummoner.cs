namespace Fernhallow;

/// <summary>Raises events by their number, for clips and buttons that can name nothing else.</summary>
public sealed class EventSummoner : Component
{
    public Action?[] events { get; init; } = [];

    public void RaiseEventWithIndex(int idx) => events[idx].Raise();
}
