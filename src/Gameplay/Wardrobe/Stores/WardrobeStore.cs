namespace Fernhallow;

/// <summary>Base class of a store with boxes. Some boxes can be opened for an ad.</summary>
public abstract class WardrobeStore : Component
{
    public event Action? OnFinishLoading { add => Loaded.Occurred += value; remove => Loaded.Occurred -= value; }

    /// <summary>
    /// Raised with the number of boxes that can be opened for an ad. Directly after an opening the number is 0; the next count corrects it.
    /// </summary>
    internal event Action<int>? ClaimsChanged;

    public ReadyEvent Loaded { get; } = new();

    public bool FinishedLoading => Loaded.IsReady;

    public abstract int TotalRemainingClaims { get; }

    private protected void RaiseClaimsChanged(int claims) => ClaimsChanged.Raise(claims);
}
