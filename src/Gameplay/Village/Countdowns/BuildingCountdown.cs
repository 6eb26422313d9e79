namespace Fernhallow;

public enum TimerBuildingState
{
    None,
    IdleState,
    YellowState,
    GreenState,
}

/// <summary>A countdown over a building. It compares its end with the game's clock, so it also runs while the game is closed.</summary>
public abstract class BuildingCountdown : Component
{
    private const double Lead = 0.1;

    private TimerBuildingState _currentTimerState;
    private TimerBuildingState _shownState;

    /// <summary>At each look, with the whole seconds that are left.</summary>
    public event Action<int>? OnTimerUpdated;

    public Label? timerText { get; set; }
    public DovrinFeedbacks? timerFeedbacks { get; set; }

    /// <summary>Seconds before the end at which it turns yellow.</summary>
    public int yellowTime { get; set; } = 7;
    public int greenTime { get; set; } = 3;

    public abstract DateTime EndTime { get; set; }

    /// <summary>Seconds that the present wait lasts from its beginning to its end. Without it any date is believed.</summary>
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

    /// <summary>A strip that has just come back would wear the colour of its last end until the next look.</summary>
    protected override void OnFrame() => ShowState();

    private protected void StartChecking()
    {
        // The tick first: a look that finds the end takes it away again.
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

    /// <summary>The strip forgets its look whenever it is hidden, and gets the present one when it appears.</summary>
    private void ShowState()
    {
        var isSeen = timerFeedbacks.Alive() && timerFeedbacks.Running;
        if (isSeen && _currentTimerState != _shownState && _currentTimerState != TimerBuildingState.None)
            timerFeedbacks!.PlayState(_currentTimerState.ToString()[..^"State".Length]);
        _shownState = isSeen ? _currentTimerState : TimerBuildingState.None;
    }

    private protected virtual void Write(int time)
    {
        var seconds = Math.Min(time + 1, TotalSeconds?.Invoke() ?? time + 1); // ten minutes begin with ten minutes
        if (timerText != null) timerText.Text = TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds(seconds));
    }

    // The end is a date of the local clock. After a journey, at the end of summer time or when the clock had been ahead, it lies too far
    // off.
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
