namespace Fernhallow;

/// <summary>Ends the tiredness of all neighbours at once. There is a cooldown between two uses.</summary>
public sealed class RestCharactersController : Component
{
    private readonly PersistentVariable<DateTime> _RestTimeData = new("10942483-3611-4e0a-a78d-48a23aae03d3", "MainScene", "RestADTimer");
    private DateTime _CurrentAdDateTime = VedadoTime.Now;

    /// <summary>
    /// Raised with true when the player can end the tiredness of all neighbours, and with false when this isn't possible.
    /// </summary>
    public static event Action<bool>? OnCanRestAllCharacters;

    public static RestCharactersController? Instance => Scenes.The<RestCharactersController>();

    /// <summary>
    /// Raised with the seconds until the offer is available again. The value is zero or less when the cooldown has ended.
    /// </summary>
    public event Action<float>? OnRestTimeUpdate;

    /// <summary>Cooldown between two uses, in seconds.</summary>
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

    /// <summary>Ends the tiredness or the rest of each neighbour, and starts the cooldown.</summary>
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
