namespace Fernhallow;

/// <summary>First state of a farm that the player has just placed.</summary>
public enum BuildingTimerInitState
{
    /// <summary>The farm grows part by part like every new building, and then waits for a tap.</summary>
    Ready,
    /// <summary>The countdown starts at once.</summary>
    Waiting,
}
