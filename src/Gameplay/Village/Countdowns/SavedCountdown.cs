namespace Fernhallow;

/// <summary>Countdown whose end date is saved. If it ended while the game was closed, it completes as soon as it starts.</summary>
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
