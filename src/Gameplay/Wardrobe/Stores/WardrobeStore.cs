namespace Fernhallow;

/// <summary>Base class of a store with boxes. The player can open some of the boxes by watching an ad.</summary>
public abstract class WardrobeStore : Component
{
    public event Action? OnFinishLoading { add => Loaded.Occurred += value; remove => Loaded.Occurred -= value; }

    /// <summary>
    /// Raised with the number of boxes that the player can open by watching an ad. When the player opens a box, the event first reports 0,
    /// and soon afterwards the number of the remaining boxes.
    /// </summary>
    internal event Action<int>? ClaimsChanged;

    public ReadyEvent Loaded { get; } = new();

    public bool FinishedLoading => Loaded.IsReady;

    public abstract int TotalRemainingClaims { get; }

    private protected void RaiseClaimsChanged(int claims) => ClaimsChanged.Raise(claims);
}
