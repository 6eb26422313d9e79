namespace Fernhallow;

public enum TimerBuildingState
{
    None,
    IdleState,
    YellowState,
    GreenState,
}

/// <summary>Countdown over a building. Its end is a date, so the countdown also runs while the game is closed.</summary>
public abstract class BuildingCountdown : Component
{
    private const double Lead = 0.1;

    private TimerBuildingState _currentTimerState;
    private TimerBuildingState _shownState;

    /// <summary>Raised at each tick with the remaining whole seconds.</summary>
    public event Action<int>? OnTimerUpdated;

    public Label? timerText { get; set; }
    public DovrinFeedbacks? timerFeedbacks { get; set; }

    /// <summary>Seconds before the end at which the countdown turns yellow.</summary>
    public int yellowTime { get; set; } = 7;
    public int greenTime { get; set; } = 3;

    public abstract DateTime EndTime { get; set; }

    /// <summary>
    /// Function that returns the full length of the current countdown in seconds. An end date that is further away than this length is
    /// corrected. If the function is null, every end date is accepted.
    /// </summary>
    public Func<double>? TotalSeconds { get; set; }

    public double RemainingTime => Math.Max((EndTime - NTimeManager.CurrentTime).TotalSeconds + Lead, 0);

    public string RemainingTimeText => TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds(RemainingTime));

    private protected abstract float Tick { get; }

    public void SetTimer(int time, bool areMinutes)
    {
        EndTime = NTimeManager.CurrentTime + (areMinutes ? TimeSpan.FromMinutes(time) : TimeSpan.FromSeconds(time));
        StartChecking();
    }

    private protected abstract void Complete();

    /// <summary>
    /// Updates the colour in every frame. A countdown that has just become visible would otherwise keep its old colour until the next tick.
    /// </summary>
    protected override void OnFrame() => ShowState();

    private protected void StartChecking()
    {
        // The timer must be registered first, because TimerUpdate removes it again if the countdown is already over.
        TimersManager.SetLoopableTimer(this, Tick, TimerUpdate);
        TimerUpdate();
    }

    private protected void SetState(TimerBuildingState state)
    {
        if (_currentTimerState == state) return;
        _currentTimerState = state;
        OnTimerStateChanged(state);
    }

    private protected virtual void OnTimerStateChanged(TimerBuildingState state) => ShowState();

    /// <summary>Applies the colour of the current state when the countdown becomes visible. A hidden countdown loses its colour.</summary>
    private void ShowState()
    {
        var isVisible = timerFeedbacks.Alive() && timerFeedbacks.Running;
        if (isVisible && _currentTimerState != _shownState && _currentTimerState != TimerBuildingState.None)
            timerFeedbacks!.PlayState(_currentTimerState.ToString()[..^"State".Length]);
        _shownState = isVisible ? _currentTimerState : TimerBuildingState.None;
    }

    private protected virtual void Write(int time)
    {
        // one second is added, so that a countdown of ten minutes begins with 10:00 and not with 9:59
        var seconds = Math.Min(time + 1, TotalSeconds?.Invoke() ?? time + 1);
        if (timerText != null) timerText.Text = TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds(seconds));
    }

    // The end date is in local time. If the time zone or daylight saving time changes, or the clock was ahead and is corrected, the date is
    // too far in the future.
    private void LimitToLength()
    {
        if (TotalSeconds?.Invoke() is { } seconds && RemainingTime > seconds + 1) EndTime = NTimeManager.CurrentTime.AddSeconds(seconds);
    }

    private void TimerUpdate()
    {
        LimitToLength();
        if (TimeUtils.TimeHasPassed(EndTime))
        {
            TimersManager.ClearTimer(TimerUpdate);
            Complete();
        }
        else
        {
            SetState(RemainingTime <= greenTime ? TimerBuildingState.GreenState
                : RemainingTime <= yellowTime ? TimerBuildingState.YellowState : TimerBuildingState.IdleState);
            ShowState();
        }
        var left = (int)RemainingTime;
        Write(left);
        OnTimerUpdated.Raise(left);
    }
}
