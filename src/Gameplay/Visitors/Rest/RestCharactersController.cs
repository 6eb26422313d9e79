namespace Fernhallow;

/// <summary>Lets all tired neighbours feel rested at once, now and then.</summary>
public sealed class RestCharactersController : Component
{
    private readonly PersistentVariable<DateTime> _RestTimeData = new("10942483-3611-4e0a-a78d-48a23aae03d3", "MainScene", "RestADTimer");
    private DateTime _CurrentAdDateTime = VedadoTime.Now;

    /// <summary>Whether it is offered.</summary>
    public static event Action<bool>? OnCanRestAllCharacters;

    public static RestCharactersController? Instance => Scenes.The<RestCharactersController>();

    /// <summary>Seconds until it can be offered again; zero or less when that time has come.</summary>
    public event Action<float>? OnRestTimeUpdate;

    /// <summary>Seconds between two uses.</summary>
    public int _TimeForNextAD { get; init; } = 30;

    public DateTime RestTimeData { get => _RestTimeData.Value; set => _RestTimeData.Value = value; }

    public void LoadData() => _CurrentAdDateTime = TimeUtils.Within(RestTimeData, _TimeForNextAD);

    public void SaveData() => RestTimeData = _CurrentAdDateTime;

    public void CheckADTimer()
    {
        if (TutorialManager.Finished(TutorialKeys.FinalMessage)) StartRestingTimer();
        else OnCanRestAllCharacters.Raise(false);
    }

    public void StartRestingTimer()
    {
        if (TimeUtils.TimeHasPassed(_CurrentAdDateTime))
        {
            OnTimerComplete();
            return;
        }
        UpdateTimer();
        OnCanRestAllCharacters.Raise(true);
        TimersManager.SetLoopableTimer(this, 0.5f, UpdateTimer);
    }

    public void UpdateTimer()
    {
        _CurrentAdDateTime = TimeUtils.Within(_CurrentAdDateTime, _TimeForNextAD);
        if (TimeUtils.TimeHasPassed(_CurrentAdDateTime))
        {
            TimersManager.ClearTimer(UpdateTimer);
            OnTimerComplete();
        }
        OnRestTimeUpdate.Raise((float)(_CurrentAdDateTime - NTimeManager.CurrentTime).TotalSeconds);
    }

    public void OnTimerComplete() => OnCanRestAllCharacters.Raise(true);

    public void OnTutorialFinished() => CheckADTimer();

    /// <summary>Whoever is tired goes back to work, and whoever rests is rested.</summary>
    public void MakeAllCharactersRest()
    {
        if (CharactersManager.Instance is { } neighbours)
        {
            foreach (var tired in neighbours.GetAllCharactersNeedingRest()) tired.RestImmediately();
            foreach (var resting in neighbours.GetAllCharactersResting()) resting.FinishRestByAd();
        }
        _CurrentAdDateTime = NTimeManager.CurrentTime.AddSeconds(_TimeForNextAD);
        SaveData();
        StartRestingTimer();
        OnCanRestAllCharacters.Raise(false);
    }

    protected override void OnStarted()
    {
        LoadData();
        CheckADTimer();
        var last = TutorialManager.Blocks[TutorialKeys.FinalMessage];
        Listen(last, b => b.onFinish += OnTutorialFinished, b => b.onFinish -= OnTutorialFinished);
    }
}
