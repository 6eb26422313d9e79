namespace Fernhallow;

/// <summary>A countdown whose end is saved. One that ended while the game was closed completes at once.</summary>
public abstract class SavedCountdown<T> : BuildingCountdown where T : SavedCountdown<T>
{
    public event Action<T>? OnCompleteTimer;

    private protected override float Tick => 0.5f;

    protected override void OnStarted()
    {
        if (TimeUtils.TimeHasPassed(EndTime)) Complete();
        else StartChecking();
    }

    private protected override void Complete() => OnCompleteTimer.Raise((T)this);
}
