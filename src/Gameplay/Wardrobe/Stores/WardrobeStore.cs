namespace Fernhallow;

/// <summary>A store with boxes, some of which open for a film.</summary>
public abstract class WardrobeStore : Component
{
    public event Action? OnFinishLoading { add => Loaded.Occurred += value; remove => Loaded.Occurred -= value; }

    /// <summary>How many boxes can be opened for a film. Right after one was it says none, until they are counted anew.</summary>
    internal event Action<int>? ClaimsChanged;

    public ReadyEvent Loaded { get; } = new();

    public bool FinishedLoading => Loaded.IsReady;

    public abstract int TotalRemainingClaims { get; }

    private protected void RaiseClaimsChanged(int claims) => ClaimsChanged.Raise(claims);
}
