namespace Fernhallow;

/// <summary>Raises events by their index, for animation clips and buttons that can't call them by name.</summary>
public sealed class EventSummoner : Component
{
    public Action?[] events { get; init; } = [];

    public void RaiseEventWithIndex(int idx) => events[idx].Raise();
}
