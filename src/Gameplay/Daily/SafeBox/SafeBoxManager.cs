namespace Fernhallow;

/// <summary>The jar that the neighbours fill while nobody plays. It goes by the device's clock.</summary>
public sealed class SafeBoxManager : Component
{
    /// <summary>Seconds between two looks at the clock, and how long nobody can have played when one comes late.</summary>
    private const float CheckInterval = 20;
    private const float MaxCheckGap = 60;

    private SafeBoxBalancePerCharacter _currentSafeboxBalance = SafeBoxData.DefaultBalancePerCharacter;
    private DateTime _CurrentSafeTime = Now;
    private bool _IsInitialized;

    /// <summary>With what waits to be taken.</summary>
    public static event Action<int>? OnCoinsCollected;
    public static event Action? OnCoinsClaimed;

    public static SafeBoxManager? Instance => Scenes.The<SafeBoxManager>();

    public SafeBoxData _SafeBoxData { get; init; } = Resources.Load<SafeBoxData>(SafeBoxData.Path)!;

    /// <summary>What waits to be taken, also after a restart.</summary>
    public int CoinsToGive
    {
        get => SaveManager.GetPersistentVariable("MainScene", "SafeBoxCoins", 0);
        private set => SaveManager.SetPersistentVariable("MainScene", "SafeBoxCoins", value);
    }

    /// <summary>Taken since the player was last away.</summary>
    public bool HasClaimedCoins { get; private set; }

    /// <summary>When the jar will be full, if nobody comes.</summary>
    public DateTime FullSafeboxTime => _currentSafeboxBalance is { coinsToGivePerPeriod: > 0 } row
        ? _CurrentSafeTime.AddSeconds((long)row.maxCoinsToGive * row.secondsForPeriod / row.coinsToGivePerPeriod) : _CurrentSafeTime;

    private static DateTime Now => Time.Device.GetLocalNow().DateTime;

    private static DateTime SafeTimeData
    {
        get => SaveManager.GetPersistentVariable("MainScene", "SafeBox", DateTime.MinValue);
        set => SaveManager.SetPersistentVariable("MainScene", "SafeBox", value);
    }

    private static FernhallowTutorialController TutorialController => FernhallowTutorialController.Instance;

    public void LoadData() => _CurrentSafeTime = SafeTimeData;

    public void OnClaimCoins()
    {
        (HasClaimedCoins, CoinsToGive) = (true, 0);
        OnCoinsClaimed.Raise();
        Begin();
    }

    /// <summary>What waits never gets less before it is taken.</summary>
    public void GetCoinsWhileAway()
    {
        if (GameStates.Is(GameState.MainTutorial)) return;
        if (_CurrentSafeTime == DateTime.MinValue) Begin();
        var row = _currentSafeboxBalance;
        var seconds = (long)(Now - _CurrentSafeTime).TotalSeconds;
        var coins = row.secondsForPeriod == 0 ? 0 : Math.Min(seconds / row.secondsForPeriod * row.coinsToGivePerPeriod, row.maxCoinsToGive);
        CoinsToGive = (int)Math.Max(CoinsToGive, coins);
        OnCoinsCollected.Raise(CoinsToGive);
    }

    protected override void OnStarted()
    {
        if (CharactersManager.Instance is { } village) village.Loaded.Subscribe(this, () => Init(village));
    }

    protected override void OnPause(bool paused)
    {
        if (paused)
        {
            HasClaimedCoins = false;
            Begin();
        }
        else if (_IsInitialized)
        {
            LoadData();
            GetCoinsWhileAway();
        }
    }

    private void Init(CharactersManager village)
    {
        ChooseRow(null);
        Listen(village, v => v.OnCharacterUnlocked += ChooseRow, v => v.OnCharacterUnlocked -= ChooseRow);
        LoadData();
        GetCoinsWhileAway();
        if (GameStates.Is(GameState.MainTutorial)) TutorialController.Finished.Subscribe(this, Begin);
        _IsInitialized = true;
        Run(WatchClock());
    }

    /// <summary>Nobody says when a game is killed, or when a lid is closed over it: only what lies between two looks tells.</summary>
    private IEnumerator<Wait> WatchClock()
    {
        while (true)
        {
            if ((Now - _CurrentSafeTime).TotalSeconds > MaxCheckGap)
            {
                HasClaimedCoins = false;
                GetCoinsWhileAway();
            }
            Begin();
            yield return Wait.RealSeconds(CheckInterval);
        }
    }

    private void ChooseRow(ForestCharacter? newcomer) =>
        _currentSafeboxBalance = _SafeBoxData.GetBalancePerCharacters(CharactersManager.Instance!.CurrentCharactersNumber());

    private void Begin() => _CurrentSafeTime = SafeTimeData = Now;
}
