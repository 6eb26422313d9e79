namespace Fernhallow;

/// <summary>Candidate in the selection of activities. Two candidates are never equal, even if they have the same data.</summary>
public sealed class Activity(NActivityData data, List<Activity>? linkedData = null)
{
    public NActivityData data { get; } = data;

    /// <summary>Activities that are shown or removed together with this one.</summary>
    public List<Activity>? linkedData { get; } = linkedData;

    public bool HasLinkedData => linkedData is { Count: > 0 };
}
