namespace Fernhallow;

/// <summary>How a farm begins when it is placed.</summary>
public enum BuildingTimerInitState
{
    /// <summary>It waits until it has grown, and then for a tap.</summary>
    Ready,
    /// <summary>Its countdown starts at once.</summary>
    Waiting,
}
