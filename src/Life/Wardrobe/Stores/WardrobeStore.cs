namespace Fernhallow;

/// <summary>A store with boxes, some of which open for a film.</summary>
public abstract class WardrobeStore : Component
{
    public event Action? OnFinishLoading { add => Loaded.Came += value; remove => Loaded.Came -= value; }

    /// <summary>How many boxes can be opened for a film. Right after one was it says none, until they are counted anew.</summary>
    internal event Action<int>? ClaimsChanged;

    public Moment Loaded { get; } = new();

    public bool FinishedLoading => Loaded.IsDone;

    public abstract int TotalRemainingClaims { get; }

    private protected void TellClaims(int claims) => ClaimsChanged.Raise(claims);
}
