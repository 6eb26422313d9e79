namespace Fernhallow;

/// <summary>An activity on its way through the filter. Two with the same data are still two.</summary>
public sealed class Activity(NActivityData data, List<Activity>? linkedData = null)
{
    public NActivityData data { get; } = data;

    /// <summary>Activities that come and go with it.</summary>
    public List<Activity>? linkedData { get; } = linkedData;

    public bool HasLinkedData => linkedData is { Count: > 0 };
}
