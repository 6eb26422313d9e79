namespace Fernhallow;

/// <summary>First state of a farm that the player has just placed.</summary>
public enum BuildingTimerInitState
{
    /// <summary>The farm finishes its building animation, and then waits for a tap.</summary>
    Ready,
    /// <summary>The countdown starts at once.</summary>
    Waiting,
}
